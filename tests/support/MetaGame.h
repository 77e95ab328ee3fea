#pragma once

#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/meta/AbilityManager.h"
#include "story/managers/ChapterManager.h"
#include "support/TestGame.h"

// A game with the engines around the hidden-object levels and small tables of its own, see the .cpp. Chapter
// 1 is being played; its commander and drone are number 1.
class MetaGame : public TestGame {
public:
    MetaGame();

    void GoTo(int chapter) { G::Chapter().SetCurrentChapter(G::Chapter().GetChapter(chapter)); }
    void Pass(double seconds);  // without frames
    // As after another start: all models are new.
    void TakeSaved(const std::string& save);
    static std::string Saved();

    // Buys one level after the other, and collects each.
    void Upgrade(Ability& ability, int levels = 1);
    Ability& Get(const std::string& id) const;
    static UserData& User() { return *G::Data().UserData; }

private:
    void Begin();
};
