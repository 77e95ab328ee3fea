#include <gtest/gtest.h>

#include <filesystem>

#include "platform/data/Files.h"
#include "platform/data/Folders.h"

// What lies below can be used, tested and linked without what lies above. The features above these floors
// know each other, as the game asks for it.
TEST(Includes, LeadDownwardsOnly) {
    std::vector<std::string> mayUse;
    for (const char* floor : {"platform", "core", "backend", "saves", "ui"}) {
        mayUse.push_back(floor);
        std::filesystem::path folder = std::filesystem::path(Folders::Content()) / "../src" / floor;
        int files = 0;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
            if (!entry.is_regular_file()) continue;
            ++files;
            std::string text = Files::Read(entry.path().string()).value_or("");
            const std::string start = "#include \"";
            for (size_t at = text.find(start); at != std::string::npos; at = text.find(start, at + 1)) {
                size_t name = at + start.size();
                std::string used = text.substr(name, text.find('/', name) - name);
                EXPECT_TRUE(std::count(mayUse.begin(), mayUse.end(), used))
                    << entry.path().filename() << " of " << floor << " uses " << used;
            }
        }
        EXPECT_GT(files, 0) << folder;
    }
}
