/*
 * Loads a leaderboard into `entries` and shows it with a small set of rows that are used again
 * while scrolling. LoadHighscore keeps the request, and Begin starts a routine for a level or a
 * chapter. The routine merges responses through Add and ends in Show, which sorts, scrolls to the
 * player and fills the rows; LateUpdate keeps them filled. `byUser` holds indexes into the
 * unsorted `entries`, so after a Show, ForgetEntries must come before the next Add.
 */
#include "hidden_object/result/HighscoreTable.h"

#include <algorithm>
#include <cmath>

#include "accounts/UserManager.h"
#include "core/engine/CDebug.h"
#include "platform/base/Time.h"
#include "platform/object/Template.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"

REGISTER_CLASS(HighscoreTable)

static constexpr float Gap = 8;  // between rows

static void doLog(const std::string& log) {
    CDebug::Log("[HighscoreTable]. ", log);
}

// ---- Loading

void HighscoreTable::LoadHighscore(int chapterId, int level, Seconds delay) {
    // Has to be worked out before the next line replaces the former request.
    bool isSameChapter = !level && request && request->chapterId == chapterId;
    request = Request{chapterId, level, delay};
    if (!isSameChapter) Clear();  // else the rows stay until newer ones are there
    // While the table is inactive the request just waits, and OnEnable begins it.
    if (IsActiveAndEnabled()) Begin();
}

void HighscoreTable::Init(int chapterId, int level, Seconds delay, bool loadHighscore) {
    if (loadHighscore) return LoadHighscore(chapterId, level, delay);
    request.reset();
    Clear();
}

void HighscoreTable::OnEnable() {
    if (request) Begin();
}

void HighscoreTable::OnDisable() {
    Clear();
}

void HighscoreTable::Clear() {
    loading.Stop();
    ForgetEntries();
    for (SceneObject* part : {ScoreItemGO.Get(), message.Get(), spinner.Get()}) part->SetActive(false);
}

void HighscoreTable::ForgetEntries() {
    entries.clear();
    byUser.clear();
    looks.clear();
    for (Row& row : rows) {
        // With -1 no position matches, so ShowRows fills the row anew even if it gets the same
        // position with another entry.
        row.position = -1;
        if (row.panel) row.panel->object->SetActive(false);
    }
}

void HighscoreTable::Begin() {
    loading.Stop();
    loadingSince = Time::RealNow();
    // The routines take the request by value, so a later LoadHighscore cannot change it under a
    // running one.
    loading = StartRoutine(request->level ? LoadLevelBoard(*request) : LoadChapterBoard(*request));
}

// A running database query. Responses after its end are dropped.
struct HighscoreTable::PendingQuery {
    explicit PendingQuery(const DatabaseQuery& query) {
        // The callbacks share the state instead of pointing to the query, so one that is called
        // late still writes to valid memory.
        Callback<std::vector<DatabaseEntry>> changed = [state = state](std::vector<DatabaseEntry> entries) {
            state->response = std::move(entries);
        };
        Callback<ServiceResult> failed = [state = state](ServiceResult result) {
            state->error = result.Error();
        };
        // If the call fails, `id` stays 0 and the destructor has nothing to stop. The error set
        // here ends the wait at once instead of at the deadline.
        if (!TryRun(query.path, [&] { id = Leaderboards::Database().Listen(query, changed, failed); }))
            state->error = "not asked";
    }
    // A copy would stop the same listener a second time.
    PendingQuery(const PendingQuery&) = delete;
    ~PendingQuery() {
        if (id) Leaderboards::Database().StopListening(id);
    }

    std::function<bool()> IsOver(double deadline) const {
        return [state = state, deadline] {
            return state->response || state->error || Time::RealNow() >= deadline;
        };
    }

    struct State {
        std::optional<std::vector<DatabaseEntry>> response;
        std::optional<std::string> error;
    };
    std::shared_ptr<State> state = std::make_shared<State>();
    DatabaseService::ListenerId id = 0;
};

Routine HighscoreTable::LoadLevelBoard(Request wanted) {
    co_await WaitReal(wanted.delay);
    std::string board = Leaderboards::PathOf(wanted.chapterId, wanted.level);
    int64_t best = G::Data().UserData->GetLevelMenuChallengeSave(wanted.chapterId, wanted.level)->Score;
    // With a best score of 700 and 5 for dataExposed, `below` asks for the last five up to 701 and
    // `above` for the first five from 699. Both ranges take in 700 itself, and Add sorts out what
    // comes twice.
    DatabaseQuery top{.path = board, .orderBy = "Highscore", .last = PanelPlayerScore::Positions};
    DatabaseQuery below{.path = board, .orderBy = "Highscore", .last = dataExposed, .endAt = Json(best + 1)};
    DatabaseQuery above{
        .path = board, .orderBy = "Highscore", .first = dataExposed, .startAt = Json(best - 1)};

    bool hasResponse = false, isCut = false;
    // The deadlines run from this moment, not from each query: 3 seconds for the first, then 4 and
    // 5. A quick response leaves its spare time to the next query, and all three together wait
    // about 5 seconds at most.
    double deadline = Time::RealNow() + 3;
    for (auto [query, name] : {std::pair{&top, "1st"}, {&below, "2nd"}, {&above, "3rd"}}) {
        PendingQuery pending(*query);
        std::function<bool()> isOver = pending.IsOver(deadline);
        co_await WaitUntil(isOver);
        deadline += 1;
        if (pending.state->error) doLog("Issue during " + std::string(name) + " highscore fetch A");
        if (!pending.state->response) continue;
        hasResponse = true;
        // A full response of 1000 entries means there may be more further down, so the player's
        // absence from it does not prove that there is no entry.
        isCut |= pending.state->response->size() >= PanelPlayerScore::Positions;
        Add(*pending.state->response, board, false);
    }
    // Both values are needed before Show, which sorts `entries` and so moves the index.
    int own = OwnPosition();
    // A missing entry counts as 0, so a player without points is not behind. Without a response
    // nothing is known about the server, and nothing is written below.
    bool isBehind = hasResponse && best > (own < 0 ? 0 : entries[size_t(own)].Highscore);
    // Far down, and when many have the same score, the neighbours may all be others.
    if (isCut && isBehind && own < 0) entries.push_back(Leaderboards::OwnEntry(int(best)));
    Show(hasResponse);
    doLog("FETCHING DONE? ANOTHER ROUND? False");  // a newer request has ended this one
    // The server may have been out of reach when the player reached that, or the game closed.
    if (isBehind) Leaderboards::Save(wanted.chapterId, wanted.level, int(best));
}

// It is listened to for a while, as the first response may be a stale one.
Routine HighscoreTable::LoadChapterBoard(Request wanted) {
    co_await EndOfFrame();
    std::string board = Leaderboards::PathOf(wanted.chapterId, 0);
    PendingQuery query({.path = board, .orderBy = "Highscore", .last = PanelPlayerScore::Positions});
    double deadline = Time::RealNow() + 3;
    // The deadline is not moved on, so all responses together have 3 seconds. After that, or after
    // an error, the condition stays true and the loop ends as soon as no response is left.
    std::function<bool()> isOver = query.IsOver(deadline);
    bool hasResponse = false;
    while (true) {
        co_await WaitUntil(isOver);
        if (!query.state->response) break;
        // Taking the response out empties the state, so that the next wait lasts until a newer one
        // comes.
        std::vector<DatabaseEntry> response = *std::exchange(query.state->response, std::nullopt);
        hasResponse = true;
        // Each response is the whole board, not a change to it. The old rows go only now that it
        // is here.
        ForgetEntries();
        Add(response, board, true);
        Show(true);
        KeepRank(wanted.chapterId);
    }
    if (query.state->error) CDebug::LogError(*query.state->error);
    // After a reload of the same chapter the former entries are still there and are shown again;
    // the message appears only if there are none.
    if (!hasResponse) Show(false);
}

void HighscoreTable::Add(const std::vector<DatabaseEntry>& response, const std::string& board,
                         bool isChapter) {
    for (const DatabaseEntry& child : response) {
        std::optional<LevelHighscore> entry = Leaderboards::Read(board, child);
        if (!entry) {
            doLog(isChapter ? "Issue when retrieving Chapter Highscore"
                            : "Issue when retrieving Level Highscore");
            continue;
        }
        // The queries overlap, so a user may come more than once, and the higher score wins. If
        // 500 is known, 480 is skipped, while 500 or 620 replaces it.
        if (auto known = byUser.find(entry->UserId); known != byUser.end()) {
            LevelHighscore& former = entries[known->second];
            if (entry->Highscore < former.Highscore) continue;
            former = *entry;
            doLog("Found older highscore - add new one");
            continue;
        }
        // On a level's board the same name with the same portrait is taken once, whatever the
        // score. On a chapter's board the score has to match as well, so 900 and 700 under one
        // name both stay.
        std::string look = entry->PlayerName + "\n" + entry->PlayerImage;
        if (isChapter) look += "\n" + std::to_string(entry->Highscore);
        // The insertion comes first, so the player's own look is noted too and a later double of
        // it is dropped. The player's own entry is kept in either case.
        if (!looks.insert(look).second && entry->UserId != G::User().UserID()) continue;
        byUser[entry->UserId] = entries.size();
        entries.push_back(*entry);
    }
}

void HighscoreTable::KeepRank(int chapterId) const {
    Chapter* chapter = G::Chapter().GetChapter(chapterId);
    if (!chapter) return;
    int own = OwnPosition();
    // The position is the rank only because Show has sorted the entries before. It counts from 0,
    // and -1 is saved for a player who is not among them.
    chapter->Save().Rank = own;
    if (own >= 0 && chapter->Score() < entries[own].Highscore) chapter->Save().Score = entries[own].Highscore;
}

// ---- Showing

void HighscoreTable::Show(bool hasResponse) {
    std::stable_sort(entries.begin(), entries.end(), [](const LevelHighscore& a, const LevelHighscore& b) {
        return a.Highscore > b.Highscore;
    });
    message->SetActive(entries.empty());
    messageText->SetText(hasResponse ? "Nobody yet. Be the first!" : "The board is out of reach just now.");
    ScoreItemGO->SetActive(true);
    // The last row needs no gap below it: three rows of 92 make 3 * 100 - 8 = 292.
    ScoreItemGO->SetHeight(float(entries.size()) * RowHeight() - Gap);
    ScrollTo(std::max(OwnPosition(), 0));
    ShowRows();
}

int HighscoreTable::OwnPosition() const {
    std::string userId = G::User().UserID();
    auto own = std::find_if(entries.begin(), entries.end(),
                            [&](const LevelHighscore& entry) { return entry.UserId == userId; });
    return own == entries.end() ? -1 : int(own - entries.begin());
}

// Into the middle, with the neighbours on both sides.
void HighscoreTable::ScrollTo(int position) {
    float window = scrollRect->object->Size().y, room = ScoreItemGO->Size().y - window;
    // With rows of 92 and a window of 392, position 10 gives 10.5 * 100 - 200 = 850. Its middle is
    // at 1046, and half a window less is 850 too.
    float above = (float(position) + 0.5f) * RowHeight() - (window + Gap) / 2;
    // The scroll position counts from 1 at the top. With 50 entries the room is 4992 - 392 = 4600,
    // so 850 becomes about 0.815. If everything fits, there is no room to divide by.
    scrollRect->SetVerticalPosition(room > 0 ? 1 - above / room : 1);
}

void HighscoreTable::LateUpdate() {
    // Show activates ScoreItemGO and Clear deactivates it, so it tells whether there is anything
    // to see. A load of less than half a second shows no spinner.
    spinner->SetActive(!ScoreItemGO->IsActiveSelf() && loading && Time::RealNow() > loadingSince + 0.5);
    if (ScoreItemGO->IsActiveSelf()) ShowRows();
}

void HighscoreTable::ShowRows() {
    // One row above the window, one cut off at each edge, and the whole ones between: a window of
    // 3.92 rows needs 3 + 3 = 6.
    size_t needed = size_t(scrollRect->object->Size().y / RowHeight()) + 3;
    needed = std::min(needed, entries.size());
    if (rows.size() < needed) {
        // Another number of rows changes which row an entry falls to, so all have to be filled
        // anew.
        for (Row& row : rows) row.position = -1;
        while (rows.size() < needed)
            rows.push_back({Instantiate(PanelPlayerScoreItem.Get(), ScoreItemGO.Get())});
    }
    // A portrait that moves to another row is still there when that one asks for it.
    std::vector<std::shared_ptr<Sprite>> portraits;
    for (const Row& row : rows) portraits.push_back(row.panel->playerImage->sprite);
    int first = std::max(int(ScoreItemGO->AnchoredPosition().y / RowHeight()) - 1, 0);
    // Without entries there may be no rows either; the range is then empty and the modulo below is
    // not reached.
    int end = std::min(first + int(rows.size()), int(entries.size()));
    for (int position = first; position < end; ++position) {
        // With 8 rows, positions 5 to 12 use rows 5, 6, 7, 0, 1, 2, 3 and 4. One step further,
        // position 13 takes row 5 from position 5, and the other seven stay untouched.
        Row& row = rows[size_t(position) % rows.size()];
        if (std::exchange(row.position, position) != position) ShowRow(*row.panel, position);
    }
}

void HighscoreTable::ShowRow(PanelPlayerScore& row, int position) const {
    const LevelHighscore& entry = entries[size_t(position)];
    row.object->SetActive(true);
    row.object->SetAnchoredPosition({row.object->AnchoredPosition().x, -float(position) * RowHeight()});
    row.SetPlayerScore(entry);
    row.SetRank(position);
    row.SetPlayerFrame(entry.UserId == G::User().UserID());
}

float HighscoreTable::RowHeight() const {
    return PanelPlayerScoreItem->object->Size().y + Gap;
}
