#pragma once

#include "dialogue/runtime/Diags.h"
#include "dialogue/runtime/KeldFile.h"

// Parses the file of a dialogue into its nodes. Throws when it is damaged.
class KeldReader {
public:
    // Where the file finds its pictures and sounds by name: in what has been loaded for it, or among all that
    // come with the program, which takes longer.
    enum class Assets { Database, BuiltIn };
    KeldReader(const Json& file, Assets assets, std::string prefix = "");

    void ReadInto(KELD_Data::Diags& dialogue);
    // What takes the place of lines in another language: only texts, tags, pictures and sounds.
    KELD_Data::DialogueNodes ReadTranslation();

private:
    void ReadLines(KELD_Data::Diags& dialogue, int count);
    void ReadNarration(KELD_Data::Diags& dialogue, int count);
    void ReadActions(KELD_Data::Diags& dialogue, int count);
    std::shared_ptr<KELD_Data::ActionNode> ReadAction(const std::string& number);
    void ReadVariables(KELD_Data::BaseNode& node, const std::string& kind, const std::string& number);
    void ReadComments(KELD_Data::BaseNode& node, const std::string& start, int count);
    std::shared_ptr<KELD_Data::Comment> ReadText(const std::string& start);
    std::shared_ptr<Sprite> FindSprite(const std::string& key, const char* hint = "");

    KeldFile file;
    Assets assets;
    int answerOffset = 0;  // added to the indices of answers
};
