/*
 * Checks the written dialogues against the game's tables, bundles, translations and scene, so that
 * a slip by an author shows up here and not in play. Each dialogue is read from its bundle and
 * begun, which makes it the current one in KD; most of the Find functions read it from there and
 * need it to be begun first. They return what is wrong as text, so an empty string means that all
 * is well and a failure prints the culprits. A dialogue has to be ended before the next one
 * begins.
 */
#include <gtest/gtest.h>

#include "core/records/db/GameDB.h"
#include "core/records/db/GameTables.h"
#include "core/util/Helper.h"
#include "dialogue/panels/DialogueLine.h"
#include "dialogue/runtime/DialogueManager.h"
#include "dialogue/runtime/Keld_Helper.h"
#include "dialogue/scene/DialogueVariables.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/data/StringTables.h"
#include "platform/object/Template.h"
#include "support/DialogueGame.h"
#include "support/DialogueWalker.h"

namespace {

// The ids come out in rising order, each after a space; an empty set gives the empty string that
// the tests compare with.
std::string TextOf(const std::set<int>& ids) {
    std::string text;
    for (int id : ids) text += " " + std::to_string(id);
    return text;
}

Json ReadDialogue(const std::string& name) {
    return Json::Parse(
        Files::Read(Folders::Content() + "/bundles/" + name + "/texts/" + name + ".json").value());
}

// With pictures that are known by their names alone.
bool Begin(DialogueGame& game, const Json& file) {
    // The database is shared by all dialogues, so pictures of the one before must go, or they
    // could hide a missing name.
    KD::spriteDatabase.clear();
    for (const std::string& picture : DialogueManager::LoadingDataFromKELD(file).pictures) {
        KD::spriteDatabase.push_back(std::make_shared<Sprite>());
        KD::spriteDatabase.back()->name = picture;
    }
    return game.Begin(file);
}

// What a dialogue names and nobody has made.
std::string FindMissing(const DialogueAssets& assets, const GameDB& tables) {
    std::string missing;
    // Pictures, sounds and templates are alike here: each needs a bundle folder of its own name.
    for (const auto* names : {&assets.pictures, &assets.sounds, &assets.templates})
        for (const std::string& name : *names)
            if (!Files::FolderExists(Folders::Content() + "/bundles/" + name)) missing += " " + name;
    for (const std::string& speaker : assets.speakers) {
        // "System" speaks without a row among the characters. Others are written as first name and
        // id, such as "Ann-3" for an Ann with the id 3.
        bool isKnown = speaker == "System";
        for (const auto& character : tables.Characters)
            isKnown |= speaker == character->FirstName + "-" + std::to_string(character->Id);
        if (!isKnown) missing += " " + speaker;
    }
    return missing;
}

std::string FindMissingChoices(const std::string& dialogue, const GameDB& tables) {
    auto part = FindRow(tables.SubChapters, &SubChapterDB::DialogueFile, dialogue);
    std::string missing;
    if (!part) return missing;  // it has no place in a chapter yet
    auto choices = FindRows(tables.ChapterChoices, &ChapterChoiceDB::SubChapterId, part->Id);
    for (const auto& node : KD::diags[0]->playerNodes) {
        // At most one option may lack an icon once any has one. With three options, one icon is
        // reported (1 + 1 < 3) and two are not; with two options, a single icon passes.
        size_t icons = 0;
        for (const auto& option : node->comment) {
            // An option without extra data is no choice that the tables know of. Any other must be
            // a number, or stoi throws.
            if (option->extraData.empty()) continue;
            auto choice = FindRow(choices, &ChapterChoiceDB::ChoiceNumber, std::stoi(option->extraData));
            if (!choice) missing += " " + option->extraData;
            icons += choice && choice->InventoryId > 0;
        }
        // The only answer with an icon would look like the right one.
        if (icons > 0 && icons + 1 < node->comment.size()) missing += " icons in " + std::to_string(node->ID);
    }
    return missing;
}

// Lines and options that would be shown as authors wrote them, in whatever language.
std::string FindUntranslated() {
    auto isKnown = [](const std::string& key) {
        const auto& tables = StringTables::Names();
        // One table is enough, whichever it is, since a key may belong to any of them.
        return std::any_of(tables.begin(), tables.end(),
                           [&](const std::string& table) { return StringTables::Find(table, key); });
    };
    std::string untranslated;
    for (const auto& node : KD::diags[0]->playerNodes) {
        KD::NodeDataPtr data = KD::SetNode(node->ID);
        auto action = data->extraVars.find("action");
        // Nodes whose action ends in "Check" are left out of the search for translations.
        if (action != data->extraVars.end() && action->second.ToString().ends_with("Check")) continue;
        for (int i = 0; i < int(data->comments.size()); ++i) {
            std::string key = DialogueLine::KeyOf(*data, i);
            // A text whose speaker tag gives an id passes without a translation.
            if (!SpeakerTag(key).id && !isKnown(key)) untranslated += key + "\n";
        }
    }
    return untranslated;
}

// The template of effects that the dialogue's chapter brings; none for side stories.
std::string FindChapterPrefab(const std::string& dialogue, const GameDB& tables) {
    for (const auto& part : tables.SubChapters)
        for (const auto& chapter : tables.Chapters)
            if (part->DialogueFile == dialogue && part->ChapterId == chapter->Id) return chapter->PrefabFile;
    // Also the answer for a dialogue that no part of a chapter names; the caller then searches the
    // dialogue scene alone.
    return "";
}

// The scene as actions meet it: all its components by the name of their object.
class Receivers {
public:
    void Add(const std::string& file, const std::string& rootName) {
        std::vector<std::string> problems;  // pictures of bundles; other tests look for them
        std::string text = Files::Read(Folders::Content() + "/" + file).value();
        // Kept for as long as this object lives, because the map holds plain pointers to
        // components inside the templates.
        templates.push_back(Template::Read(text, rootName, &problems));
        // Hidden objects are included below, as an action may address one that is not shown yet.
        // The root goes by the given name, whatever its own object is called.
        SceneObject* root = templates.back()->Root();
        for (Component* component : root->GetComponentsInChildren<Component>(Inactive::Include))
            byName.emplace(component->object == root ? rootName : component->object->name, component);
    }

    bool Hear(KELD_Data::ActionNode& action) const {
        Variants arguments;
        Variant argument = Keld_Helper::GetArgument(action);
        // An action has one argument or none; a null one means that the method is looked for
        // without any.
        if (!argument.IsNull()) arguments.push_back(argument);
        // Several components can share a name, and one that fits is enough. For an unknown name
        // the range is empty, so nobody hears the action.
        auto [first, last] = byName.equal_range(action.gameObjectName);
        return std::any_of(first, last, [&](const auto& receiver) {
            auto forms = OverloadsOf(receiver.second->GetClass(), action.methodName);
            return std::ranges::any_of(forms, [&](auto* form) { return form->Fits(arguments); });
        });
    }

private:
    std::vector<std::shared_ptr<Template>> templates;
    std::multimap<std::string, Component*> byName;
};

std::string FindUnheard(const std::string& chapterPrefab) {
    Receivers scene;
    // The dialogue scene is there for every dialogue; the chapter's template only adds to it.
    scene.Add("scenes/SceneDialogue.json", "SceneDialogue");
    if (!chapterPrefab.empty())
        scene.Add("bundles/" + chapterPrefab + "/templates/" + chapterPrefab + ".json", chapterPrefab);
    std::string unheard;
    for (const auto& action : KD::diags[0]->actionNodes)
        if (!scene.Hear(*action)) unheard += " " + action->ToString();
    return unheard;
}

// Backgrounds are twice as wide as high, and those that speakers share half and half wider. Others would be
// squeezed.
std::string FindSqueezed() {
    std::string squeezed;
    for (const auto& action : KD::diags[0]->actionNodes) {
        if (!action->methodName.starts_with("UI_ChangeBackground")) continue;
        const std::string& name = action->param_string;
        std::string picture =
            Files::Read(Folders::Content() + "/bundles/" + name + "/pictures/" + name + ".svg").value();
        // Found as plain text, so the picture must have its width and height written next to each
        // other in just this form.
        bool isWide = picture.find("width=\"2880\" height=\"1080\"") != std::string::npos;
        bool isSplit = action->methodName.find("Split") != std::string::npos;
        // Wrong both ways: a wide picture that is not split, and a split one that is not wide.
        if (isWide != isSplit) squeezed += " " + name;
    }
    return squeezed;
}

}  // namespace

TEST(AllDialogues, CanBePlayedThroughEveryOption) {
    DialogueGame game;
    std::shared_ptr<GameDB> tables = ReadGameTables();
    for (const std::string& written : Files::List(Folders::Content() + "/dialogues")) {
        std::string name = Helper::ExtractChapterName(written);
        SCOPED_TRACE(name);
        Json file = ReadDialogue(name);
        // The assets come from the file itself, so they can be checked before the dialogue begins.
        DialogueAssets assets = DialogueManager::LoadingDataFromKELD(file);
        EXPECT_EQ(FindMissing(assets, *tables), "");

        ASSERT_TRUE(Begin(game, file));
        EXPECT_EQ(FindUntranslated(), "");
        DialogueWalker walker;
        // This comes before the look at the nodes that the walker has met, so that its walk has
        // been made by then.
        EXPECT_EQ(TextOf(walker.FindEndless()), "") << "no way leads from here to an end";
        std::set<int> unmet;
        // Player nodes and action nodes differ in type but both have an ID, so one generic check
        // serves for both.
        auto check = [&](const auto& nodes) {
            for (const auto& node : nodes)
                if (!walker.met.contains(node->ID)) unmet.insert(node->ID);
        };
        check(KD::diags[0]->playerNodes);
        check(KD::diags[0]->actionNodes);
        EXPECT_EQ(TextOf(unmet), "") << "nothing leads here";
        EXPECT_EQ(FindMissingChoices(name, *tables), "");
        EXPECT_EQ(FindSqueezed(), "");
        EXPECT_EQ(FindUnheard(FindChapterPrefab(name, *tables)), "") << "nobody does this, or not with that";
        KD::EndDialogue();
    }
}

// Players find only those on their profile that a story has shown, and not by an introduction alone.
TEST(AllDialogues, ShowEveryPortraitThatIsForSale) {
    std::set<std::string> shown;
    for (const std::string& written : Files::List(Folders::Content() + "/dialogues")) {
        Json file = ReadDialogue(Helper::ExtractChapterName(written));
        for (int line = 0; line < *file.Find("playerDiags")->AsInt(); ++line)
            if (const Json* portrait = file.Find("pd_sprite_" + std::to_string(line)))
                shown.insert(*portrait->AsText());
    }
    std::shared_ptr<GameDB> tables = ReadGameTables();
    // Portraits with a price of zero or less are not for sale, so no story has to show them.
    for (const auto& portrait : tables->Expressions)
        EXPECT_TRUE(portrait->Price <= 0 || shown.contains(portrait->AssetName)) << portrait->AssetName;
}

// With the best answer to each question.
static double MostIcons(const Table<ChapterChoiceDB>& choices) {
    // Adds up the largest quantity for each question, as a player can give only one answer.
    // Options worth 2 and 3 icons and a second question worth 1 make 3 + 1 = 4. An option without
    // a matching choice, or without an icon, counts as 0.
    double sum = 0;
    for (const auto& node : KD::diags[0]->playerNodes) {
        double most = 0;
        for (const auto& option : node->comment)
            for (const auto& choice : choices)
                if (std::to_string(choice->ChoiceNumber) == option->extraData && choice->InventoryId > 0)
                    most = std::max(most, choice->InventoryQty);
        sum += most;
    }
    return sum;
}

TEST(AllDialogues, LetAllIconsOfAChapterBeFoundWhereThatBringsAKey) {
    DialogueGame game;
    std::shared_ptr<GameDB> tables = ReadGameTables();
    for (const auto& chapter : tables->Chapters) {
        if (chapter->PlatinumKeyReward <= 0) continue;
        // The sum has to work out both without the bonus parts and with them; "nothing" is there
        // to leave no part out. Parts of type "Shard" count in neither case.
        for (std::string left : {"Bonus", "nothing"}) {
            double found = 0, needed = 0;
            for (const auto& part : FindRows(tables->SubChapters, &SubChapterDB::ChapterId, chapter->Id)) {
                if (part->Type == "Shard" || part->Type == left) continue;
                auto choices = FindRows(tables->ChapterChoices, &ChapterChoiceDB::SubChapterId, part->Id);
                // Each choice with an icon needs one, even when two of them answer the same
                // question. Two such answers with 2 icons each need 2 and bring 2, which is
                // enough; with 1 each they would bring only 1.
                for (const auto& choice : choices) needed += choice->InventoryId > 0;
                // The best answers are read from the current dialogue, so each part has to be
                // begun before its icons are counted.
                ASSERT_TRUE(Begin(game, ReadDialogue(part->DialogueFile)));
                found += MostIcons(choices);
                KD::EndDialogue();
            }
            EXPECT_GE(found, needed) << chapter->Name << " without " << left;
        }
    }
}
