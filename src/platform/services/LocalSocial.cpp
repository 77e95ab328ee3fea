#include "platform/services/LocalSocial.h"

LocalGoogle::LocalGoogle()
    : LocalSocial({.Id = "google-reader",
                   .Name = "Ada Quill",
                   .Email = "ada.quill@google.example",
                   .IdToken = "local-google-token"}) {}

LocalFacebook::LocalFacebook()
    : LocalSocial({.Id = "facebook-reader",
                   .Name = "Ada Quill",
                   .Email = "ada.quill@facebook.example",
                   .AccessToken = "local-facebook-token"}),
      friends{"facebook-friend-1", "facebook-friend-2"} {}

void LocalFacebook::Start(Callback<ServiceResult> done, Callback<bool>) {
    Answer("Start", {}, [=, this](const ServiceResult& result) {
        isStarted = result.Succeeded();
        done(result);
    });
}

void LocalFacebook::GetAppLink(Callback<std::string> done) {
    Answer("GetAppLink", {}, [=, this](const ServiceResult&) { done(appLink); });
}

void LocalFacebook::GetLikedPages(Callback<ServiceResult, std::vector<std::string>> done) {
    Answer("GetLikedPages", {}, [=](const ServiceResult& result) { done(result, {}); });
}

void LocalFacebook::InviteFriends(std::string message, std::string title,
                                  Callback<ServiceResult, std::vector<std::string>> done) {
    Answer("InviteFriends", {message, title}, [=, this](const ServiceResult& result) {
        done(result, result.Succeeded() ? friends : std::vector<std::string>());
    });
}
