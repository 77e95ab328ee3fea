// What players think of chapters, stories, music albums and characters. Their records are alike: the first
// field says what is rated.

#include "Backend.h"
#include "Routes.h"
#include "backend/records/RateRequests.h"

namespace {

const std::string kind = "rates";
constexpr double MaxRating = 5;

struct Rating {
    std::string UserId;
    double Rate = 0;
    FIELDS(UserId, Rate)
};

// "ChapterId-1010101"
template <class Record>
std::string NameOf(const Record& record) {
    // The first field has to be an int, as the cast below does not check it. Rate and Fetch meet
    // in the same rows only if their records name that field alike.
    const FieldInfo& id = RecordOf<Record>().fields.front();
    return id.name + "-" + std::to_string(*static_cast<const int*>(id.In(&record)));
}

// The player's ID is the name of the row, so a new rating replaces the former one, and
// DeletePlayer takes it along.
template <class UserRate>
void Rate(Backend& backend, const UserRate& rate) {
    // The negation also refuses NaN, for which both comparisons are false.
    if (rate.UserId.empty() || !(rate.Rate >= 0 && rate.Rate <= MaxRating))
        throw ApiError(APIResult::BadRequest, "this is no rating");
    backend.saved.Write(kind + " " + NameOf(rate), rate.UserId, Rating{rate.UserId, rate.Rate});
}

template <class Request, class Summary, class UserRate, std::vector<UserRate> Summary::*list>
Summary Fetch(Backend& backend, const Request& request) {
    Summary summary;
    UserRate own;
    ReadJson(WriteJson(request), summary);  // what it is about
    // Each entry of the list starts as a copy of this, with the asker's UserId, which the loop
    // clears for others.
    ReadJson(WriteJson(request), own);
    // Rate puts the ID into the kind, so its rows do not hide this list, and both are joined.
    auto ratings = backend.saved.Read<std::vector<Rating>>(kind, NameOf(request));  // the seed data
    for (const SavedData::Row& row : backend.saved.Run("SELECT json FROM saved WHERE kind = ? ORDER BY rowid",
                                                       {kind + " " + NameOf(request)}))
        ratings.push_back(ReadJson<Rating>(row[0]));
    for (const Rating& rating : ratings) {
        UserRate& rate = (summary.*list).emplace_back(own);
        rate.Rate = rating.Rate;
        summary.TotalRate += rating.Rate;
        if (rating.UserId == request.UserId)
            summary.UserRate = rating.Rate;
        else
            rate.UserId.clear();  // others' IDs are not for everybody
    }
    // Ratings of 4 and 5 give 9 / 2 = 4.5. Without ratings, or with zeros only, nothing is divided
    // and Rate keeps its initial value.
    if (summary.TotalRate > 0) summary.Rate = summary.TotalRate / double((summary.*list).size());
    return summary;
}

}  // namespace

void Routes::AddRatings() {
    // These records get their route here, while the fetch requests below name their own.
    Add("ChapterRate", "rate", Rate<ChapterUserRate>);
    Add("StoryRate", "rate", Rate<StoryUserRate>);
    Add("MusicAlbumRate", "rate", Rate<MusicAlbumUserRate>);
    Add("CharacterRate", "rate", Rate<CharacterUserRate>);

    Add(Fetch<ChapterRateFetchRequest, ChapterRate, ChapterUserRate, &ChapterRate::ChapterUserRateList>);
    Add(Fetch<StoryRateFetchRequest, StoryRate, StoryUserRate, &StoryRate::StoryUserRateList>);
    Add(Fetch<MusicAlbumRateFetchRequest, MusicAlbumRate, MusicAlbumUserRate,
              &MusicAlbumRate::MusicAlbumUserRateList>);
    Add(Fetch<CharacterRateFetchRequest, CharacterRate, CharacterUserRate,
              &CharacterRate::CharacterUserRateList>);
}
