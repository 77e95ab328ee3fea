/*
 * Shows one commander or drone on a card and passes presses of its button to the panel that owns
 * it. Init must come first, since it stores the panel and the character that the other methods
 * read; UpdateUI then brings level, picture, availability and selection up to date. The card
 * doesn't select itself: the panel does, through SetSelected.
 */
#include "characters/inventory/collections/CollectionCommanderDroneItem.h"

#include "characters/inventory/collections/PanelInventoryCollectionCards.h"
#include "menus/UIManager.h"
#include "story/managers/ChapterManager.h"
#include "story/managers/EpisodeManager.h"
#include "story/screens/FetchPicture.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(CollectionCommanderDroneItem)

void CollectionCommanderDroneItem::Awake() {
    // The panel is read at the press and not here, so Awake may run before Init.
    assignButton->OnClick += {this, [this] { panel->Assign(*this); }};
}

void CollectionCommanderDroneItem::Init(PanelInventoryCollectionCards& owner, AbstractCharacter& shown,
                                        const std::string& name) {
    panel = &owner;
    who = &shown;
    nameText->SetText(name);
}

void CollectionCommanderDroneItem::UpdateUI() {
    G::TableLocalization()->SetStringFormat(levelText, {"String-UI-Main", "Lv. {0}", {who->level()}});
    FetchPicture(commanderDroneImage, who->ImageName(), panelLoadingGO);
    ShowAvailable();
    ShowAssigned();
}

void CollectionCommanderDroneItem::ShowAvailable() {
    const Chapter* chapter = G::Chapter().GetChapter(who->UnlockAtChapterID());
    // A chapter that isn't found counts as no condition at all. Past the early return below,
    // chapter is therefore never null.
    isAvailable = !chapter || chapter->Completed();
    panelAvailableGO->SetActive(isAvailable);
    panelLevelGO->SetActive(isAvailable);
    panelUnavailableGO->SetActive(!isAvailable);
    assignButton->interactable = isAvailable;
    commanderDroneImage->material = isAvailable ? nullptr : G::UI()->materialGrayScale;
    if (isAvailable) return;

    const Episode* episode = G::Episode().GetEpisode(chapter->EpisodeID());
    // An episode that isn't found is shown as number 0.
    int episodeNumber = episode ? G::UI()->GetEpisodeNumber(*episode) : 0;
    G::TableLocalization()->SetStringFormat(unavailableDescText,
                                            {"String-Level",
                                             "Available after completing Episode {0} Chapter {1}",
                                             {episodeNumber, G::UI()->GetChapterNumber(*chapter)}});
}

void CollectionCommanderDroneItem::SetSelected(bool selected) {
    isSelected = selected;
    ShowAssigned();
}

void CollectionCommanderDroneItem::ShowAssigned() {
    selectedGO->SetActive(isSelected);
    assignText->SetText(isSelected ? panel->AssignedText() : panel->AssignText());
    assignText->color = isSelected ? selectedTextColor : normalTextColor;
    // The scale is set outright and not multiplied, so repeated calls don't add up: with
    // selectedScale 1.2 a card goes to 1.2, stays there, and returns to 1.
    float scale = isSelected ? selectedScale : 1;
    object->SetLocalScale({scale, scale, 1});
}
