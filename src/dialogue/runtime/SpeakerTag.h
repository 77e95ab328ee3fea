#pragma once

#include <optional>
#include <string>

// A speaker's tag: "Wren-1". Without an ID it is a name alone.
struct SpeakerTag {
    explicit SpeakerTag(const std::string& tag);
    std::string name;
    std::optional<int> id;
};
