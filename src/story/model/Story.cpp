/*
 * Joins a story's database row with its save, and reaches its episodes and chapters through the
 * managers. Texts are looked up by their localization keys on each call. Completing the story pays
 * its rewards, and ratings are sent off with a callback for the answer. Backgrounds are handed in
 * from outside and filtered by story.
 */
#include "story/model/Story.h"

#include "accounts/UserManager.h"
#include "backend/records/RateRequests.h"
#include "core/util/ListUtil.h"
#include "core/util/TimeUtil.h"
#include "economy/rewards/RewardFactory.h"
#include "story/managers/EpisodeManager.h"
#include "story/model/Chapter.h"
#include "ui/localization/LocalizationManager.h"

Story::Story(std::shared_ptr<const StoryDB> given)
    : row(std::move(given)), save(G::Data().UserData->GetStorySave(row->Id)) {
    ExpReward = RewardFactory::CreateReward(RewardType::Exp, row->ExpReward);
    MoneyReward = RewardFactory::CreateReward(RewardType::Money, row->MoneyReward);
    // Complete() pays these rewards, so for a story completed in an earlier run they start out as
    // given.
    ExpReward->Rewarded = MoneyReward->Rewarded = Completed();
}

Story::~Story() = default;

std::string Story::Name() const {
    return G::Localization().GetValue(row->Name);
}

std::string Story::Synopsis() const {
    return G::Localization().GetValue(row->Synopsis);
}

std::string Story::PromotionText() const {
    return G::Localization().GetValue(row->PromotionText);
}

// ---- When it begins

DateTime Story::StartTime() const {
    // A time that can't be read falls back to the epoch.
    return TimeUtil::ReadDateTime(row->StartTime).value_or(ODateTime::Epoch);
}

// A label from the database wins over the computed one. Without it the label is empty if the start
// can't be read, and otherwise tells the time left in a single unit.
std::string Story::StartTimeLabel() const {
    if (!row->StartTimeLabel.empty()) return G::Localization().GetValue(row->StartTimeLabel);
    std::optional<DateTime> start = TimeUtil::ReadDateTime(row->StartTime);
    if (!start) return "";
    TimeSpan left = *start - ODateTime::Now();
    if (left <= TimeSpan()) return "Already started !!!";

    // Whole divisions, with a month as 30 days and a year as 12 such months. 23 days give 0 years,
    // 0 months and 3 weeks, so "3 weeks left...", and the 2 days over are dropped.
    const std::pair<int, const char*> units[] = {
        {left.Days() / 30 / 12, "years"}, {left.Days() / 30, "months"},
        {left.Days() / 7, "weeks"},       {left.Days(), "days"},
        {left.Hours(), "hours"},          {left.Minutes(), "minutes"},
    };
    // The units run from large to small, so the first count above zero is the largest that fits.
    // Under a minute, the seconds are used.
    for (const auto& [count, unit] : units)
        if (count > 0) return ::ToString(count) + " " + unit + " left...";
    return ::ToString(left.Seconds()) + " seconds left...";
}

// ---- Its episodes, and its end

std::vector<Episode*> Story::Episodes() const {
    return ListUtil::FindAll(G::Episode().Episodes, &Episode::StoryID, ID());
}

int Story::CalcTotalCompleted() const {
    return G::Episode().CalcTotalCompleted(Episodes());
}

// Follows the order of the episodes, and within an episode that of its chapters.
std::vector<Chapter*> Story::Chapters() const {
    std::vector<Chapter*> chapters;
    for (const Episode* episode : Episodes())
        for (Chapter* chapter : episode->Chapters()) chapters.push_back(chapter);
    return chapters;
}

std::vector<std::string> Story::DialogueFiles() const {
    std::vector<std::string> files;
    for (const Chapter* chapter : Chapters())
        if (chapter->IsAvailable())
            for (const std::string& file : chapter->DialogueFiles()) files.push_back(file);
    return files;
}

// A repeated call finds the flag already set and pays nothing.
void Story::Complete() {
    if (std::exchange(save->Completed, true)) return;
    for (const auto& reward : {ExpReward, MoneyReward}) reward->FetchReward();
}

// ---- Its timeline

void Story::AddStoryBackground(std::shared_ptr<StoryBackground> background) {
    // A background of another story is dropped silently. The pointer is read without a check, so
    // it must not be null.
    if (background->StoryID() == ID()) StoryBackgrounds.push_back(std::move(background));
}

StoryBackground* Story::GetStoryBackground(int id) const {
    return ListUtil::FindByID(StoryBackgrounds, id);
}

// ---- What players think of it

bool Story::IsRated() const {
    // The rating may not have been fetched yet, so the pointer is checked first.
    return StoryRate && StoryRate->Rate > 0;
}

// The true only says that the request was handed on; the outcome comes through the callback.
bool Story::Rate(double rate, Callback<bool, Story*, double> callback) {
    CDebug::Log("Story.Rate(", rate, ")");
    SendRating("StoryRate", StoryUserRate{ID(), G::User().UserID(), rate}, *this, std::move(callback));
    return true;
}

std::string Story::ToString() const {
    return CDebug::Join("Story ### [", StartTimeLabel(), "] \nStoryDB : ", *row, "\nStorySave : ", *save,
                        "\nStoryBackgrounds : ", StoryBackgrounds.size());
}
