/*
 * Answers the game's requests. Handle parses the JSON, checks its limits and the key, finds the
 * route by API name and message type, and runs it inside saved.AllOrNothing; a refused request
 * becomes an error response, any other failure null. HandleService passes its request to the
 * online services instead, and asks for no key. Both work on the content that the authors made and
 * on what players saved.
 */
#include "Backend.h"

#include <algorithm>

#include "ApiError.h"
#include "Limits.h"
#include "Routes.h"
#include "backend/records/CloudSave.h"
#include "core/config/GameConfig.h"
#include "core/util/Util.h"
#include "platform/data/Files.h"

namespace {

struct Settings {
    int EnvIndex = 0;
    std::vector<::GameConfig> GameSettingList;
    FIELDS(EnvIndex, GameSettingList)
};

// EnvIndex selects the entry: 1 takes the second of the list. A negative index becomes a huge
// size_t, and so fails the range check like one past the end.
std::string ReadKey(const std::string& content) {
    std::string file = content + "/data/Config/LocalConfig.json";
    Settings settings;
    ReadingFile(file, [&] {
        Json json = Json::ParseContent(Files::Read(file).value_or("{}"));
        if (const Json* config = json.Find("LocalConfig")) ReadJson(*config, settings);
    });
    size_t index = size_t(settings.EnvIndex);
    return index < settings.GameSettingList.size() ? settings.GameSettingList[index].APIKey : "";
}

// A missing member and one that is no text both give an empty text.
std::string TextOf(const Json& request, std::string_view member) {
    const Json* found = request.Find(member);
    return found && found->AsText() ? *found->AsText() : "";
}

// Whatever a name is for, others have to read it, or to make room for it.
void CheckTexts(const Json& json) {
    // The size counts bytes, not characters, and a text of exactly the limit passes.
    if (const std::string* text = json.AsText(); text && text->size() > Limits::Text)
        throw ApiError(APIResult::BadRequest, "a text is too long");
    if (const Json::List* list = json.AsList()) std::ranges::for_each(*list, CheckTexts);
    if (const Json::Members* members = json.AsObject())
        for (const auto& [name, member] : *members) CheckTexts(member);
}

}  // namespace

// What is generated lies beside the packed folder: "data/packed" gives "data/packed-tables.json".
Content::Content(const std::string& folder, const std::string& packed)
    : bundles(folder, packed),
      database(folder + "/tables", packed + "-tables.json"),
      key(ReadKey(folder)),
      savesSeed(folder + "/readers.json"),
      databaseSeed(folder + "/database.json") {}

void Content::Update() {
    bundles.Update();
    database.Get();
}

// In the header GCC 12 warns of it: it takes an empty std::optional<PlayerGame> of the tests for a whole one.
Backend::~Backend() = default;

JsonResponse Backend::Handle(const std::string& apiName, const std::string& text,
                             const std::string& authToken) {
    // Declared outside the try because the error responses name it. It is still empty when parsing
    // fails.
    std::string messageType;
    try {
        // Two bytes can stand for a whole record.
        if (std::ranges::count(text, '{') > Limits::Records)
            throw ApiError(APIResult::BadRequest, "too many records");
        Json request = Json::Parse(text);
        // A cloud save is exempt from the limit on texts, but not from the one on records.
        if (apiName != CloudSaveRequest().GetApiName()) CheckTexts(request);
        messageType = TextOf(request, "MessageType");
        if (TextOf(request, "RequestToken") != content->key)
            throw ApiError(APIResult::WrongKey, "the key is not the one of this server");
        const Routes::Handler* handler = Routes::Find(apiName, messageType);
        if (!handler) throw ApiError(APIResult::NotFound, "there is no such request");
        const Json* body = request.Find("MessageBody");
        // A request without a MessageBody reaches its handler as an empty object.
        return saved.AllOrNothing(
            [&] { return (*handler)(*this, body ? *body : Json(Json::Members()), authToken); });
    } catch (const ApiError& error) {
        // ApiError is a std::runtime_error, so this catch has to stand before the one for
        // std::exception; otherwise the game would get null and retry a request that was refused.
        return ErrorResponse(messageType, error.code, error.what());
    } catch (const JsonError& error) {
        return ErrorResponse(messageType, APIResult::BadRequest, error.what());
    } catch (const std::exception&) {
        Log::CurrentException("answering " + apiName);
        return nullptr;
    }
}

JsonResponse Backend::HandleService(const std::string& service, const std::string& request,
                                    const std::string& authToken) {
    JsonResponse response;
    TryRun("answering " + service, [&] {
        Json json = Json::Parse(request);
        CheckTexts(json);
        response = saved.AllOrNothing([&] { return services.Handle(service, json, authToken); });
    });
    return response;
}

std::string Backend::FindFile(const std::string& path) const {
    std::string folder = Util::GetAssetBundlesPath() + "/";
    // Removes the folder and looks up the rest as a whole name: "Android/AssetBundles/finds" asks
    // for "finds".
    return path.starts_with(folder) ? content->bundles.PathOf(path.substr(folder.size())) : "";
}
