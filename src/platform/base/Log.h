#pragma once

#include <exception>
#include <string>
#include <string_view>
#include <vector>

// The platform's own log, thread-safe. Always written to the terminal; the last lines can be read back.
class Log {
public:
    enum class Level { Info, Warning, Notice, Error, Exception };  // a notice always shows; nothing is wrong
    struct Entry {
        Level level;
        std::string text;
    };

    static void Info(std::string_view text) { Write(Level::Info, text); }
    static void Warning(std::string_view text) { Write(Level::Warning, text); }
    static void Error(std::string_view text) { Write(Level::Error, text); }
    // Logs the exception that is being handled; call it inside a catch block. `where` names what was running.
    static void CurrentException(std::string_view where);

    static void Write(Level level, std::string_view text);

    static std::vector<Entry> Entries();
    static void Clear();
    static bool Contains(std::string_view part);
    static int CountErrors();          // errors and exceptions among the entries
    static void SetQuiet(bool quiet);  // keeps infos and warnings off the terminal
    static void ShowTime();            // from now on, lines on the terminal begin with date and time
};

// Runs `step`. An exception is logged and ends only this step: false.
template <class Step>
bool TryRun(std::string_view where, Step&& step) {
    try {
        step();
        return true;
    } catch (...) {
        Log::CurrentException(where);
        return false;
    }
}
