/*
 * Turns a short text, one node per line, into the flat Json keys of a dialogue. SmallDialogue goes
 * over the lines twice: the first pass gives each ID its place, the second lets Writer put down
 * the nodes. Links are stored as places, and a node may point to one further down, so all places
 * must be known before anything is written.
 */
#include "support/SmallDialogue.h"

#include <sstream>

#include "platform/base/Trim.h"

namespace {

// Empty parts in the middle stay, one at the end does not: "a||b" gives three parts, "a|" gives
// one. An empty text gives none.
std::vector<std::string> Split(std::string_view text, char mark) {
    std::vector<std::string> parts;
    std::stringstream stream{std::string(text)};
    for (std::string part; std::getline(stream, part, mark);) parts.emplace_back(Trim(part));
    return parts;
}

struct Writer {
    std::map<std::string, int> places;  // of nodes, by ID; actions count by themselves
    Json file;

    void Link(const std::string& target, const std::string& toNode, const std::string& toAction) {
        // -1 stands for no link, and at most one of the two keys gets a place: for "!2" at place
        // 0, toNode becomes -1 and toAction 0. An unknown target throws.
        int place = target.empty() ? -1 : places.at(target);
        file.Set(toNode, target.starts_with('!') ? -1 : place);
        file.Set(toAction, target.starts_with('!') ? place : -1);
    }

    // "(word name=value)" at the beginning of `text`, which is cut off. Gives the word.
    std::string TakeVariables(std::string& text, const std::string& kind, const std::string& number) {
        // Without a bracket nothing is written, not even a count. "(sad a=3 b=5) Hello" as number
        // 0 writes variables with the endings 0_0 and 0_1 and the count 2, leaves "Hello" in text
        // and gives "sad".
        if (!text.starts_with('(')) return "";
        size_t end = text.find(')');
        std::string word;
        int count = 0;
        for (const std::string& part : Split(text.substr(1, end - 1), ' ')) {
            size_t equals = part.find('=');
            if (equals == part.npos) {
                word = part;
                continue;
            }
            std::string place = number + "_" + std::to_string(count++);
            file.Set(kind + "varKey_" + place, part.substr(0, equals));
            file.Set(kind + "var_" + place, part.substr(equals + 1));
        }
        file.Set(kind + "vars" + number, count);
        text = Trim(std::string_view(text).substr(end + 1));
        return word;
    }

    void WriteLine(const std::string& id, std::string text) {
        std::string number = std::to_string(places.at(id));
        file.Set("pd_pTag_" + number, TakeVariables(text, "pd_", number));
        bool hasOptions = id.ends_with('?');
        file.Set("pd_ID_" + number, std::stoi(id));
        file.Set("pd_isp_" + number, hasOptions);
        std::vector<std::string> comments = Split(hasOptions ? text : text.substr(0, text.find('>')), '|');
        file.Set("pd_comSize_" + number, int(comments.size()));
        std::string next = text.find('>') == text.npos ? "" : Split(text, '>').back();
        for (size_t i = 0; i < comments.size(); ++i) {
            std::string key = "pd_" + number + "_com_" + std::to_string(i);
            std::vector<std::string> parts = Split(comments[i], '>');
            // "Take it {5}" gives the text "Take it" and the extraD "5", as stoi stops at the
            // closing bracket.
            size_t choice = parts[0].find(" {");
            if (choice != parts[0].npos)
                file.Set(key + "extraD", std::to_string(std::stoi(parts[0].substr(choice + 2))));
            file.Set(key + "text", parts[0].substr(0, choice));
            file.Set(key + "iSet", places.at(id));
            // In a line with options each has its own target. Otherwise the first comment carries
            // the target of the whole line: in "Hi | Bye > 2", Hi leads to 2 and Bye nowhere.
            Link(parts.size() > 1 ? parts[1] : hasOptions || i ? "" : next, key + "oAns", key + "oAct");
        }
    }

    void WriteAction(const std::string& id, std::string text) {
        std::string number = std::to_string(places.at(id));
        TakeVariables(text, "ac_", number);
        auto setting = [&](const std::string& name) {
            size_t at = text.find(" " + name + "=");
            // The 2 skips the space and the equals sign around the name. A missing setting gives
            // -1.
            return at == text.npos ? -1 : std::stoi(text.substr(at + name.size() + 2));
        };
        file.Set("ac_ID_" + number, std::stoi(id.substr(1)));
        file.Set("ac_goName_" + number, text.substr(0, text.find('.')));
        std::string method = text.substr(text.find('.') + 1);
        file.Set("ac_meth_" + number, method.substr(0, method.find(' ')));
        file.Set("ac_pause_" + number, text.find(" wait") != text.npos);
        file.Set("ac_goto_" + number, setting("goto"));
        file.Set("ac_ovrStartNode_" + number, setting("start"));
        file.Set("ac_paramT_" + number, std::max(setting("type"), 0));
        file.Set("ac_pBool_" + number, true);
        file.Set("ac_pInt_" + number, setting("int") < 0 ? 3 : setting("int"));
        file.Set("ac_pFloat_" + number, 2);
        file.Set("ac_pString_" + number, "text");
        Link(text.find('>') == text.npos ? "" : Split(text, '>').back(), "ac_oSet_" + number,
             "ac_oAct_" + number);
    }
};

}  // namespace

Json SmallDialogue(std::string_view text) {
    Writer writer;
    std::vector<std::pair<std::string, std::string>> nodes;
    int lines = 0, actions = 0;
    for (const std::string& line : Split(text, '\n')) {
        if (line.empty()) continue;
        size_t end = line.find(' ');
        std::string id = line.substr(0, end);
        nodes.emplace_back(id, line.substr(end + 1));
        // Lines and actions are counted apart: the IDs 1, !5 and 2 get the places 0, 0 and 1.
        int place = id[0] == '!' ? actions++ : lines++;
        // A line with options is entered as "3?" and as "3", so that links can leave out the
        // question mark.
        writer.places[id] = writer.places[id.substr(0, id.find('?'))] = place;
    }
    const std::string& first = nodes.at(0).first;
    writer.file.Set("startPoint", std::stoi(first.substr(first[0] == '!')));
    writer.file.Set("playerDiags", lines);
    writer.file.Set("actionNodes", actions);
    for (const auto& [id, rest] : nodes) {
        if (id[0] == '!')
            writer.WriteAction(id, rest);
        else
            writer.WriteLine(id, rest);
    }
    return writer.file;
}
