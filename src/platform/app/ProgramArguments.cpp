/*
 * Turns the command line into ProgramArguments, reading it as pairs of an option and its value.
 * Parse throws at the first thing it cannot use, and Program::Run prints the message and returns
 * 2. Checks across options wait until the loop is over, so options can come in any order.
 */
#include <stdexcept>

#include "platform/app/Program.h"
#include "platform/text/ParseNumber.h"

static int ParseCount(const std::string& option, std::string_view text) {
    std::optional<int> count = ParseInt(text);
    // Zero is refused because a frame or frame count of 0 stands for "not given".
    if (!count || *count <= 0)
        throw std::runtime_error(option + " needs a number above 0, not \"" + std::string(text) + "\"");
    return *count;
}

// "buttonPlay@30"
static ProgramArguments::AtFrame ParseAtFrame(const std::string& option, const std::string& value) {
    // The last "@" divides, so "a@b@30" is "a@b" in frame 30. Without one, both positions are held
    // to the size, as substr throws beyond it.
    size_t at = std::min(value.rfind('@'), value.size());
    return {value.substr(0, at), ParseCount(option, value.substr(std::min(at + 1, value.size())))};
}

ProgramArguments ProgramArguments::Parse(const std::vector<std::string>& words) {
    ProgramArguments result;
    for (size_t i = 0; i < words.size(); i += 2) {
        const std::string& option = words[i];
        if (option == "--help")
            throw std::runtime_error(
                "--scene NAME  --size 1280x720  --frames N  --screenshot FILE[@FRAME]  --tap OBJECT@FRAME");
        if (i + 1 == words.size()) throw std::runtime_error(option + " needs a value after it");
        const std::string& value = words[i + 1];

        if (option == "--scene") {
            result.scene = value;
        } else if (option == "--frames") {
            result.frames = ParseCount(option, value);
        } else if (option == "--screenshot") {
            // Without "@" the frame stays 0 until the end of Parse.
            bool isLast = value.find('@') == value.npos;
            result.screenshots.push_back(isLast ? AtFrame{value} : ParseAtFrame(option, value));
        } else if (option == "--size") {
            // "1280x720" has its x at 4, which gives 1280 and 720.
            size_t x = std::min(value.find('x'), value.size());
            result.width = ParseCount(option, value.substr(0, x));
            result.height = ParseCount(option, value.substr(std::min(x + 1, value.size())));
        } else if (option == "--tap") {
            result.taps.push_back(ParseAtFrame(option, value));
        } else {
            throw std::runtime_error("unknown option " + option);
        }
    }
    if (!result.screenshots.empty() && !result.frames)
        throw std::runtime_error("--screenshot needs --frames");
    // Only now is the count certain: with --frames 60, a plain home.png gets frame 60.
    for (AtFrame& screenshot : result.screenshots)
        if (!screenshot.frame) screenshot.frame = result.frames;
    return result;
}
