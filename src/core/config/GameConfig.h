#pragma once

#include <string>
#include <vector>

#include "platform/reflect/TypeInfo.h"

// The settings of one environment.
struct GameConfig {
    std::string Environtment = "Development";
    bool IsUsingOnlineDialogue = false;            // dialogue files come from bundles, not with the program
    bool IsBypassChapterChoiceValidation = false;  // dialogue choices are not checked
    bool IsUsingDebugConsole = false;              // and the frame rate is shown
    bool IsUsingDebugLog = false;
    bool IsRunInBackground = false;
    bool IsEnableLogEngine = false;
    std::string APIKey;  // the API key, sent with every request to the backend
    std::string FacebookPageID;
    std::string RemoteConfigID = "thornwake_hidden_objects";  // how the keys of the remote settings begin
    std::string WebClientID;
    std::string StoreUrl;  // the game's page in the phone's store, where players get new versions
    std::string TermsUrl, PrivacyUrl;
    std::string HomePageUrl;      // of those who make the game
    std::string FacebookPageUrl;  // the game's own page there
    std::string SupportEmail;
    std::string AdsGameIdAndroid, AdsGameIdIOS;  // the ad network's numbers of the game
    std::string FilenameGameDB = "GameDB.json";
    std::string FilenameProjectResources = "ProjectResource.json";
    int FirebaseMaxRequest = 30;  // for download addresses, at the same time
    std::string APIUrl;
    std::string StorageUrl;
    std::string DBUrl;
    std::vector<std::string> TestChapterPath;  // dialogues played in place of the story
    int TestChapterIndex = 0;

    FIELDS(Environtment, IsUsingOnlineDialogue, IsBypassChapterChoiceValidation, IsUsingDebugConsole,
           IsUsingDebugLog, IsRunInBackground, IsEnableLogEngine, APIKey, FacebookPageID, RemoteConfigID,
           WebClientID, StoreUrl, TermsUrl, PrivacyUrl, HomePageUrl, FacebookPageUrl, SupportEmail,
           AdsGameIdAndroid, AdsGameIdIOS, FilenameGameDB, FilenameProjectResources, FirebaseMaxRequest,
           APIUrl, StorageUrl, DBUrl, TestChapterPath, TestChapterIndex)

    std::string ToString() const;  // for log lines: JSON with the key and the client left empty
};
