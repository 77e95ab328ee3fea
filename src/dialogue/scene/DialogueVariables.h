#pragma once

#include "dialogue/runtime/KD.h"
#include "dialogue/runtime/SpeakerTag.h"
#include "platform/reflect/Enum.h"

struct AuraDB;

// Which panel shows a node; every tag that is not one of these names is a speaker's.
ENUM(DialoguePanelTypeEnum, Character, Narrative, System)
// How a character's line is drawn.
ENUM(DialogueTypeEnum, none, normal, thinkingBox, phoneChat, phoneCall)
ENUM(DialogueOptionTypeEnum, none, optionText, optionImage, optionTextImage)
ENUM(DialogueActionTypeEnum, none, narratorOption, narratorCheck, characterOption, characterCheck,
     introduceCharacter, endingCheck)
ENUM(DialogueBoxPositionEnum, none, top, middle, bottom)
ENUM(DialogueExtraVariableEnum, action, type, optionType, showCharacter, aura, position, pauseHere,
     disableButton, mirror)

// What a node says under this name; none when it says nothing.
Variant VariableOf(const KD::NodeData& data, const std::string& name);
