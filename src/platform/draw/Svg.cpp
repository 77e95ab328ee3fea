/*
 * Reads an SVG file into a reduced text and draws that text at any size. SvgReader goes through
 * the file once with a stack of open elements, copies the tags that are not hidden into `text`,
 * drops whatever stands between tags, and gives the root's attributes to Svg::ReadSize for size,
 * view and borders. Problems end the reading with an exception that tells the line. Svg::Draw
 * later splits the picture into bands of rows for several threads, and DrawRows gives each band a
 * root element with its own viewBox.
 */
#include "platform/draw/Svg.h"

#include <algorithm>
#include <array>
#include <atomic>
#include <cctype>
#include <cmath>
#include <cstdlib>
#include <cstring>
#include <future>
#include <stdexcept>
#include <thread>
#include <vector>

#include "platform/draw/Hash.h"

namespace {

constexpr size_t MaxDepth = 60;

bool IsNameCharacter(char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '-' ||
           c == '_' || c == ':' || c == '.';
}

// Replaced when it is drawn. An <svg> inside another is just a group: the drawing library would take its size
// for that of the whole picture.
bool TellsSize(std::string_view attribute) {
    return attribute == "width" || attribute == "height" || attribute == "viewBox" ||
           attribute == "preserveAspectRatio";
}

bool IsHidden(std::string_view element) {
    constexpr std::array hidden{"clipPath", "mask",  "pattern", "symbol",  "filter",
                                "marker",   "title", "desc",    "metadata"};
    return std::find(hidden.begin(), hidden.end(), element) != hidden.end();
}

// The drawing library looks beyond its tables when such numbers overflow.
bool HasHugeNumber(const std::string& value) {
    for (const char* at = value.c_str(); *at;) {
        // Colours are passed over, as their digits may look like an exponent: #1e9000 would
        // otherwise be read as 1e9000.
        if (*at == '#') at += std::strspn(at + 1, "0123456789abcdefABCDEF") + 1;
        char* end = nullptr;
        if (std::isdigit(static_cast<unsigned char>(*at)) && std::abs(std::strtod(at, &end)) > 1e6)
            return true;
        // A colour may be the last thing in the value; a further step would then go past the
        // terminator.
        if (*at) at = end ? end : at + 1;
    }
    return false;
}

std::vector<float> Numbers(const std::string& text) {
    std::vector<float> numbers;
    for (const char* at = text.c_str(); *at;) {
        char* end;
        float number = std::strtof(at, &end);
        // Whatever starts no number is skipped, so "10,20-5" gives 10, 20 and -5. An infinite one
        // becomes 0 rather than being dropped, so that the others keep their places.
        if (end != at) numbers.push_back(std::isfinite(number) ? number : 0);
        at = end != at ? end : at + 1;
    }
    return numbers;
}

// 0 when it is relative to something else.
float Length(const std::string& text) {
    std::vector<float> numbers = Numbers(text);
    return numbers.empty() || text.find('%') != text.npos ? 0 : numbers[0];
}

}  // namespace

class SvgReader {
public:
    // Both are views, so the file's text must outlive the reader. `rest` shrinks from the front
    // while `all` stays whole, and the difference between them tells Fail the line.
    explicit SvgReader(std::string_view file) : rest(file), all(file) {}

    Svg Read() {
        while (SkipTo('<')) ReadTag();
        if (!open.empty()) Fail("<" + open.back() + "> is not closed");
        if (svg.text.empty()) Fail("no picture: <svg> is missing");
        return std::move(svg);
    }

private:
    [[noreturn]] void Fail(const std::string& problem) const {
        auto line = std::count(all.begin(), all.end() - std::ptrdiff_t(rest.size()), '\n') + 1;
        throw std::runtime_error("line " + std::to_string(line) + ": " + problem);
    }

    // Stands behind the next `end` afterwards.
    bool SkipTo(std::string_view end) {
        size_t found = rest.find(end);
        if (found == rest.npos) return false;
        rest.remove_prefix(found + end.size());
        return true;
    }
    bool SkipTo(char end) { return SkipTo(std::string_view(&end, 1)); }
    void SkipBlanks() { rest.remove_prefix(std::min(rest.find_first_not_of(" \t\r\n"), rest.size())); }
    bool Take(char c) {
        if (rest.empty() || rest[0] != c) return false;
        rest.remove_prefix(1);
        return true;
    }

    std::string ReadName() {
        size_t length = std::find_if_not(rest.begin(), rest.end(), IsNameCharacter) - rest.begin();
        if (length == 0) Fail("a name is missing");
        std::string name(rest.substr(0, length));
        rest.remove_prefix(length);
        return name;
    }

    void ReadTag() {
        bool isWhole = true;
        if (rest.starts_with("!--"))
            isWhole = SkipTo("-->");
        else if (rest.starts_with("![CDATA["))
            isWhole = SkipTo("]]>");
        else if (rest.starts_with('!') || rest.starts_with('?'))
            isWhole = SkipTo('>');
        else if (Take('/'))
            ReadEnd();
        else
            ReadStart();
        // SkipTo leaves `rest` alone when it finds nothing, so the line in the message is the one
        // where the unfinished comment or section begins.
        if (!isWhole) Fail("the file ends in the middle of something");
    }

    void ReadEnd() {
        std::string name = ReadName();
        SkipBlanks();
        if (!Take('>') || open.empty() || open.back() != name) Fail("</" + name + "> ends nothing");
        // True while nothing is hidden, since NotHidden exceeds any depth. If a mask was opened at
        // depth 3, its own end tag and those inside it come at depth 3 or more and are left out;
        // Close ends the hiding once the depth falls to 2.
        if (hiddenFrom > open.size()) svg.text += "</" + name + ">\n";
        Close();
    }

    void Close() {
        open.pop_back();
        if (hiddenFrom > open.size()) hiddenFrom = NotHidden;
    }

    void ReadStart() {
        std::string name = ReadName(), tag = "<" + name;
        bool isRoot = open.empty();
        // An empty stack with text already written means that the first <svg> has been closed and
        // a second root follows.
        if (isRoot && (name != "svg" || !svg.text.empty())) Fail("expected one <svg>");
        for (SkipBlanks(); !rest.empty() && rest[0] != '/' && rest[0] != '>'; SkipBlanks()) {
            std::string attribute = ReadName(), value = ReadValue(attribute);
            if (name != "svg" || !TellsSize(attribute)) tag += " " + attribute + "=\"" + value + "\"";
            if (isRoot) root[attribute] = std::move(value);
        }
        bool isEmpty = Take('/');
        if (!Take('>')) Fail("<" + name + "> does not end");
        if (isRoot) ReadSize();

        open.push_back(name);
        if (open.size() > MaxDepth) Fail("too many groups in each other");
        if (IsHidden(name) && hiddenFrom == NotHidden) hiddenFrom = open.size();
        if (hiddenFrom == NotHidden) svg.text += tag + (isEmpty ? "/>\n" : ">\n");
        if (isEmpty) Close();
    }

    void ReadSize() {
        try {
            svg.ReadSize(root);
        } catch (const std::exception& error) {
            Fail(error.what());
        }
    }

    std::string ReadValue(const std::string& attribute) {
        SkipBlanks();
        bool hasValue = Take('=');
        SkipBlanks();
        char quote = rest.empty() ? ' ' : rest[0];
        // Only the kind of quote that opened the value ends it; the other kind may stand inside.
        size_t end = hasValue && (quote == '"' || quote == '\'') ? rest.find(quote, 1) : rest.npos;
        if (end == rest.npos) Fail(attribute + " has no value in quotes");
        std::string value(rest.substr(1, end - 1));
        if (HasHugeNumber(value)) Fail(attribute + " has a number that is far too large");
        rest.remove_prefix(end + 1);
        // ReadStart writes the value between double quotes, so one taken over from a value in
        // single quotes would end it too early.
        for (char& c : value)
            if (c == '<' || c == '>' || c == '"' || c == '\0') c = ' ';
        return value;
    }

    static constexpr size_t NotHidden = ~size_t(0);
    std::string_view rest, all;
    std::vector<std::string> open;
    size_t hiddenFrom = NotHidden;  // the depth of the element whose content is left out
    Svg svg;
    std::map<std::string, std::string, std::less<>> root;  // the attributes of <svg>
};

Svg Svg::Read(std::string_view file) {
    return SvgReader(file).Read();
}

void Svg::ReadSize(std::map<std::string, std::string, std::less<>>& root) {
    Vector2 size{Length(root["width"]), Length(root["height"])};
    std::vector<float> box = Numbers(root["viewBox"]);
    // Size and viewBox stand in for each other: an unusable viewBox becomes the size from the
    // origin, and a missing width or height is taken from the viewBox. Attributes that are absent
    // read as empty text, hence as 0 or no numbers.
    if (box.size() != 4 || !(box[2] > 0 && box[3] > 0)) box = {0, 0, size.x, size.y};
    if (!(size.x > 0)) size.x = box[2];
    if (!(size.y > 0)) size.y = box[3];
    if (!Pixels::IsPossibleSize(size.x, size.y))
        throw std::runtime_error("its <svg> needs a width and height that a screen can show");
    width = int(std::lround(size.x));
    height = int(std::lround(size.y));

    // A view of another shape is shown whole, in the middle.
    float unit = std::max(box[2] / size.x, box[3] / size.y);
    // For a size of 200 x 100 and the viewBox "0 0 50 50", `unit` is max(0.25, 0.5) = 0.5. The
    // view becomes -25, 0, 100, 50: the square in the middle with 25 units free on either side.
    view = {box[0] + (box[2] - size.x * unit) / 2, box[1] + (box[3] - size.y * unit) / 2, size.x * unit,
            size.y * unit};

    isSoft = root["data-soft"] == "true";
    borderWidths = Numbers(root["data-border"]);
    if (!borderWidths.empty() && borderWidths.size() != 4)
        throw std::runtime_error("data-border needs four numbers");
}

void Svg::AddTo(Hash& hash) const {
    for (size_t at = 0; at < text.size(); at += 8) {
        uint64_t word = 0;
        std::memcpy(&word, &text[at], std::min<size_t>(8, text.size() - at));
        hash.Add(word);
    }
    // The text lacks the size attributes of <svg>, so drawings that differ only in their view
    // would otherwise get the same hash.
    hash.Add(std::span<const float>({view.x, view.y, view.width, view.height}));
}

// ---- Drawing

void Svg::DrawRows(Pixels& to, int from, int end) const {
    int rows = end - from;
    std::string root =
        "<svg width=\"" + std::to_string(to.width) + "\" height=\"" + std::to_string(rows) + "\" viewBox=\"";
    // Height of one pixel row in units of the view. With a view 50 high on 100 rows it is 0.5, so
    // rows 20 to 40 show the 10 units from 10 on.
    float row = view.height / float(to.height);
    for (float number : {view.x, view.y + row * float(from), view.width, row * float(rows)})
        root += std::to_string(number) + " ";
    // ReadStart makes sure that the text begins with "<svg". Without these four characters, the
    // root's remaining attributes and all of its content continue the new tag.
    to.DrawSvg(root + "\"" + text.substr(4), from, rows);
}

// A background takes a tenth of a second on one core, so all of them draw some rows. There are more parts
// than cores, because a core that is busy with something else shall not stall the others. The drawing
// library strays from a slanting line a little more with each row: parts of few rows keep that below half a
// pixel.
Pixels Svg::Draw(int pixelWidth, int pixelHeight, Priority priority) const {
    constexpr int leastPixels = 100'000, mostRows = 100;
    // hardware_concurrency may return 0 when the number is unknown, hence the lower limit of 1.
    int cores =
        std::max(int(std::thread::hardware_concurrency()) / (priority == Priority::Background ? 2 : 1), 1);
    // For 1920 x 1080 on 4 cores, 20 parts are cut to 8, and the limit on rows then raises them to
    // 10 of 108 rows each. The height must be at least 1, or clamp gets an upper bound below its
    // lower one.
    int parts = std::clamp(pixelWidth * pixelHeight / leastPixels, 1, std::min(cores * 2, pixelHeight));
    parts = std::max(parts, pixelHeight / mostRows);

    Pixels whole{pixelWidth, pixelHeight, std::vector<uint8_t>(size_t(pixelWidth) * pixelHeight * 4)};
    std::atomic<int> next = 0;
    // Each thread takes the next free part until none is left. Multiplying before dividing makes
    // the parts meet exactly: 250 rows in 3 parts end at 83, 166 and 250. No row belongs to two
    // parts, so only the counter has to be atomic.
    auto drawParts = [&] {
        for (int i = next++; i < parts; i = next++)
            DrawRows(whole, pixelHeight * i / parts, pixelHeight * (i + 1) / parts);
    };
    // Declared after what the helpers use: if drawing throws on this thread, the futures are
    // destroyed first, and those from std::async wait for their threads.
    std::vector<std::future<void>> helpers;
    for (int i = 1; i < std::min(cores, parts); ++i)
        helpers.push_back(std::async(std::launch::async, drawParts));
    drawParts();
    // Waits for the parts still being drawn and passes on an exception from a helper.
    for (std::future<void>& helper : helpers) helper.get();
    return whole;
}
