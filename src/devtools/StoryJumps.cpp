/*
 * Fills two dropdowns of the console, and starts the part of the story that is chosen in them. A
 * dropdown gives back only an index: for subchapters it leads into subChapters, which must keep
 * the order of the options, and for shards into the options themselves.
 */
#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "devtools/DebugConsole.h"
#include "menus/status/UIStatus.h"
#include "platform/text/Utf8.h"
#include "story/managers/ChapterManager.h"
#include "ui/localization/TableLocalizationManager.h"

// Two lists of the developers' console lead straight to any part of the story.

void DebugConsole::FillJumpLists() {
    subChapters.clear();
    std::vector<std::string> names;
    for (const auto& chapter : G::Chapter().Chapters) {
        std::string name = G::TableLocalization()->GetLocalizedString(chapter->Name());
        // Parts are numbered anew in each chapter, so the third of a chapter gets its name and
        // \"-3\".
        int number = 0;
        for (const SubChapter* part : chapter->SubChapters()) {
            subChapters.push_back(part->ID());
            names.push_back(CDebug::Join(name, "-", ++number));
        }
    }
    subChapterDropdown->SetOptions(std::move(names));
    const SubChapter* current = G::Chapter().CurrentSubChapter();
    // Selects the part being played. Without one it looks for ID 0, and the selection is left
    // alone if that isn't listed.
    auto place = std::ranges::find(subChapters, current ? current->ID() : 0);
    if (place != subChapters.end()) subChapterDropdown->SetValueSilently(int(place - subChapters.begin()));

    std::vector<std::string> shards;
    // Upper case marks the enabled shards, lower case the others. JumpToShard turns the name back
    // to lower case before it starts one.
    for (const auto& shard : G::GameDB().DB->Shards)
        shards.push_back(shard->IsEnabled ? Utf8::ToUpper(shard->FileName) : Utf8::ToLower(shard->FileName));
    shardDropdown->SetOptions(std::move(shards));
}

void DebugConsole::JumpToSubChapter() {
    if (subChapters.empty()) return;
    G::Chapter().GotoSubChapter(subChapters[size_t(subChapterDropdown->Value())]);
    Hide();
}

void DebugConsole::JumpToShard() {
    const std::vector<std::string>& shards = shardDropdown->Options();
    if (shards.empty() || !G::StatusBar()) return;
    G::StatusBar()->StartShard(Utf8::ToLower(shards[size_t(shardDropdown->Value())]));
    Hide();
}
