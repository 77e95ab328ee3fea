#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <functional>
#include <map>
#include <regex>
#include <set>

#include "platform/data/Folders.h"

// What lies below can be used, tested and linked without what lies above. The features above these floors
// know each other, as the game asks for it.

namespace {

const std::string floors[] = {"platform", "core", "backend", "saves", "ui"};

struct Line {
    std::string file;  // below the sources
    std::string text;
};

void ForEachLine(const std::string& folder, const std::function<void(const Line&)>& visit) {
    std::filesystem::path sources = std::filesystem::path(Folders::Content()) / "../src";
    int lines = 0;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(sources / folder)) {
        if (!entry.is_regular_file()) continue;
        Line line{entry.path().lexically_relative(sources).string(), ""};
        for (std::ifstream text(entry.path()); std::getline(text, line.text); ++lines) visit(line);
    }
    EXPECT_GT(lines, 0) << folder;
}

// Of a class or enumeration that is defined in this line, or else "". Nested ones and forward declarations do
// not count.
std::string TypeIn(const std::string& line) {
    std::smatch found;
    static const std::regex pattern(R"((ENUM\(|(enum |class |struct )+(\[\[\w+\]\] )?)(\w+)[^;{]*(\{.*)?)");
    return std::regex_match(line, found, pattern) ? found[4].str() : "";
}

// "UserData" for "void UserData::Reset() {", and "bool Ask" for "bool Ask(int day);".
std::string FunctionIn(const std::string& line) {
    std::smatch found;
    static const std::regex pattern(R"((\w[^(=]*[ &*])?((\w+)::)?~?\w+\(.*)");
    if (!std::regex_match(line, found, pattern)) return "";
    return found[3].matched ? found[3].str() : found[1].matched ? line.substr(0, line.find('(')) : "";
}

}  // namespace

TEST(Includes, LeadDownwardsOnly) {
    const std::string start = "#include \"";
    std::set<std::string> mayUse;
    for (const std::string& floor : floors) {
        mayUse.insert(floor);
        ForEachLine(floor, [&](const Line& line) {
            if (!line.text.starts_with(start)) return;
            std::string used = line.text.substr(start.size(), line.text.find('/') - start.size());
            EXPECT_TRUE(mayUse.count(used)) << line.file << " uses " << used;
        });
    }
}

TEST(Includes, BringFunctionsThatTheirOwnFloorDefines) {
    std::map<std::string, std::string> floorOf;  // by what its headers declare
    for (const std::string& floor : floors)
        ForEachLine(floor, [&](const Line& line) {
            if (!line.file.ends_with(".h")) return;
            for (const std::string& name : {TypeIn(line.text), FunctionIn(line.text)})
                if (!name.empty()) floorOf[name] = floor;
        });
    ForEachLine("", [&](const Line& line) {
        if (!line.file.ends_with(".cpp")) return;
        auto declared = floorOf.find(FunctionIn(line.text));
        EXPECT_TRUE(declared == floorOf.end() || line.file.starts_with(declared->second + "/"))
            << line.file << " defines what " << declared->second << " declares: " << line.text;
    });
}

// The tests hold all of them in one program, and of two types of one name the linker may take one's functions
// for the other's.
TEST(Includes, GiveEachNameToOneType) {
    std::map<std::string, std::string> fileOf;
    std::string space;
    for (const char* folder : {"", "../server", "../tests"})
        ForEachLine(folder, [&](const Line& line) {
            if (!line.file.ends_with(".h")) return;
            if (line.text.starts_with("namespace ")) space = line.text;
            if (line.text.starts_with("}") && !line.text.starts_with("};")) space = "";
            std::string type = TypeIn(line.text);
            if (type.empty()) return;
            const std::string& first = fileOf.emplace(space + type, line.file).first->second;
            EXPECT_EQ(first, line.file) << "both define " << type;
        });
}
