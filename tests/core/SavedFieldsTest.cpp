#include <gtest/gtest.h>

#include <regex>
#include <set>

#include "platform/data/Files.h"
#include "platform/data/Folders.h"

namespace {

std::set<std::string> FindAll(const std::string& text, const char* word) {
    const std::regex pattern(word);
    return {std::sregex_token_iterator(text.begin(), text.end(), pattern, 1), {}};
}

// "Level" and "Exp" for "    int Level = 1, Exp = 0;".
std::set<std::string> MembersOf(std::string record) {
    // Values, and then lines of no members: outside of the record, of types and constants, of functions.
    for (const char* other : {" =[^,;]*", R"(\n\S.*)", R"(\n    (using|static) .*)", R"(\n.*\(.*)"})
        record = std::regex_replace(record, std::regex(other), "");
    return FindAll(record, R"( (\w+)[,;{[])");
}

}  // namespace

// A member that its record's FIELDS does not name has its first value again after the next start.
TEST(SavedFields, LeaveOutSecretsAlone) {
    std::string folder = Folders::Content() + "/../src/core/records/save/";
    std::set<std::string> lost;
    for (const std::string& file : Files::List(folder)) {
        if (!file.ends_with(".h")) continue;
        const std::regex commentsAndBreaks(R"(  //.*|\n {8,})");
        std::string text = std::regex_replace(*Files::Read(folder + file), commentsAndBreaks, "");
        for (size_t start = 0, end; (end = text.find("\n};", start)) != text.npos; start = end + 3) {
            std::string record = text.substr(start, end - start);
            std::set<std::string> saved = FindAll(record.substr(record.find("FIELDS(")), R"((\w+)[,)])");
            for (const std::string& member : MembersOf(record))
                if (!saved.contains(member)) lost.insert(member);
        }
    }
    EXPECT_EQ(lost, (std::set<std::string>{"Password", "RawNonce", "Token"}));
}
