#pragma once

#include <vector>

#include "backend/APITools.h"
#include "core/engine/CDebug.h"
#include "core/util/ListUtil.h"

// What players think of chapters, stories, music albums and characters. For each there is one player's
// rating, the summary of all, and the request for that summary. Their constants are words for the log.

// Sends a rating to the summary's route. The callback gets whether it was received, who was rated, and how.
// `log` begins the lines about it.
template <class Rated, class UserRate>
void SendRating(const std::string& route, const UserRate& rate, Rated& rated,
                Callback<bool, Rated*, double> onResponse, const std::string& log = "") {
    CDebug::Log(log, UserRate::LogName, " : ", rate);
    auto onCompleted = [=, &rated](const APIResponse<void>& response) {
        bool success = response.Succeeded();
        onResponse(success, &rated, rate.Rate);
        CDebug::Log(log, "OnRate : ", success);
    };
    APITools::InvokeAPIAsync<void>(route, "rate", rate, {&rated, onCompleted});
}

// Fetches the summary of each in the list, or only of the one with that ID. What comes is kept by the one
// that it names:
//
//     FetchRatings(Stories, id, &StoryRateFetchRequest::StoryId, &Story::StoryRate, userID, onUpdated);
//
// onResponse is called after every response, also after a failure, but not when nobody in the list is meant.
template <class List, class Rated, class Request, class Summary>
void FetchRatings(const List& list, int id, int Request::*idField, std::shared_ptr<Summary> Rated::*kept,
                  const std::string& userID, Callback<Summary> onUpdated, Action onResponse = {}) {
    auto onCompleted = [=, &list](const APIResponse<Summary>& response) {
        const Summary& summary = response.MessageBody;
        if (!response.Succeeded()) {
            CDebug::LogError(Request::Manager, "Failed to ", Request::Fetch, " !!! : ", response.ResponseDesc,
                             ", ", response.ResponseDetail);
        } else if (Rated* rated = ListUtil::FindByID(list, summary.ID())) {
            rated->*kept = std::make_shared<Summary>(summary);
            onUpdated(summary);
        } else {
            return CDebug::LogError(Request::Manager, "Failed to get ", Request::Kind, " '", summary.ID(),
                                    "' !!!");
        }
        onResponse();
    };
    for (const auto& entry : list) {
        if (id > 0 && entry->ID() != id) continue;
        Request request;
        request.*idField = entry->ID();
        request.UserId = userID;
        CDebug::Log(Request::Manager, request.GetApiName(), "FetchRequest : ", request);
        APITools::InvokeAPIAsync<Summary>(request, {entry.get(), onCompleted});
    }
}

struct ChapterUserRate {
    int ChapterId = 0;
    std::string UserId;
    double Rate = 0;
    FIELDS(ChapterId, UserId, Rate)
    static constexpr const char* LogName = "ChapterUserRate";
};
struct ChapterRate {
    int ChapterId = 0;
    double TotalRate = 0;
    double Rate = 0;      // the average
    double UserRate = 0;  // of the player who sends the request
    std::vector<ChapterUserRate> ChapterUserRateList;
    FIELDS(ChapterId, TotalRate, Rate, UserRate, ChapterUserRateList)
    int ID() const { return ChapterId; }
};
struct ChapterRateFetchRequest : AbstractAPIRequestBody {
    ChapterRateFetchRequest() : AbstractAPIRequestBody("ChapterRate", "fetch") {}
    int ChapterId = 0;
    std::string UserId;
    FIELDS(ChapterId, UserId)
    static constexpr const char *Manager = "[ChapterManager].", *Kind = "chapter",
                                *Fetch = "FetchChapterRate";
};

struct StoryUserRate {
    int StoryId = 0;
    std::string UserId;
    double Rate = 0;
    FIELDS(StoryId, UserId, Rate)
    static constexpr const char* LogName = "StoryUserRate";
};
struct StoryRate {
    int StoryId = 0;
    double TotalRate = 0;
    double Rate = 0;      // the average
    double UserRate = 0;  // of the player who sends the request
    std::vector<StoryUserRate> StoryUserRateList;
    FIELDS(StoryId, TotalRate, Rate, UserRate, StoryUserRateList)
    int ID() const { return StoryId; }
};
struct StoryRateFetchRequest : AbstractAPIRequestBody {
    StoryRateFetchRequest() : AbstractAPIRequestBody("StoryRate", "fetch") {}
    int StoryId = 0;
    std::string UserId;
    FIELDS(StoryId, UserId)
    static constexpr const char *Manager = "[StoryManager].", *Kind = "story", *Fetch = "FetchStoryRate";
};

struct MusicAlbumUserRate {
    int MusicAlbumId = 0;
    std::string UserId;
    double Rate = 0;
    FIELDS(MusicAlbumId, UserId, Rate)
    static constexpr const char* LogName = "MusicAlbumUserRate";
};
struct MusicAlbumRate {
    int MusicAlbumId = 0;
    double TotalRate = 0;
    double Rate = 0;      // the average
    double UserRate = 0;  // of the player who sends the request
    std::vector<MusicAlbumUserRate> MusicAlbumUserRateList;
    FIELDS(MusicAlbumId, TotalRate, Rate, UserRate, MusicAlbumUserRateList)
    int ID() const { return MusicAlbumId; }
};
struct MusicAlbumRateFetchRequest : AbstractAPIRequestBody {
    MusicAlbumRateFetchRequest() : AbstractAPIRequestBody("MusicAlbumRate", "fetch") {}
    int MusicAlbumId = 0;
    std::string UserId;
    FIELDS(MusicAlbumId, UserId)
    static constexpr const char *Manager = "[MusicManager].", *Kind = "music album",
                                *Fetch = "FetchMusicAlbumRate";
};

struct CharacterUserRate {
    int CharacterId = 0;
    std::string UserId;
    double Rate = 0;
    FIELDS(CharacterId, UserId, Rate)
    static constexpr const char* LogName = "CharacterRateRateRequest";
};
struct CharacterRate {
    int CharacterId = 0;
    double TotalRate = 0;
    double Rate = 0;      // the average
    double UserRate = 0;  // of the player who sends the request
    std::vector<CharacterUserRate> CharacterUserRateList;
    FIELDS(CharacterId, TotalRate, Rate, UserRate, CharacterUserRateList)
    int ID() const { return CharacterId; }
};
struct CharacterRateFetchRequest : AbstractAPIRequestBody {
    CharacterRateFetchRequest() : AbstractAPIRequestBody("CharacterRate", "fetch") {}
    int CharacterId = 0;
    std::string UserId;
    FIELDS(CharacterId, UserId)
    static constexpr const char *Manager = "", *Kind = "character", *Fetch = "FetchRateList";
};

struct CharacterRateRateRequest : CharacterUserRate {};
struct CharacterRateFetchResponse : CharacterRate {};
