#pragma once

#include "platform/data/LocalizedString.h"

class Chapter;

// Where a player goes on who just wants to go on: a chapter, and there its story or its levels. Whoever
// offers that asks here, so that the button's name, the page that opens and the chapter agree.
struct WayOn {
    Chapter* chapter = nullptr;  // none as long as there is no story
    bool isStory = true;
    bool isNewChapter = false;        // after the present one
    const Chapter* closed = nullptr;  // when this is the way to its key or its price
    bool isKeyInIcons = false;        // which the player has collected for it

    // Where the player stopped reading; else the next chapter that can be opened; else levels, which bring
    // the keys; else the next chapter's price, or what can be read again. From the page of any other closed
    // chapter: what opens it.
    static WayOn Find();
    static WayOn In(Chapter* chapter);  // without leaving this one
    // Makes the chapter the present one that home opens with: the one that was read last, whatever levels
    // were played or closed chapters looked at meanwhile. While levels come next, theirs may stay.
    static void TurnBack();
    static void TurnToLevels();     // to the chapter whose levels the player has come to
    static bool IsAllRead();        // until more is written
    bool LeadsToNextStory() const;  // another chapter than the present one, which can be read now

    const char* Name() const;        // for the button that leads there
    LocalizedString Remark() const;  // what it takes or brings; often nothing
    void Follow() const;             // makes the chapter the current one and opens the page
    // Whose levels home's ladder leads to, and whose chests hang there: those to which this way leads; else
    // those of an earlier chapter, until they are won or the present one's are open. None for a new player.
    Chapter* FindLevelsBeside() const;
};
