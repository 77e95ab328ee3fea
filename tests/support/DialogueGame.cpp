/*
 * Writes down the events of the dialogue runtime as words in one string. The constructor
 * subscribes, Begin makes the given dialogue the only one, and Play taps through it and takes what
 * was written. KD's state is shared, so Begin resets it before filling it.
 */
#include "support/DialogueGame.h"

#include "dialogue/runtime/SerializeHelper.h"

DialogueGame::DialogueGame() : assign(*SceneObject::Create("scene")->AddComponent<KELD_Assign>()) {
    KD::OnActionNode += [this](int id) { Write("!" + std::to_string(id)); };
    KD::OnNodeChange += [this](KD::NodeDataPtr data) {
        // A line without comments leaves "-", so it still shows in the result.
        Write(data->comments.empty() ? "-" : data->comments[size_t(data->commentIndex)]);
    };
    KD::OnEnd += [this] { Write("end"); };
    KD::OnError += [this] { Write("broken"); };
    KD::spriteDatabase = {std::make_shared<Sprite>()};
}

bool DialogueGame::Begin(const Json& file) {
    KD::ResetDiags();
    auto text = std::make_shared<TextAsset>();
    text->name = "small";
    text->text = file.Write();
    SerializeHelper::files = {text};
    KD::diags = {std::make_shared<KELD_Data::Diags>(KELD_Data::Diags{.name = text->name})};
    assign.diags = {text->name};
    assign.assignedIndex = 0;
    assign.assignedDialogue = text->name;
    return KD::BeginDialogue(&assign) != nullptr;
}

std::string DialogueGame::Play(const char* smallDialogue, std::string_view taps) {
    Begin(smallDialogue);
    for (char tap : taps) {
        // Comments count from zero: '2' - '0' picks the third.
        if (tap != '.') KD::nodeData->commentIndex = tap - '0';
        KD::Next();
    }
    KD::EndDialogue();
    return Take();
}
