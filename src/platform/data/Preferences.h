#pragma once

#include <string>
#include <string_view>

// Small values that outlast the run: settings, flags, and the player's records as JSON text.
//
// A set can be read back at once. A flush hands what has changed to a thread of its own, which writes it in
// one piece: after a crash the file holds a whole flush or the one before, never a mixture. A run that ends
// in good order waits until everything is written.
class Preferences {
public:
    // `otherwise` is what an absent key gives, and one that holds another type.
    static int GetInt(std::string_view key, int otherwise = 0);
    static float GetFloat(std::string_view key, float otherwise = 0);
    static std::string GetText(std::string_view key, std::string_view otherwise = "");

    static void SetInt(std::string_view key, int value);
    static void SetFloat(std::string_view key, float value);
    static void SetText(std::string_view key, std::string value);

    static bool Has(std::string_view key);
    static void Delete(std::string_view key);
    static void DeleteAll();

    static void Flush();
    // Returns when everything is on the disk: for code that ends the process without further ado.
    static void FlushAndWait();
};
