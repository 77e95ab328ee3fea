/*
 * Keeps recent log entries in memory and prints lines to stderr. Writing goes through one function
 * that stores the entry, drops old ones beyond the limits and then prints, all under one mutex.
 * The functions that read back or change settings take the same mutex, so they see whole entries
 * and a matching byte count.
 */
#include "platform/base/Log.h"

#include <cstdio>
#include <ctime>
#include <deque>
#include <mutex>

namespace {

constexpr size_t MaxEntries = 2000;
constexpr size_t MaxBytes = 16 << 20;  // some entries hold a player's whole save

// Not per run: other threads write here, also while one run ends and the next begins.
struct LogState {
    std::mutex mutex;
    std::deque<Log::Entry> entries;
    size_t bytes = 0;
    bool quiet = false, showsTime = false;
};

// Created on first use and never destroyed, so that code which still logs while the program exits
// finds it intact.
LogState& State() {
    static auto* state = new LogState;
    return *state;
}

const char* Prefix(Log::Level level) {
    switch (level) {
        case Log::Level::Info: return "";
        case Log::Level::Warning: return "Warning: ";
        case Log::Level::Notice: return "";
        case Log::Level::Error: return "Error: ";
        case Log::Level::Exception: return "Exception: ";
    }
    return "";
}

void PrintTime() {
    char text[32];
    std::time_t now = std::time(nullptr);
    std::strftime(text, sizeof(text), "%F %T ", std::localtime(&now));
    std::fputs(text, stderr);
}

bool IsError(Log::Level level) {
    return level == Log::Level::Error || level == Log::Level::Exception;
}

}  // namespace

void Log::Write(Level level, std::string_view text) {
    LogState& state = State();
    std::lock_guard lock(state.mutex);
    state.entries.push_back({level, std::string(text)});
    state.bytes += text.size();
    // The oldest go first. A single text above 16 MB removes itself too; the loop then ends, since
    // an empty list has 0 bytes.
    while (state.entries.size() > MaxEntries || state.bytes > MaxBytes) {
        state.bytes -= state.entries.front().text.size();
        state.entries.pop_front();
    }
    // Tested after storing, so quiet lines can still be read back. The comparison relies on the
    // order of the levels in the enum.
    if (state.quiet && level < Level::Notice) return;
    if (state.showsTime) PrintTime();
    std::fprintf(stderr, "%s%.*s\n", Prefix(level), int(text.size()), text.data());
}

void Log::CurrentException(std::string_view where) {
    std::string text(where);
    try {
        // Throws the exception being handled once more, to learn its type. With none being
        // handled, this would end the program.
        throw;
    } catch (const std::exception& error) {
        text += std::string(": ") + error.what();
    } catch (...) {
        text += ": an error of unknown kind";
    }
    Write(Level::Exception, text);
}

std::vector<Log::Entry> Log::Entries() {
    std::lock_guard lock(State().mutex);
    // A copy made under the lock, so the caller can go through it while others write.
    return {State().entries.begin(), State().entries.end()};
}

void Log::Clear() {
    std::lock_guard lock(State().mutex);
    State().entries.clear();
    State().bytes = 0;
}

bool Log::Contains(std::string_view part) {
    std::lock_guard lock(State().mutex);
    for (const Entry& entry : State().entries)
        if (entry.text.find(part) != std::string::npos) return true;
    return false;
}

int Log::CountErrors() {
    std::lock_guard lock(State().mutex);
    int count = 0;
    for (const Entry& entry : State().entries) count += IsError(entry.level);
    return count;
}

void Log::ShowTime() {
    std::lock_guard lock(State().mutex);
    State().showsTime = true;
}

void Log::SetQuiet(bool quiet) {
    std::lock_guard lock(State().mutex);
    State().quiet = quiet;
}
