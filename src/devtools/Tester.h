#pragma once

#include "core/engine/Singletons.h"

class CharExpression;
class Character;
class IEngine;

// Tries out one thing or another while the game runs, and writes into the log what came of it. The
// developers' console has buttons for most of it. Amounts that are changed here stay changed in the player's
// save.
class Tester : public SingletonBehaviour<Tester> {
public:
    CLASS(Tester, Component)

    static void Initialize();  // notes who plays, and when the engines have started

    static Routine DoDelay(Seconds delay, Action callBack);  // in game time; for the caller to start

    // ---- The story (TesterStory.cpp)
    static void TestChapterRate(int ID, double rate);
    static void TestFetchChapterRate(int ID);
    static void TestStoryRate(int ID, double rate);
    static void TestFetchStoryRate(int ID);
    static void TestCompleteChapter(int chapterID);
    static void TestCompleteSubChapter();
    static void TestUnlockEpisode(int ID);
    static void TestStartStory(int ID);
    static void TestBonusSubChapter();
    static void TestQuestion();
    static void TestAPI() {}
    static void TestEpisode();
    static void TestHistoryString();
    static void TestChapter();  // these two log what happens from now on
    static void TestTutorial();

    // ---- What the player owns (TesterBelongings.cpp)
    static void TestBuyTimeTravel();  // of two items by turns
    static void TestActivateTimeTravel();
    static void TestBuyActiveItem();
    static void TestActiveItem();
    static void TestReward();
    static void TestInventoryConversion();
    static void testGameItem();
    static void testGameItemDiscount();  // from now on, and in every frame
    static void testInventory();
    static void testTrophy();
    static void TestPlatinumKey();
    static std::string getTimeTravelStatus();

    // ---- The cast (TesterCast.cpp)
    static void TestChapterCharacterVote(int characterID, int chapterID, int numOfVote);
    static void TestFetchChapterCharacterVote(int characterID, int chapterID);
    static void TestCharacterVote(int characterID, int voteID, int numOfVote);
    static void TestFetchCharacterVote(int characterID, int voteID);
    static void TestCharacterRate(int characterID, double val);
    static void TestFetchCharacterRate(int characterID);  // 0: of all
    static void testAssetBundle();
    void testBuyExpression();
    static void testVoteLevelUp();
    static void testWinner();

    // ---- Downloads, mail and music (TesterServices.cpp)
    static void TestDownloadJob();
    static void TestDownloadAsset();
    static void TestSendInbox();
    static void TestFetchInbox();
    static void TestReadInbox();
    static void TestResetInbox();
    static void TestMusicAlbumRate(int ID, double rate);
    static void TestFetchMusicAlbumRate(int ID);
    void TestSoundManager();

private:
    static void OnEngineInitialized(IEngine& engine);
    static void OnEngineStarted(IEngine& engine);
    void OnBuyExpression(CharExpression& expression);  // only the first one

    // Always reaches the log, whatever its level.
    template <class... Parts>
    static void LogResult(const Parts&... parts) {
        CDebug::LogNotice("[Tester].", parts...);
    }
    // Logs it when there is no such thing.
    template <class Thing>
    static bool Exists(const Thing* thing, const char* kind, int ID) {
        if (!thing) LogResult(kind, " '", ID, "' is NULL !!!");
        return thing;
    }
    template <class Thing>
    static std::string TextOf(const Thing* thing) {
        return thing ? thing->ToString() : "NULL";
    }
    static void LogBalance();

    float lastPos = 100;  // seconds, where the music test begins
    static int _itemID;   // of the time travel that is tried
};
