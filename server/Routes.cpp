/*
 * Fills one table with handlers, keyed by API name and message type, and looks them up. The first
 * Find builds it, and it stays unchanged from then on. A handler that takes a request runs only
 * after AuthorizeAll has passed each player named in it.
 */
#include "Routes.h"

#include "Backend.h"
#include "backend/records/ContentRequests.h"

Routes::Routes() {
    AddContent();
    AddUsers();
    AddCloudSaves();
    AddAffiliates();
    AddInvites();
    AddInbox();
    AddRatings();
    AddVotes();
}

const Routes::Handler* Routes::Find(const std::string& apiName, const std::string& messageType) {
    static const Routes routes;
    auto found = routes.table.find({apiName, messageType});
    return found == routes.table.end() ? nullptr : &found->second;
}

void Routes::AuthorizeAll(Backend& backend, const std::vector<std::string>& players,
                          const std::string& authToken) {
    for (const std::string& player : players) backend.services.Authorize(player, authToken);
}

// ---- What authors made

static ProjectResource GetCatalogue(Backend& backend, const GenerateProjectResourceRequest&) {
    return backend.content->bundles.Update();
}

// A JsonResponse goes out as it is, without being wrapped by SuccessResponse.
static JsonResponse FetchGameDB(Backend& backend, const FetchGameDBRequest&) {
    return backend.content->database.Fetch();
}

// Has to precede AddContent, where PlayersIn is instantiated and its static_assert looks at this.
template <>
constexpr bool IsPublic<GenerateProjectResourceRequest> = true;
template <>
constexpr bool IsPublic<FetchGameDBRequest> = true;

void Routes::AddContent() {
    Add(GetCatalogue);
    Add(FetchGameDB);
}
