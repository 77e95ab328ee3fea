/*
 * Answers a test's web requests inside the same process with the server's own code. The
 * constructor registers Handle for requests that the test has not scripted; posts go to a service
 * or an API by their address, and the rest are looked up as files. Packed content is shared by all
 * tests of the process, but each game has its own server folder. The registered function keeps
 * `this`, so the backend must live as long as the game sends requests.
 */
#include "support/LocalBackend.h"

#include <filesystem>

#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/text/Url.h"
#include "support/TestGame.h"

namespace {

// Read and packed once for all tests.
struct SharedContent {
    std::string folder = std::filesystem::temp_directory_path() / "packed-XXXXXX";
    // mkdtemp writes the real name into `folder`, which must therefore be declared first; the
    // destructor deletes the folder by that name.
    std::shared_ptr<Content> content =
        std::make_shared<Content>(Folders::Content(), mkdtemp(folder.data()) + std::string("/bundles"));

    SharedContent() { content->Update(); }
    ~SharedContent() { Files::DeleteFolder(folder); }

    static std::shared_ptr<Content> Get() {
        static SharedContent shared;
        return shared.content;
    }
};

std::string AuthTokenIn(const WebHeaders& headers) {
    for (const auto& [name, value] : headers)
        if (name == "Player-Proof") return value;
    return "";
}

// After("x/files/a.json", "/files/") gives "a.json"; without the part it gives an empty text.
std::string After(const std::string& address, const std::string& part) {
    size_t start = address.find(part);
    return start == address.npos ? "" : address.substr(start + part.size());
}

}  // namespace

LocalBackend::LocalBackend(TestGame& game) : Backend(SharedContent::Get(), game.folder / "server") {
    game.backend.Otherwise([this](const FakeWeb::Request& request) { return Handle(request); });
}

FakeWeb::Response LocalBackend::Handle(const FakeWeb::Request& request) {
    if (request.isPost) {
        // The last piece of the address is the name, and "/world/" right before it marks a
        // service.
        std::string name = request.address.substr(request.address.rfind('/') + 1);
        bool isService = request.address.ends_with("/world/" + name);
        std::string authToken = AuthTokenIn(request.headers);
        std::string response =
            isService ? HandleService(name, request.body, authToken) : Handle(name, request.body, authToken);
        // No response from the server code becomes an empty text, which is sent as status 500.
        return {.body = response, .status = response.empty() ? 500 : 200};
    }
    std::string file = FindFile(After(UnescapeUrl(request.address), "/files/"));
    if (file.empty()) return {.status = 404};
    return {.body = Files::Read(file).value_or("")};
}

std::string LocalBackend::HandleService(const std::string& service, const std::string& request,
                                        const std::string& authToken) {
    JsonResponse response = Backend::HandleService(service, request, authToken);
    return response ? *response : "";
}

std::string LocalBackend::Handle(const std::string& apiName, const std::string& request,
                                 const std::string& authToken) {
    JsonResponse response = Backend::Handle(apiName, request, authToken);
    return response ? *response : "";
}
