#pragma once

#include <memory>
#include <string>

class TextAsset;

// Dialogue files that come with the program, below content/texts/Dialogues. The game plays them in place of
// downloaded ones while IsUsingOnlineDialogue is off.
class LocalDialogues {
public:
    static std::string GetLocalDialoguePath(const std::string& dialogueFilename);  // its folder
    static std::shared_ptr<TextAsset> Load(const std::string& dialogueFilename);   // null when missing
};
