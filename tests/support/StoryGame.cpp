/*
 * Gives a game one story and the five engines that play it. The rows live in a new GameDB that
 * `db` and the GameDB engine share, so a test's additions are seen at once; Begin follows when
 * they are in.
 */
#include "support/StoryGame.h"

#include "characters/InventoryManager.h"
#include "story/features/QuestionManager.h"
#include "support/MarkInitialized.h"
#include "ui/localization/LocalizationManager.h"

static std::vector<IEngine*> StoryEngines() {
    return {&G::Story(), &G::Episode(), &G::Chapter(), &G::Question(), &G::Inventory()};
}

StoryGame::StoryGame() : db(*(G::GameDB().DB = std::make_shared<GameDB>())) {
    G::Localization().Languages.emplace_back().Data.emplace();  // texts are their own keys
    G::Localization().CurrentLanguage = &G::Localization().Languages.back();
    Add(db.Stories, {.Id = 1, .Name = "Dawn"});
    for (IEngine* engine : StoryEngines()) engine->PreInit();
}

void StoryGame::AddEpisode(int id, std::vector<int> chapters, int parts) {
    // An ID starts with that of its parent: episode 10101 belongs to story 10101 / 10000 = 1.
    Add(db.Episodes, {.Id = id, .Name = "episode", .StoryId = id / 10000, .IsAvailable = true});
    for (int chapter : chapters) {
        // Chapter 1010101 drops five digits and is numbered "01"; its first part below is
        // 101010101.
        Add(db.Chapters, {.Id = chapter,
                          .Name = std::to_string(chapter),
                          .EpisodeId = id,
                          .IsVisible = true,
                          .ChapterNumber = std::to_string(chapter).substr(5)});
        for (int part = 1; part <= parts; ++part)
            Add(db.SubChapters, {.Id = chapter * 100 + part, .ChapterId = chapter});
    }
}

void StoryGame::Begin() {
    // Engines that are not initialized have nothing to reset, so Begin also serves the first
    // start.
    for (IEngine* engine : StoryEngines())
        if (engine->Initialized()) engine->ResetEngine();
    MarkInitialized(G::Player());
}
