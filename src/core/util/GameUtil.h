#pragma once

#include <array>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "core/util/ODateTime.h"
#include "platform/base/Callback.h"
#include "platform/base/Color.h"
#include "platform/base/Vector.h"
#include "platform/reflect/Variant.h"

class Animator;
class Texture;

// A file in memory.
struct FileCache {
    std::string Path;
    std::string Bytes;  // empty when the file was missing

    FIELDS(Path, Bytes)
};

// What many screens and managers need: numbers, times and colours as the player sees them, files, weighted
// rolls. Numbers are written with the device's separators.
class GameUtil {
public:
    // ---- Numbers (GameUtilNumbers.cpp)

    // At most `fractionDigits` decimals, without zeros at the end: 1234.5 or 1,234.5.
    static std::string DoubleToString(double value, int fractionDigits, bool thousandSeparator);
    // "12.34 M" or "12.34 Million" once the whole number has `minimumDigits` digits, a minus sign counted as
    // one; else the whole number, "999,999". The decimals are cut, so nobody sees more than he has.
    static std::string FormatNotation(double value, int minimumDigits = 7, int fractionDigits = 2,
                                      bool longNames = false);
    // Reads such a text back; any character of `delimiter` separates number and suffix. Throws when the
    // suffix is unknown.
    static double FormattedValueToDouble(std::string_view text, std::string_view delimiter,
                                         bool longNames = false);
    static std::vector<std::string> GetShortNotationList();  // K, M, B, ...: 10^3, 10^6, 10^9, ...
    static std::vector<std::string> GetLongNotationList();

    static std::string FormatPercentage(double value);  // 12.5 is "12.50%"
    // From y0 to y1 while x goes from a to b.
    static double Lerp(double y0, double y1, double x, double a, double b);
    static bool IsNumericType(const Variant& value);  // also true for enumerations

    // ---- Times (GameUtilTimes.cpp)

    // "2 days"; below one day "01h05m03s" with letters, "01:05:03" without.
    static std::string TimeSpanToString(TimeSpan span, bool letters = false);
    // "26h03m04s", "02m05s", "05s"; without letters "26:03:04", "02:05", "00:05".
    static std::string TimeSpanToShortString(TimeSpan span, bool letters = false);
    static std::string SecondToString(double seconds, bool letters = false);  // as TimeSpanToString
    static std::string DoubleToTime(double seconds);                          // "02:05"
    static std::string TimeToHour(TimeSpan span, int fractionDigits);         // "1.5"
    static std::string TimeToHour(double seconds, int fractionDigits);
    static int64_t ConvertTimeToSecond(int days, int hours, int minutes, int seconds);
    static std::array<int, 4> ConvertSecondToTime(double seconds);  // days, hours, minutes, seconds
    static int CalcAge(DateTime birthDate, DateTime now = ODateTime::Now());

    static std::string GetExecTime(DateTime start);          // the seconds since then, "0.25", for log lines
    static void BenchExec(std::string name, Action action);  // logs how long it took
    // The same for what ends later: the action calls `done` when it has ended.
    static void BenchExec(std::string name, const std::function<void(Action done)>& action);

    // ---- Texts (GameUtilTexts.cpp)

    static std::string ToCamelCase(std::string_view text, bool trim = false);
    static std::string toStringCap(std::string_view text, int maximum);
    // Replaces ; / " ' . , ( ) * & ^ % $ # @ ! and those of `extraCharacters`.
    static std::string EscapeSpecialChar(std::string_view text, std::string_view extraCharacters = "",
                                         std::string_view replacement = "");
    static std::vector<std::pair<std::string, std::string>> ParseQueryString(std::string_view query);
    // A quick look into a flat JSON text. The first place where the key occurs counts, whatever its case.
    static std::optional<std::string> GetJsonValue(std::string_view json, std::string_view key);

    // A history is a text of IDs like ".3.5.2.". Adding one that it holds first cuts it back to before that.
    static std::string GenerateHistoryString(const std::string& history, int id);
    static bool ExistsInHistory(std::string_view history, int id);

    // A list with one entry a line, for the log.
    template <class List>
    static std::string GenerateJSONList(const List& list) {
        std::vector<std::string> entries;
        for (const auto& entry : list) entries.push_back(::ToText(entry));
        return JoinJSONList(entries);
    }

    // ---- Files (GameUtilFiles.cpp). What is missing answers none or false.

    // The parts with "/" between them, as they are: "a/" and "b" give "a//b". Throws when a part after the
    // first one leads out of what stands before it, since such names come from outside.
    static std::string JoinPath(std::string_view a, std::string_view b);
    static std::string JoinPath(std::string_view a, std::string_view b, std::string_view c);
    static std::string JoinPath(std::string_view a, std::string_view b, std::string_view c,
                                std::string_view d);
    static std::string JoinPath(const std::vector<std::string>& parts, char separator = '/');
    static std::string GetStreamingAssetPath();  // where the files lie that come with the game

    static std::optional<std::string> ReadFile(const std::string& path);
    static std::optional<std::string> ReadFileAsString(const std::string& path);
    static FileCache ReadFileAsCache(const std::string& path);
    static void WriteFile(const std::string& path, std::string_view bytes);  // makes missing folders
    static void WriteFile(const FileCache& file);
    static bool CopyFile(const std::string& source, const std::string& target);
    static bool MoveFile(const std::string& source, const std::string& target);
    static bool DeleteFile(const std::string& path);
    static bool ClearDirectory(const std::string& path);  // the folder itself stays
    // False when one failed; the rest is copied only with `continueOnError`, and then the answer is true.
    static bool CopyAllFileFromList(const std::vector<std::string>& names, const std::string& sourceFolder,
                                    const std::string& targetFolder, bool continueOnError);
    // The same for all files that the target folder holds.
    static bool UpdateFilesInTargetFromSource(const std::string& targetFolder,
                                              const std::string& sourceFolder, bool continueOnError);

    // The CRC-32C of some bytes, in lower-case Base64, as the resource catalogue is compared.
    static std::string GenCRC32(std::string_view bytes);
    static std::string GenCRC32OfFile(const std::string& path);  // empty when it is missing
    static std::string GenCRC32AsHex(std::string_view bytes);    // "364b3fb7"
    static std::optional<std::string> GenCRC32AsHexOfFile(const std::string& path);

    // ---- Colours (GameUtilColors.cpp)

    static std::string ColorToHex(Color color);  // "RRGGBB"
    // "RRGGBB" or "RRGGBBAA", also after "#" or "0x". Throws when the text is no colour.
    static Color ColorFromHex(std::string_view text);
    // For texts of the game's database, where a colour may be absent: white then, with a line in the log.
    static Color ColorFromContent(std::string_view text);

    static const Color ColorGreen, ColorGray, ColorGold, ColorRed, ColorBlue, ColorBlueMaxHold,
        ColorBlueMaxHoldUpgradePanel, ColorCrystal, ColorRedEast, ThreatNormalColor, ThreatSocialColor;

    // ---- Scene and device (GameUtilScene.cpp)

    static Vector2 TranslateScreen(Vector2 screenPoint);  // to the main camera's world
    static double GetAnimationLength(const Animator& animator, std::string_view clipName);
    static std::shared_ptr<Texture> DeCompress(const Texture& texture);  // a copy whose pixels can be read
    static std::string GetDeviceID();

    // ---- Rolls (GameUtilRolls.cpp)

    static int Random(int from, int to);  // from..to-1
    // Weights for `count` outcomes, the first one the likeliest, and a closing 0.
    static std::vector<int> GeneratePercentages(int count);
    // An index below `count`; -1 when there is none to pick.
    static int RollPriority(int count);
    static int RollPriority(int count, const std::vector<int>& weights);
    // One of the values with a chance in percent, else 0.
    static int RollValue(double chance, const std::vector<int>& values);
    static int RollValue(double chance, const std::vector<int>& values, const std::vector<int>& weights);

private:
    static std::string JoinJSONList(const std::vector<std::string>& entries);
};

inline constexpr Color GameUtil::ColorGreen{0, 0xAC / 255.f, 0};
inline constexpr Color GameUtil::ColorGray{0xAA / 255.f, 0xAA / 255.f, 0xAA / 255.f};
inline constexpr Color GameUtil::ColorGold{0xE5 / 255.f, 0x9C / 255.f, 0};
inline constexpr Color GameUtil::ColorRed{0xEB / 255.f, 0x69 / 255.f, 0x26 / 255.f};
inline constexpr Color GameUtil::ColorBlue{0, 0x8C / 255.f, 0xD6 / 255.f};
inline constexpr Color GameUtil::ColorBlueMaxHold{0x02 / 255.f, 0x98 / 255.f, 0xC6 / 255.f};
inline constexpr Color GameUtil::ColorBlueMaxHoldUpgradePanel{0x04 / 255.f, 0x97 / 255.f, 0xC4 / 255.f};
inline constexpr Color GameUtil::ColorCrystal{0, 0xCD / 255.f, 0xE6 / 255.f};
inline constexpr Color GameUtil::ColorRedEast{0xF3 / 255.f, 0x6B / 255.f, 0};
inline constexpr Color GameUtil::ThreatNormalColor{0xFE / 255.f, 0x41 / 255.f, 0x09 / 255.f};
inline constexpr Color GameUtil::ThreatSocialColor = GameUtil::ColorGreen;
