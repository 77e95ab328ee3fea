#include <gtest/gtest.h>

#include "core/records/db/GameDB.h"
#include "core/records/db/GameTables.h"
#include "core/util/Helper.h"
#include "dialogue/runtime/DialogueManager.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "support/DialogueGame.h"
#include "support/DialogueWalker.h"

namespace {

std::string TextOf(const std::set<int>& ids) {
    std::string text;
    for (int id : ids) text += " " + std::to_string(id);
    return text;
}

// What a dialogue names and nobody has made.
std::string FindMissing(const DialogueAssets& assets, const GameDB& tables) {
    std::string missing;
    for (const auto* names : {&assets.pictures, &assets.sounds, &assets.templates})
        for (const std::string& name : *names)
            if (!Files::FolderExists(Folders::Content() + "/bundles/" + name)) missing += " " + name;
    for (const std::string& speaker : assets.speakers) {
        bool isKnown = speaker == "System";
        for (const auto& character : tables.Characters)
            isKnown |= speaker == character->FirstName + "-" + std::to_string(character->Id);
        if (!isKnown) missing += " " + speaker;
    }
    return missing;
}

std::string FindMissingChoices(const std::string& dialogue, const GameDB& tables) {
    auto part = std::find_if(tables.SubChapters.begin(), tables.SubChapters.end(),
                             [&](auto& row) { return row->DialogueFile == dialogue; });
    std::string missing;
    if (part == tables.SubChapters.end()) return missing;  // it has no place in a chapter yet
    for (const auto& node : KD::diags[0]->playerNodes)
        for (const auto& option : node->comment) {
            auto isIt = [&](auto& choice) {
                return choice->SubChapterId == (*part)->Id &&
                       std::to_string(choice->ChoiceNumber) == option->extraData;
            };
            const auto& choices = tables.ChapterChoices;
            if (!option->extraData.empty() && std::none_of(choices.begin(), choices.end(), isIt))
                missing += " " + option->extraData;
        }
    return missing;
}

}  // namespace

TEST(AllDialogues, CanBePlayedThroughEveryOption) {
    DialogueGame game;
    std::shared_ptr<GameDB> tables = ReadGameTables();
    for (const std::string& written : Files::List(Folders::Content() + "/dialogues")) {
        std::string name = Helper::ExtractChapterName(written);
        SCOPED_TRACE(name);
        std::string folder = Folders::Content() + "/bundles/" + name + "/texts/";
        Json file = Json::Parse(Files::Read(folder + name + ".json").value());
        DialogueAssets assets = DialogueManager::LoadingDataFromKELD(file);
        EXPECT_EQ(FindMissing(assets, *tables), "");

        KD::spriteDatabase.clear();
        for (const std::string& picture : assets.pictures) {
            KD::spriteDatabase.push_back(std::make_shared<Sprite>());
            KD::spriteDatabase.back()->name = picture;
        }
        ASSERT_TRUE(game.Begin(file));
        DialogueWalker walker;
        EXPECT_EQ(TextOf(walker.FindEndless()), "") << "no way leads from here to an end";
        std::set<int> unmet;
        auto check = [&](const auto& nodes) {
            for (const auto& node : nodes)
                if (!walker.met.contains(node->ID)) unmet.insert(node->ID);
        };
        check(KD::diags[0]->playerNodes);
        check(KD::diags[0]->actionNodes);
        EXPECT_EQ(TextOf(unmet), "") << "nothing leads here";
        EXPECT_EQ(FindMissingChoices(name, *tables), "");
        KD::EndDialogue();
    }
}
