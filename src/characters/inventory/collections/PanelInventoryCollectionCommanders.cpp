/*
 * Supplies the page of cards with commanders, whose names come from the characters of the same ID.
 */
#include "characters/inventory/collections/PanelInventoryCollectionCommanders.h"

#include "characters/CharacterManager.h"
#include "hidden_object/meta/CommanderManager.h"
#include "story/managers/ChapterManager.h"

REGISTER_CLASS(PanelInventoryCollectionCommanders)

std::vector<PanelInventoryCollectionCards::Entry> PanelInventoryCollectionCommanders::All() const {
    std::vector<Entry> all;
    // A commander without such a character gets no card.
    for (const auto& commander : G::CommanderManager().GetAllCommander())
        if (const Character* character = G::Character().GetCharacter(commander->ID()))
            all.push_back({commander.get(), character->Name()});
    return all;
}

int& PanelInventoryCollectionCommanders::AssignedID(const Chapter& chapter) const {
    // A reference into the save, so what the base class assigns lands there directly.
    return chapter.Save().CurrentCommanderId;
}
