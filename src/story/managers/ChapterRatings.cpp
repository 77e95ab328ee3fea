/*
 * Sends and fetches the ratings of chapters, and works out which type of icon the player chose
 * most. The second part runs in two steps: Tally turns a table of choices into counts per type,
 * and FindBest picks the winner. The public overloads differ in where the table comes from: the
 * chapter itself, the save of a given play, or the caller.
 */
#include "accounts/TrackingManager.h"
#include "accounts/UserManager.h"
#include "backend/records/RateRequests.h"
#include "characters/InventoryManager.h"
#include "platform/text/Utf8.h"
#include "story/managers/ChapterManager.h"

// ---- What players think of chapters

bool ChapterManager::Rate(::Chapter* chapter, double rate) {
    if (!chapter) return false;
    // Runs when the answer arrives. OnRate is raised for a failure too, with false as its last
    // value.
    auto onResponse = [this](bool success, ::Chapter* rated, double sent) {
        OnRate(rated, sent, success);
        G::Tracking()->DoTrack("ChapterRateComplete", {{"ChapterId", rated->ID()}, {"Value", sent}});
    };
    return chapter->Rate(rate, {this, onResponse});
}

void ChapterManager::FetchChapterRate(int chapterID, Callback<ChapterRate> callback) {
    CDebug::Log("[ChapterManager].FetchChapterRate(", chapterID, ")");
    FetchRatings(Chapters, chapterID, &ChapterRateFetchRequest::ChapterId, &::Chapter::ChapterRate,
                 G::User().UserID(), std::move(callback));
}

void ChapterManager::FetchChapterRate(::Chapter* chapter, Callback<ChapterRate> callback) {
    // A null chapter is dropped here rather than passed on as 0, which would ask for the ratings
    // of all.
    if (chapter) FetchChapterRate(chapter->ID(), std::move(callback));
}

// ---- Which icons the player chose most

// In the order in which the types were chosen first.
static ChapterManager::HistoryResult Tally(const Table<ChapterChoiceHistorySave>& choices) {
    ChapterManager::HistoryResult result;
    for (const auto& choice : choices) {
        const Inventory* icon = G::Inventory().GetInventory(choice->Type);
        if (!icon) continue;
        // Lower case makes types that differ in case alone share one count.
        std::string type = Utf8::ToLower(icon->Type());
        auto entry = std::ranges::find(result, type, &std::pair<std::string, int>::first);
        // insert may move the whole list, so the iterator is taken anew from its result before the
        // count is raised.
        if (entry == result.end()) entry = result.insert(entry, {type, 0});
        ++entry->second;
    }
    std::string table;
    for (const auto& [type, count] : result) table += CDebug::Join("[", type, "]{", count, "}\n");
    CDebug::Log("[ChapterManager].\nCalculateHistoryResult Dictionary :\n", table);
    return result;
}

// On a tie, the last one.
static std::string FindBest(const ChapterManager::HistoryResult& result) {
    // Without this, an empty result would give an empty name instead of "none".
    if (result.empty()) {
        CDebug::Log("[ChapterManager].GetBestChoiceType not found !!!");
        return "none";
    }
    std::pair<std::string, int> best;
    // best starts with a count of 0, so the first entry replaces it. With {a, 3}, {b, 1}, {c, 3}
    // the winner is c, since an equal count also replaces.
    for (const auto& entry : result)
        if (entry.second >= best.second) best = entry;
    CDebug::Log("[ChapterManager].BestType : ", best.first, ", val : ", best.second);
    return best.first;
}

ChapterManager::HistoryResult ChapterManager::CalculateHistoryResult(int chapterID) const {
    CDebug::Log("[ChapterManager].CalculateHistoryResult(", chapterID, ")");
    const ::Chapter* chapter = GetChapter(chapterID);
    return chapter ? Tally(chapter->ChoiceHistories) : HistoryResult();
}

ChapterManager::HistoryResult ChapterManager::CalculateHistoryResult(int chapterID, int playNumber) const {
    CDebug::Log("[ChapterManager].CalculateHistoryResult(", chapterID, ", ", playNumber, ")");
    if (!GetChapter(chapterID)) return {};
    // Reads the choices of the given play from the save, while the overload without a play number
    // uses the list that the chapter holds.
    return Tally(G::Data().UserData->GetChapterChoiceHistorySaveList(chapterID, playNumber));
}

std::string ChapterManager::GetBestChoiceType(int chapterID) const {
    return FindBest(CalculateHistoryResult(chapterID));
}

std::string ChapterManager::GetBestChoiceType(int chapterID, int playNumber) const {
    return FindBest(CalculateHistoryResult(chapterID, playNumber));
}

std::string ChapterManager::GetBestChoiceType(const Table<ChapterChoiceHistorySave>& choices) const {
    return FindBest(Tally(choices));
}
