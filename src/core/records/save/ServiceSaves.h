#pragma once

#include <string>

#include "platform/reflect/TypeInfo.h"

// Music, news, tutorials and popups: what was heard, read and shown.

struct MusicAlbumSave {
    int Id = 0;
    int LastMusicId = -1;
    bool Bought = false;

    FIELDS(Id, LastMusicId, Bought)
};

struct MusicSave {
    int Id = 0;
    bool Unlocked = false;

    FIELDS(Id, Unlocked)
};

struct NewsSave {
    int Id = 0;
    bool IsRead = false;
    bool Closed = false;

    FIELDS(Id, IsRead, Closed)
};

struct TutorialSave {
    int Id = 0;  // old saves know a tutorial by this alone
    std::string Name;
    bool Started = false;
    bool Completed = false;
    bool ShowThisAgain = false;
    bool IsDisplayed = false;

    FIELDS(Id, Name, Started, Completed, ShowThisAgain, IsDisplayed)
};

struct PopupPrioritySave {
    std::string ID;  // the popup's class
    int HasOccurred = 0;

    FIELDS(ID, HasOccurred)

    void Reset() { HasOccurred = 0; }
};
