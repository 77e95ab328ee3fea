/*
 * Turns the present story, episode and chapter into the numbers that players see and into names
 * for files and screens. The story is asked of its manager each time, while the episode and
 * chapter IDs are copies that TakeCurrentChapter refreshes. Names built from the copies can
 * therefore differ from names built from the managers until it is called.
 */
#include "menus/PlayedStory.h"

#include "platform/text/Format.h"
#include "platform/text/ReplaceAll.h"
#include "story/managers/ChapterManager.h"
#include "story/managers/EpisodeManager.h"
#include "story/managers/StoryManager.h"

int PlayedStory::currentStoryID() const {
    Story* story = G::Story().CurrentStory();
    return story ? story->ID() : 0;
}

void PlayedStory::TakeCurrentChapter() {
    // When there is no current episode or chapter, the former ID stays.
    if (Episode* episode = G::Episode().CurrentEpisode()) currentEpisodeID = episode->ID();
    if (Chapter* chapter = G::Chapter().CurrentChapter()) currentChapterID = chapter->ID();
}

// Every episode counts as four chapters, and the first one has the prologue besides.
int PlayedStory::GetChapterNumber(const Chapter& chapter) const {
    // The last two digits of the ID are the episode's number, so 102 counts as 2. The position is
    // the count of chapters of the same episode that come earlier in the list.
    int position = 0, episode = chapter.EpisodeID() % 100;
    for (const auto& other : G::Chapter().Chapters) {
        if (other.get() == &chapter) break;
        if (other->EpisodeID() == chapter.EpisodeID()) ++position;
    }
    // In episode 1 the positions 0, 1, 2 are the numbers themselves. The first chapter of episode
    // 2 gets 0 + 8 - 3 = 5, right after the prologue and chapters 1 to 4.
    return episode == 1 ? position : position + 4 * episode - 3;
}

int PlayedStory::GetEpisodeNumber(const Episode& episode) const {
    int number = 1;
    for (const auto& other : G::Episode().Episodes) {
        if (other.get() == &episode) break;
        if (other->StoryID() == episode.StoryID()) ++number;
    }
    return number;
}

std::string PlayedStory::GetFilenameByStory(std::string filename) const {
    return ReplaceAll(std::move(filename), "###", Format("{0:000}", currentStoryID()));
}

std::string PlayedStory::CurrentPlayingStoryData() const {
    const SubChapter* subChapter = G::Chapter().CurrentSubChapter();
    return Format("Screen_St{0}_Ep{1}_Ch{2}_Sc{3}", currentStoryID(), currentEpisodeID, currentChapterID,
                  subChapter ? subChapter->ID() : 0);
}

std::string PlayedStory::currentEpisodeFilename() const {
    Episode* episode = G::Episode().GetEpisode(currentEpisodeID);
    return Format("s{0:00}e{1:00}", currentStoryID(), episode ? GetEpisodeNumber(*episode) : 0);
}

std::string PlayedStory::currentChapterFilename() const {
    Episode* episode = G::Episode().CurrentEpisode();
    Chapter* chapter = G::Chapter().CurrentChapter();
    // This uses the chapter's ID, not the number from GetChapterNumber.
    return Format("s{0:00}e{1:00}c{2:00}", currentStoryID(), episode ? GetEpisodeNumber(*episode) : 0,
                  chapter ? chapter->ID() : 0);
}
