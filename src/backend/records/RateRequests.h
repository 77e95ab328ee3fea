#pragma once

#include <vector>

#include "backend/APITools.h"
#include "core/engine/CDebug.h"

// What players think of chapters, stories, music albums and characters. For each there is one player's
// rating, the summary of all, and the request for that summary.

// Sends a rating to the summary's route. The callback hears whether it was received, who was rated, and how.
template <class Rated, class UserRate>
void SendRate(const std::string& route, const UserRate& rate, Rated& rated,
              Callback<bool, Rated*, double> onAnswered) {
    CDebug::Log(route, "RateRequest : ", rate);
    auto onReply = [=, &rated](const APIResponse<void>& reply) {
        bool success = reply.ResponseCode == 0;
        onAnswered(success, &rated, rate.Rate);
        CDebug::Log("OnRate : ", success);
    };
    APITools::InvokeAPIAsync<void>(route, "rate", rate, {&rated, onReply});
}

// Asks for the summary of each in the list, or only of the one with that ID, and keeps what comes:
//
//     FetchRates(Stories, id, &StoryRateFetchRequest::StoryId, &Story::StoryRate, userID, onUpdated);
//
// onAnswered comes after every answer, also after a failure.
template <class List, class Rated, class Request, class Summary>
void FetchRates(const List& list, int id, int Request::*idField, std::shared_ptr<Summary> Rated::*kept,
                const std::string& userID, Callback<Summary> onUpdated, Action onAnswered = {}) {
    for (const auto& entry : list) {
        Rated* rated = entry.get();
        if (id > 0 && rated->ID() != id) continue;
        Request request;
        request.*idField = rated->ID();
        request.UserId = userID;
        auto onReply = [=](const APIResponse<std::shared_ptr<Summary>>& reply) {
            if (reply.ResponseCode == 0 && reply.MessageBody) {
                rated->*kept = reply.MessageBody;
                onUpdated(*reply.MessageBody);
            } else {
                CDebug::LogError("Failed to Fetch", request.GetApiName(), " !!! : ", reply.ResponseDesc, ", ",
                                 reply.ResponseDetail);
            }
            onAnswered();
        };
        APITools::InvokeAPIAsync<std::shared_ptr<Summary>>(request, {rated, onReply});
    }
}

struct ChapterUserRate {
    int ChapterId = 0;
    std::string UserId;
    double Rate = 0;
    FIELDS(ChapterId, UserId, Rate)
};
struct ChapterRate {
    int ChapterId = 0;
    double TotalRate = 0;
    double Rate = 0;      // the average
    double UserRate = 0;  // of the player who asks
    std::vector<ChapterUserRate> ChapterUserRateList;
    FIELDS(ChapterId, TotalRate, Rate, UserRate, ChapterUserRateList)
};
struct ChapterRateFetchRequest : AbstractAPIRequestBody {
    ChapterRateFetchRequest() : AbstractAPIRequestBody("ChapterRate", "fetch") {}
    int ChapterId = 0;
    std::string UserId;
    FIELDS(ChapterId, UserId)
};

struct StoryUserRate {
    int StoryId = 0;
    std::string UserId;
    double Rate = 0;
    FIELDS(StoryId, UserId, Rate)
};
struct StoryRate {
    int StoryId = 0;
    double TotalRate = 0;
    double Rate = 0;      // the average
    double UserRate = 0;  // of the player who asks
    std::vector<StoryUserRate> StoryUserRateList;
    FIELDS(StoryId, TotalRate, Rate, UserRate, StoryUserRateList)
};
struct StoryRateFetchRequest : AbstractAPIRequestBody {
    StoryRateFetchRequest() : AbstractAPIRequestBody("StoryRate", "fetch") {}
    int StoryId = 0;
    std::string UserId;
    FIELDS(StoryId, UserId)
};

struct MusicAlbumUserRate {
    int MusicAlbumId = 0;
    std::string UserId;
    double Rate = 0;
    FIELDS(MusicAlbumId, UserId, Rate)
};
struct MusicAlbumRate {
    int MusicAlbumId = 0;
    double TotalRate = 0;
    double Rate = 0;      // the average
    double UserRate = 0;  // of the player who asks
    std::vector<MusicAlbumUserRate> MusicAlbumUserRateList;
    FIELDS(MusicAlbumId, TotalRate, Rate, UserRate, MusicAlbumUserRateList)
};
struct MusicAlbumRateFetchRequest : AbstractAPIRequestBody {
    MusicAlbumRateFetchRequest() : AbstractAPIRequestBody("MusicAlbumRate", "fetch") {}
    int MusicAlbumId = 0;
    std::string UserId;
    FIELDS(MusicAlbumId, UserId)
};

struct CharacterUserRate {
    int CharacterId = 0;
    std::string UserId;
    double Rate = 0;
    FIELDS(CharacterId, UserId, Rate)
};
struct CharacterRate {
    int CharacterId = 0;
    double TotalRate = 0;
    double Rate = 0;      // the average
    double UserRate = 0;  // of the player who asks
    std::vector<CharacterUserRate> CharacterUserRateList;
    FIELDS(CharacterId, TotalRate, Rate, UserRate, CharacterUserRateList)
};
struct CharacterRateFetchRequest : AbstractAPIRequestBody {
    CharacterRateFetchRequest() : AbstractAPIRequestBody("CharacterRate", "fetch") {}
    int CharacterId = 0;
    std::string UserId;
    FIELDS(CharacterId, UserId)
};

struct CharacterRateRateRequest : CharacterUserRate {};
struct CharacterRateFetchResponse : CharacterRate {};
