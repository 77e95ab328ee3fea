#pragma once

#include <string>

class Chapter;
class Episode;

// The story, episode and chapter that the screens are about, and how they are numbered. Part of the
// UIManager: `G::UI()->currentChapterID`.
class PlayedStory {
public:
    int currentStoryID() const;
    int currentEpisodeID = 0;
    int currentChapterID = 0;
    int loadStoryID = 0;      // chosen in the story menu
    bool isStoryMode = true;  // the chapter page offers the story, not the levels

    void TakeCurrentChapter();  // it becomes the one that the screens are about

    int GetChapterNumber(const Chapter& chapter) const;  // as players count: the prologue is 0
    int GetEpisodeNumber(const Episode& episode) const;

    std::string GetFilenameByStory(std::string filename) const;  // "###" becomes the story's number
    std::string CurrentPlayingStoryData() const;                 // names a shared screen
    std::string currentEpisodeFilename() const;
    std::string currentChapterFilename() const;
};
