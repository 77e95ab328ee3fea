/*
 * Turns the flat values of a dialogue file into nodes. ReadInto takes the counts first, then reads
 * lines, narrations and actions in that order, and links them at the end; lines and narrations
 * share one list, so their order decides what an index means. Missing required values throw and
 * end the reading, while a missing sprite or sound is only logged and stays null. ReadTranslation
 * uses the same keys under a language's prefix but takes no more than what a translation replaces.
 */
#include "dialogue/runtime/KeldReader.h"

#include "core/engine/CDebug.h"
#include "core/util/Helper.h"
#include "dialogue/runtime/KD.h"
#include "platform/assets/Resources.h"
#include "platform/base/Trim.h"

using namespace KELD_Data;

namespace {

template <class T>
std::shared_ptr<T> FindLoaded(const std::vector<std::shared_ptr<T>>& database, const std::string& name) {
    // The name is read through each pointer, so the database must not hold null.
    auto found = std::ranges::find(database, name, &T::name);
    return found == database.end() ? nullptr : *found;
}

// Compares names without folder and extension; of two files with the same name in different
// folders, the first listed is taken.
template <class T>
std::shared_ptr<T> FindBuiltIn(const std::string& name) {
    for (const std::string& path : Resources::List(T::AssetType))
        if (Helper::ExtractChapterName(path) == name) return Resources::Load<T>(path);
    return nullptr;
}

template <class T>
std::shared_ptr<T> Find(KeldReader::Assets assets, const std::vector<std::shared_ptr<T>>& database,
                        const std::string& name) {
    // An empty name means that no asset was asked for, which callers tell apart from one that was
    // not found.
    if (name.empty()) return nullptr;
    return assets == KeldReader::Assets::Database ? FindLoaded(database, name) : FindBuiltIn<T>(name);
}

// Gives at least one line, even for an empty text, and ReadNarration relies on that. Text without
// the mark is returned untrimmed.
std::vector<std::string> SplitLines(const std::string& text) {
    constexpr std::string_view mark = "<br>";
    if (text.find(mark) == text.npos) return {text};
    std::vector<std::string> lines;
    // For "Hi<br>You", the mark is at 2, so "Hi" is taken and the next part starts at 2 + 4 = 6.
    // No mark follows there, so the rest, "You", is taken and `from` becomes npos, which ends the
    // loop. A mark at the very end adds an empty last line.
    for (size_t from = 0, end; from != text.npos; from = end == text.npos ? end : end + mark.size()) {
        end = text.find(mark, from);
        lines.emplace_back(Trim(std::string_view(text).substr(from, end - from)));
    }
    return lines;
}

}  // namespace

KeldReader::KeldReader(const Json& file, Assets assets, std::string prefix)
    : file(file, std::move(prefix)), assets(assets) {}

void KeldReader::ReadInto(Diags& dialogue) {
    int lines = file.TakeCount("playerDiags"), narrations = file.TakeCount("npcDiags", 0),
        actions = file.TakeCount("actionNodes", 0);
    dialogue.start = file.GetInt("startPoint");
    // Without a tag in the file, the dialogue keeps the one it has.
    dialogue.loadTag = file.GetText("loadTag", dialogue.loadTag.c_str());
    // Narrations stand behind the lines in playerNodes, but answers count them from 0. With 4
    // lines, answer 1 becomes 4 + 1 = 5, the second narration. This has to be set before any
    // comments are read.
    if (narrations) answerOffset = lines;  // answers lead to narrations alone then
    // Reading goes on without the database; the sprites that are named then stay null.
    if (assets == Assets::Database && KD::spriteDatabase.empty())
        CDebug::LogError("KELD SPRITEDATABASE NULL, you need to load all sprites first");
    if (assets == Assets::Database && KD::audioDatabase.empty())  // as always: actions play the sounds
        CDebug::LogNotice("KELD AUDIODATABASE NULL, you need to load all audio first");

    ReadLines(dialogue, lines);
    ReadNarration(dialogue, narrations);
    ReadActions(dialogue, actions);
    // Comes last, when all nodes exist, because a line can point to a narration or an action that
    // is read after it.
    dialogue.Link();
}

void KeldReader::ReadLines(Diags& dialogue, int count) {
    for (int i = 0; i < count; ++i) {
        std::string number = std::to_string(i);
        auto node = std::make_shared<DialogueNode>();
        node->ID = file.GetInt("pd_ID_" + number);
        node->playerTag = file.GetText("pd_pTag_" + number, "");
        // Files without this value count their lines as the player's.
        node->isPlayer = file.GetBool("pd_isp_" + number, true);
        node->sprite = FindSprite("pd_sprite_" + number);
        ReadVariables(*node, "pd_", number);
        ReadComments(*node, "pd_" + number, file.TakeCount("pd_comSize_" + number));
        dialogue.playerNodes.push_back(node);
    }
}

// An older form of lines: several in one text.
void KeldReader::ReadNarration(Diags& dialogue, int count) {
    for (int i = 0; i < count; ++i) {
        std::string number = std::to_string(i);
        auto node = std::make_shared<DialogueNode>();
        node->ID = file.GetInt("nd_ID_" + number);
        node->playerTag = file.GetText("nd_tag_" + number, "");
        node->isPlayer = false;
        node->sprite = FindSprite("nd_sprite_" + number);
        ReadVariables(*node, "nd_", number);
        for (std::string& line : SplitLines(file.GetText("nd_text_" + number))) {
            node->comment.push_back(std::make_shared<Comment>());
            node->comment.back()->text = std::move(line);
        }
        // The whole text has one exit, which is kept in its first comment. These indexes are taken
        // as they stand, without answerOffset.
        node->comment[0]->outputNodeIndex = file.GetInt("nd_oSet_" + number, -1);
        node->comment[0]->outActionIndex = file.GetInt("nd_oAct_" + number, -1);
        dialogue.playerNodes.push_back(node);
    }
}

void KeldReader::ReadActions(Diags& dialogue, int count) {
    for (int i = 0; i < count; ++i) {
        std::string number = std::to_string(i);
        std::shared_ptr<ActionNode> node = ReadAction(number);
        bool isLoaded = assets == Assets::Database;
        // Variables of actions are read only in Database mode. In BuiltIn mode they are skipped,
        // and the number of comments below is required instead of optional.
        if (isLoaded) ReadVariables(*node, "ac_", number);
        std::string size = "ac_comSize_" + number;
        int comments = isLoaded ? file.TakeCount(size, 0) : file.TakeCount(size);
        ReadComments(*node, "ac_" + number, comments);
        dialogue.actionNodes.push_back(node);
    }
}

// Values read without a default are required, even the parameters that this action's type may not
// use: one missing key ends the reading of the whole dialogue. The later ones with a default may
// be absent, and -1 or an empty text then stands for none.
std::shared_ptr<ActionNode> KeldReader::ReadAction(const std::string& number) {
    auto node = std::make_shared<ActionNode>();
    node->ID = file.GetInt("ac_ID_" + number);
    node->methodName = file.GetText("ac_meth_" + number);
    node->gameObjectName = file.GetText("ac_goName_" + number);
    node->pauseHere = file.GetBool("ac_pause_" + number);
    node->paramType = file.GetInt("ac_paramT_" + number);
    node->param_bool = file.GetBool("ac_pBool_" + number);
    node->param_int = file.GetInt("ac_pInt_" + number);
    node->param_float = file.GetFloat("ac_pFloat_" + number);
    node->param_string = file.GetText("ac_pString_" + number);
    std::string picture = file.GetName("ac_pSprite_" + number);
    node->param_sprite = Find(assets, KD::spriteDatabase, picture);
    // Warns only if a picture was named, and the action is kept without it.
    if (!picture.empty() && !node->param_sprite)
        CDebug::LogWarning(
            "[Action Node] '", picture, "' not found in KELD sprite database! at node : ", number, " at ",
            file.GetText("ac_pSprite_" + number),
            "\n Please check LoadingDialogueData at UILoadingDialogue and make sure the assets "
            "is able to fetch using G.Assetbundle.FetchSpriteAsync");
    node->gotoNode = file.GetInt("ac_goto_" + number, -1);
    node->ovrStartNode = file.GetInt("ac_ovrStartNode_" + number, -1);
    node->renameDialogue = file.GetText("ac_renameDialogue_" + number, "");
    node->outPlayerIndex = file.GetInt("ac_oSet_" + number);
    node->outActionIndex = file.GetInt("ac_oAct_" + number, -1);
    return node;
}

// For kind "pd_" and number 3, the count is under "pd_vars3" and the first pair under
// "pd_varKey_3_0" and "pd_var_3_0". Both lists grow together, so that a key and its value have the
// same index.
void KeldReader::ReadVariables(BaseNode& node, const std::string& kind, const std::string& number) {
    int count = file.TakeCount(kind + "vars" + number, 0);  // the one key without "_" before the number
    for (int i = 0; i < count; ++i) {
        std::string suffix = number + "_" + std::to_string(i);
        node.varKeys.push_back(file.GetText(kind + "varKey_" + suffix));
        node.vars.push_back(file.GetText(kind + "var_" + suffix));
    }
}

void KeldReader::ReadComments(BaseNode& node, const std::string& start, int count) {
    for (int i = 0; i < count; ++i) {
        std::string key = start + "_com_" + std::to_string(i);
        std::shared_ptr<Comment> comment = ReadText(key);
        comment->visible = file.GetBool(key + "visible", true);
        comment->extraData = file.GetText(key + "extraD", "");
        comment->extraEquation = file.GetText(key + "extraE", "");
        comment->inputSetIndex = file.GetInt(key + "iSet");
        int answer = file.GetInt(key + "oAns");
        // Negative answers lead to no line and must not be shifted: with an offset of 4, -1 would
        // become 3, a real line.
        comment->outputNodeIndex = answer < 0 ? answer : answerOffset + answer;
        comment->outActionIndex = file.GetInt(key + "oAct", -1);
        node.comment.push_back(comment);
    }
}

// Holds the part that a translation has too, so both ReadComments and ReadTranslation build on it.
std::shared_ptr<Comment> KeldReader::ReadText(const std::string& start) {
    auto comment = std::make_shared<Comment>();
    comment->text = file.GetText(start + "text", "");
    comment->sprites = FindSprite(start + "sprite", " - try to load from assetbundle");
    std::string sound = file.GetName(start + "audio");
    comment->audios = Find(assets, KD::audioDatabase, sound);
    if (!sound.empty() && !comment->audios)
        CDebug::LogError("'", sound, "' not found in any Resources folder!");
    return comment;
}

std::shared_ptr<Sprite> KeldReader::FindSprite(const std::string& key, const char* hint) {
    std::string name = file.GetName(key);
    std::shared_ptr<Sprite> sprite = Find(assets, KD::spriteDatabase, name);
    if (!name.empty() && !sprite) CDebug::LogError("'", name, "' not found in any Resources folder!", hint);
    return sprite;
}

// Takes no IDs, variables or exits, because KD's Translate copies by index into nodes that have
// them already. A language without lines in the file gives an empty list, which leaves the
// dialogue as it is.
DialogueNodes KeldReader::ReadTranslation() {
    DialogueNodes nodes;
    int count = file.TakeCount("playerDiags", 0);
    for (int i = 0; i < count; ++i) {
        std::string number = std::to_string(i);
        auto node = std::make_shared<DialogueNode>();
        node->playerTag = file.GetText("pd_pTag_" + number, "");
        node->sprite = FindSprite("pd_sprite_" + number);
        int comments = file.TakeCount("pd_comSize_" + number);
        for (int j = 0; j < comments; ++j)
            node->comment.push_back(ReadText("pd_" + number + "_com_" + std::to_string(j)));
        nodes.push_back(node);
    }
    return nodes;
}
