/*
 * Gives four networks their made-up accounts and adds the calls that only Facebook has. Signing in
 * and out is left to LocalSocial. Where a Facebook screen would cover the game, onShown gets false
 * before the response is asked for and true before the result is passed on. Start supplies that
 * callback, so it comes before SignIn and InviteFriends.
 */
#include "platform/services/LocalSocial.h"

// The first argument also names the state file, so it must differ between networks, or they would
// share one signed-in state.
LocalGoogle::LocalGoogle()
    : LocalSocial("google", {.Id = "google-reader",
                             .Name = "Ada Quill",
                             .Email = "ada.quill@google.example",
                             .Token = "local-google-token"}) {}

LocalAppleID::LocalAppleID()
    : LocalSocial("apple-id", {.Id = "apple-reader",
                               .Name = "Ada Quill",
                               .Email = "ada.quill@apple.example",
                               .Token = "local-apple-token",
                               .RawNonce = "local-apple-nonce"}) {}

LocalGameCenter::LocalGameCenter()
    : LocalSocial("game-center", {.Id = "game-center-reader", .Name = "Ada Quill"}) {}

LocalFacebook::LocalFacebook()
    : LocalSocial("facebook", {.Id = "facebook-reader",
                               .Name = "Ada Quill",
                               .Email = "ada.quill@facebook.example",
                               .Token = "local-facebook-token"}),
      friends{"facebook-friend-1", "facebook-friend-2"} {
    Always("GetLikedPages", ServiceResult::Failed("the player was not asked for it"));
    Always("InviteFriends", {}, 1_s);
}

void LocalFacebook::Start(Callback<ServiceResult> done, Callback<bool> shown) {
    // Kept at once, so it is set even if the response to Start is a failure.
    onShown = shown;
    Respond("Start", {}, done);
}

// The network's screens cover the game until the player has closed them.
void LocalFacebook::SignIn(Callback<ServiceResult, SocialUser> done) {
    onShown(false);
    LocalSocial::SignIn([=, this](ServiceResult result, SocialUser signedIn) {
        // Also called after a failure or a cancellation, so that the game does not stay covered,
        // and before done, so that the caller finds it shown.
        onShown(true);
        done(result, signedIn);
    });
}

void LocalFacebook::GetAppLink(Callback<std::string> done) {
    // The result is ignored: a scripted failure still gives appLink.
    Respond("GetAppLink", {}, [=, this](const ServiceResult&) { done(appLink); });
}

void LocalFacebook::GetLikedPages(Callback<ServiceResult, std::vector<std::string>> done) {
    // The pages are passed along with a failure too, so the caller has to look at the result.
    Respond("GetLikedPages", {}, [=, this](const ServiceResult& result) { done(result, likedPages); });
}

void LocalFacebook::InviteFriends(std::string message, std::string title,
                                  Callback<ServiceResult, std::vector<std::string>> done) {
    onShown(false);
    Respond("InviteFriends", {message, title}, [=, this](const ServiceResult& result) {
        onShown(true);
        done(result, result.Succeeded() ? friends : std::vector<std::string>());
    });
}
