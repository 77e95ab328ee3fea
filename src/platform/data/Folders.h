#pragma once

#include <string>
#include <string_view>

// Where the game's files lie. Assign a folder to move it; tests do so before the game reads anything.
//
//     Files::Write(Folders::Persistent() + "/notes.txt", text);
class Folders {
public:
    static std::string& Persistent();       // writable, one for each install
    static std::string& Shipped();          // files that come with the game as they are; read only
    static std::string& ApplicationData();  // where the program and all that belongs to it is installed
    static std::string& Content();          // what authors make: scenes, pictures, texts

    // Where this desktop keeps the data of a game of this name.
    static std::string ForGame(std::string_view name);
};
