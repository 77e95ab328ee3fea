#pragma once

#include <functional>
#include <string>

// The state of a fake service that persists from one run to the next, as one text in the persistent folder.
class StateFile {
public:
    explicit StateFile(const std::string& name);

    // `parse` throws when the text is damaged. The file is then logged and put aside, not lost. False when
    // nothing was read.
    bool Read(const std::function<void(const std::string& text)>& parse) const;
    // False when a full disk refuses: it is logged, and counts for this run alone.
    bool Write(const std::string& text) const;

private:
    std::string path;
};
