/*
 * Reads the extra variables that a dialogue node carries, and turns them into enums, texts, flags
 * or an aura. Every lookup goes through VariableOf with a name taken from
 * DialogueExtraVariableEnum, so renaming an enumerator there changes the key that is looked for in
 * the node.
 */
#include "dialogue/scene/DialogueVariables.h"

#include "characters/CharacterManager.h"
#include "dialogue/scene/UIDialogue.h"

Variant VariableOf(const KD::NodeData& data, const std::string& name) {
    auto found = data.extraVars.find(name);
    return found == data.extraVars.end() ? Variant() : found->second;
}

// The enums read here all begin with `none`, so that is what an unusable text gives. Only the type
// of a line falls back to `normal` instead.
template <class Enum>
static Enum Read(const KD::NodeData& data, DialogueExtraVariableEnum key, Enum otherwise = Enum(0)) {
    return ParseEnum<Enum>(VariableOf(data, EnumName(key)).ToString(), otherwise);
}

using enum DialogueExtraVariableEnum;

DialogueActionTypeEnum UIDialogue::GetExtraVarDialogueActionType(const KD::NodeData& data) {
    return Read<DialogueActionTypeEnum>(data, action);
}

DialogueTypeEnum UIDialogue::GetExtraVarDialogueType(const KD::NodeData& data) {
    return Read(data, type, DialogueTypeEnum::normal);
}

DialogueOptionTypeEnum UIDialogue::GetExtraVarDialogueOptionType(const KD::NodeData& data) {
    return Read<DialogueOptionTypeEnum>(data, optionType);
}

DialogueBoxPositionEnum UIDialogue::GetDialogueExtraVarPosition(const KD::NodeData& data) {
    return Read<DialogueBoxPositionEnum>(data, position);
}

std::string UIDialogue::GetDialogueExtraVarShowCharacter(const KD::NodeData& data) {
    return VariableOf(data, EnumName(showCharacter)).ToString();
}

std::shared_ptr<AuraDB> UIDialogue::GetDialogueExtraVarAura(const KD::NodeData& data) {
    constexpr int Plain = 11;
    return G::Character().GetAura(VariableOf(data, EnumName(aura)).GetOr(Plain));
}

// A node that does not have the variable counts as pausing.
bool UIDialogue::GetDialogueExtraVarPauseHere(const KD::NodeData& data) {
    return VariableOf(data, EnumName(pauseHere)).GetOr(true);
}

bool UIDialogue::GetDialogueButtonDisabled(const KD::NodeData& data, int option) {
    // The option's number is part of the name: option 2 is looked up as "disableButton2".
    return VariableOf(data, EnumName(disableButton) + std::to_string(option)).GetOr(false);
}

bool UIDialogue::IsMirroredCharacter(const KD::NodeData& data) {
    return VariableOf(data, EnumName(mirror)).GetOr(false);
}
