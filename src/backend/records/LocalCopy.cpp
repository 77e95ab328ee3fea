#include "backend/records/LocalCopy.h"

#include "core/util/Util.h"
#include "platform/text/ParseNumber.h"
#include "platform/text/Utf8.h"
#include "saves/SaveDataManager.h"

LocalCopy::LocalCopy(const std::string& file)
    : key(Util::ToCRCKeyPath(file)), path(key.empty() ? "" : Util::ToAbsoluteProjectResourcesPath(key)) {}

bool LocalCopy::Exists() const {
    return !path.empty() && Files::Exists(path);
}

std::string LocalCopy::CRC32() const {
    return Utf8::ToLower(G::Save().GetString(key));
}

int64_t LocalCopy::TimeStamp() const {
    return ParseInt64(G::Save().GetString(key + "_timestamp")).value_or(0);
}

void LocalCopy::SetCRC32(const std::string& crc32) {
    if (!key.empty()) G::Save().SetString(key, Utf8::ToLower(crc32), true);
}

void LocalCopy::SetTimeStamp(int64_t timeStamp) {
    if (!key.empty()) G::Save().SetString(key + "_timestamp", std::to_string(timeStamp), true);
}
