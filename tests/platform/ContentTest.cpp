#include <gtest/gtest.h>

#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/object/Template.h"
#include "support/TestGame.h"

// Everything that authors made, with each unbound reference, unknown name and missing picture.
TEST(Content, HasNoProblems) {
    TestGame game;
    for (const char* folder : {"/scenes", "/templates"}) {
        std::string path = Folders::Content() + folder;
        for (const std::string& file : Files::ListWithSubfolders(path)) {
            std::vector<std::string> problems;
            std::string name = std::string(folder + 1) + "/" + file;
            try {
                Template::Read(*Files::Read(path + "/" + file), name, &problems);
            } catch (const std::exception& error) {
                problems.push_back(name + ": " + error.what());
            }
            for (const std::string& problem : problems) ADD_FAILURE() << problem;
        }
    }
}
