/*
 * Reads and writes the shared leaderboards in the database. Save builds the player's entry, writes
 * it to the level's board and, if it beats the chapter's score, to the chapter's board too. The
 * chapter's score in the save follows only when the server has confirmed that write. Read goes the
 * other way: it parses an entry that anybody may have written and puts the player's own name
 * right.
 */
#include "hidden_object/result/Leaderboards.h"

#include <set>

#include "accounts/UserManager.h"
#include "backend/GameDBEngine.h"
#include "characters/Character.h"
#include "core/config/IGameConfig.h"
#include "core/engine/CDebug.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "platform/reflect/Json.h"
#include "platform/services/Services.h"
#include "platform/text/Utf8.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"

DatabaseService& Leaderboards::Database() {
    return Services::Database(G::GameConfig().DBUrl());
}

std::string Leaderboards::PathOf(int chapterId, int level) {
    std::string chapter = "Leaderboards/" + std::to_string(chapterId);
    // PathOf(3, 12) gives "Leaderboards/3/12" and PathOf(3, 0) gives "Leaderboards/3_total", which
    // lies beside the levels, not among them.
    return level ? chapter + "/" + std::to_string(level) : chapter + "_total";
}

// Levels in a loop have no rows, only the player's saves.
void Leaderboards::AddPaths(std::vector<std::string>& paths) {
    for (const auto& chapter : G::Chapter().Chapters) {
        for (const auto& row : G::GameDB().DB->LevelMenuChallenges)
            if (row->ChapterId == chapter->ID()) paths.push_back(PathOf(row->ChapterId, row->Level));
        paths.push_back(PathOf(chapter->ID(), 0));
    }
    // Starts with the paths from the rows and those the caller has passed in, so a saved level
    // that is already listed is not added again.
    std::set<std::string> known(paths.begin(), paths.end());
    for (const auto& save : G::Data().UserData->LevelMenuChallengeSaves) {
        std::string path = PathOf(save->ChapterId, save->Level);
        if (known.insert(path).second) paths.push_back(path);
    }
}

// ---- The player's own entry

// The face that the character shows whom the player has chosen.
static std::string Portrait() {
    const CharExpression* avatar = G::Player().Avatar();
    const Character* character = avatar ? avatar->Character() : nullptr;
    const CharExpression* shown = character ? character->Expression() : nullptr;
    if (shown) return Utf8::ToLower(shown->AssetName());
    CDebug::Log("no expression found - make sure an avatar has been assigned - error: ",
                avatar ? "the character shows none" : "no avatar");
    return "";
}

static void Write(const std::string& board, const LevelHighscore& entry, Callback<ServiceResult> done) {
    Callback<ServiceResult> onWritten = [done](ServiceResult result) {
        CDebug::Log("SAVE HIGHSCORE RESULT FB: ", true, " : ", !result.Succeeded());
        done(result);
    };
    auto write = [&] {
        Leaderboards::Database().Write(board + "/" + entry.UserId, WriteJson(entry), onWritten);
    };
    // A write that could not be started ends in the same callback as one that the server refused,
    // so callers handle one kind of failure.
    if (!TryRun(board, write)) onWritten(ServiceResult::Failed("not written"));
}

static void SaveOnChapterBoard(int chapterId, const LevelHighscore& entry) {
    const Chapter* chapter = G::Chapter().GetChapter(chapterId);
    // Only a score above the chapter's own is worth writing; an equal one is already there.
    if (!chapter || chapter->Score() >= entry.Highscore) return;

    // The score is raised after the write has succeeded, not before. Otherwise a failed write
    // would leave the higher score in the save, and the test above would hold back the next
    // attempt.
    auto keep = [chapterId, entry](ServiceResult result) {
        Chapter* chapter = G::Chapter().GetChapter(chapterId);
        // By the time of the response another user may be logged in, whose save must not get this
        // score. The chapter is looked up again for the same reason: it may have changed in
        // between.
        if (!result.Succeeded() || !chapter || G::User().UserID() != entry.UserId) return;
        // Compared again, as responses may overlap: if 900 has been confirmed first, a later
        // response for 800 must not lower it.
        if (chapter->Score() < entry.Highscore) chapter->Save().Score = entry.Highscore;
    };
    Write(Leaderboards::PathOf(chapterId, 0), entry, keep);
}

LevelHighscore Leaderboards::OwnEntry(int score) {
    return {score, G::User().Save().DisplayName, Portrait(), G::User().UserID()};
}

void Leaderboards::Save(int chapterId, int level, int score, Callback<> done) {
    std::string userId = G::User().UserID();
    if (!DatabaseService::IsKey(userId)) return done();  // it would replace a whole leaderboard

    CDebug::Log("SAVE HIGHSCORE START... ", userId);
    LevelHighscore entry = OwnEntry(score);
    CDebug::Log("SAVE HIGHSCORE: ", score, ":", entry.PlayerName, ":", entry.PlayerImage);
    // `done` waits for the level's board alone and is called whether or not the write succeeded.
    Write(PathOf(chapterId, level), entry, [done](ServiceResult) { done(); });
    SaveOnChapterBoard(chapterId, entry);
}

// ---- Everybody's

std::optional<LevelHighscore> Leaderboards::Read(const std::string& board, const DatabaseEntry& entry) {
    LevelHighscore read;
    try {
        // A plain number or text in place of an entry is turned away before it is parsed.
        if (!entry.value.AsObject()) return {};
        ReadJson(entry.RawJson(), read);
    } catch (const JsonError&) {
        return {};
    }
    read.UserId = entry.key;  // whoever the entry says it is
    const std::string& name = G::User().Save().DisplayName;
    // An empty name in the save replaces nothing, so the name on the board stays.
    if (entry.key == G::User().UserID() && !name.empty() && read.PlayerName != name) {
        read.PlayerName = name;
        // The name alone: the response may be older than a score that is on its way.
        std::string path = board + "/" + entry.key + "/PlayerName";
        TryRun(path, [&] { Database().Write(path, Json(name).Write(), {}); });
    }
    // The cut comes after the comparison above. The other way round, an own name longer than the
    // cut would differ each time and be written again with each read.
    read.PlayerName = Utf8::Cut(read.PlayerName, 0, 60);  // nobody knows what others have written there
    return read;
}
