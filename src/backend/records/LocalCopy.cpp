/*
 * Turns a resource file's name into one key, from which its path on disk and both remembered
 * entries in Preferences follow. The file's contents are never read here.
 */
#include "backend/records/LocalCopy.h"

#include "core/util/Util.h"
#include "platform/data/Preferences.h"
#include "platform/text/ParseNumber.h"
#include "platform/text/Utf8.h"

// The key is declared before the path, so it is ready when the path is built from it.
LocalCopy::LocalCopy(const std::string& file)
    : key(Util::ToCRCKeyPath(file)), path(key.empty() ? "" : Util::ToAbsoluteProjectResourcesPath(key)) {}

bool LocalCopy::Exists() const {
    return !path.empty() && Files::Exists(path);
}

std::string LocalCopy::CRC32() const {
    return Utf8::ToLower(Preferences::GetText(key));
}

int64_t LocalCopy::TimeStamp() const {
    return ParseInt64(Preferences::GetText(key + "_timestamp")).value_or(0);
}

void LocalCopy::Keep(const std::string& entry, std::string value) {
    // Without this, time stamps of different refused names would share the entry "_timestamp".
    if (key.empty()) return;
    Preferences::SetText(entry, std::move(value));
    Preferences::Flush();
}

void LocalCopy::SetCRC32(const std::string& crc32) {
    Keep(key, Utf8::ToLower(crc32));
}

void LocalCopy::SetTimeStamp(int64_t timeStamp) {
    Keep(key + "_timestamp", std::to_string(timeStamp));
}
