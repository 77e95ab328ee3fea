/*
 * Gathers the IDs of a list that comes in pages, beginning with a page that is already loaded and
 * following each next address. A run ends with either onFinished or onError, not both.
 */
#include "accounts/signin/FacebookFriends.h"

#include "platform/reflect/Json.h"
#include "platform/web/Web.h"

Routine FacebookFriends::GetPlayersFriendNextPage(FBGraphResult page,
                                                  Callback<std::vector<std::string>> onFinished,
                                                  Callback<std::string> onError) {
    std::vector<std::string> ids;
    while (true) {
        for (const FBGraphResult::User& user : page.data) ids.push_back(user.id);
        // Checked before the request, so a list of one page needs no web access.
        if (page.paging.next.empty()) break;

        WebRequestPtr request = Web::Get(page.paging.next);
        co_await request;
        std::string error = request->Error();
        try {
            if (error.empty()) page = ReadJson<FBGraphResult>(request->Body());
        } catch (const JsonError& damage) {
            error = damage.what();
        }
        // Failed requests and unreadable answers both end here, and the IDs gathered so far are
        // dropped.
        if (!error.empty()) {
            onError(error);
            co_return;
        }
    }
    onFinished(ids);
}
