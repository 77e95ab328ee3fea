#pragma once

#include "core/engine/IEngine.h"
#include "support/LocalBackend.h"
#include "support/TestGame.h"

class Ability;
class Chapter;

// A game with the engines that keep what the player owns, and nothing else; or all of it. What it finds on
// the device can be set before. The server's own code responds to what the test does not script.
class PlayerGame : public TestGame {
public:
    PlayerGame() : PlayerGame(Options()) {}
    explicit PlayerGame(Options options);

    void AddEngines(std::initializer_list<IEngine*> engines);  // besides, before Start

    void Start(const std::string& userId = "ann");  // signed in, unless the id is empty
    void Begin();                                   // the same without waiting until they are ready
    void AcceptAgreement();                         // before StartAll, as who has played before
    void StartAll();                                // from the first scene until all engines have started
    void StartAtHome();                             // the same, then home: no tutorials, no gifts

    void ShowFloatingMenu();        // after StartAll, without gifts and the agreement of new players
    bool Opens(const char* popup);  // it may have to wait for others
    void ClosePopups();             // with the back key
    void LoadLevel(int level);      // of the first chapter, with objects to find
    void WaitForLevel();            // until it can be started

    void ReadOn(size_t option = 1);  // taps the dialogue, or this option of a choice, or its last one
    void FindOne();                  // taps what a level asks for, and sends drones and warehouse off

    static Chapter& BonusChapter();           // the last one
    static std::vector<Ability*> Upgrades();  // of this chapter's shelf and belt, and of the birds

    // The bodies of the saves that the cloud received.
    std::vector<const FakeWeb::Request*> Uploads() const { return backend.Requests("CloudSave", "save"); }

    // New players find something in their purse. So they do after StartAll, but after Start only when this is
    // set before it.
    bool isFirstSession = false;
    void BeginWithEmptyPurse();  // before StartAll

    // From the start on, with chapter 1 as the next. Otherwise the game begins in the prologue.
    bool knowsPrologue = true;

    // After StartAll. Otherwise the home page opens the first chapter to explain them.
    bool knowsKeys = true;

    LocalBackend server{*this};

private:
    void CompletePrologue();
};

// Lets an engine take in what a test has changed in the database or the save.
inline void Rebuild(IEngine& engine) {
    engine.ResetEngine();
    engine.StartInitializeEngine();
}
