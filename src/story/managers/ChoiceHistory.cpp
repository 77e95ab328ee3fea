/*
 * Adds a chosen option to the history of its chapter, if that chapter exists and the option has a
 * known icon.
 */
#include "story/managers/ChoiceHistory.h"

#include "characters/InventoryManager.h"
#include "story/managers/ChapterManager.h"

void NoteChoice(const KeldDialogue& option) {
    Chapter* chapter = G::Chapter().GetChapter(option.ChapterID());
    if (chapter && G::Inventory().GetInventory(option.InventoryID()))
        chapter->AddChoiceHistory(option.InventoryID(), option.SubChapterID(), option.ID(),
                                  option.ChoiceNumber());
}
