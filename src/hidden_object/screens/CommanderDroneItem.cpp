/*
 * Fills one card with a commander or a drone and writes the choice into the save of the current
 * chapter. Each Init call sets one of the two pointers and clears the other, and a press tells by
 * them which id to store. Both leave it to ShowAvailable to decide whether the card can be
 * pressed. OnSelected fires after the save has changed, so listeners find the new choice there.
 */
#include "hidden_object/screens/CommanderDroneItem.h"

#include "audio/BasicMusicPlayer.h"
#include "characters/CharacterManager.h"
#include "hidden_object/meta/CommanderManager.h"
#include "menus/UIManager.h"
#include "story/managers/ChapterManager.h"
#include "story/managers/EpisodeManager.h"
#include "story/screens/FetchPicture.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(CommanderDroneItem)

void CommanderDroneItem::Awake() {
    commanderDroneButton->OnClick += {this, &CommanderDroneItem::OnClickCommanderDroneButton};
}

void CommanderDroneItem::InitCommander(CommanderData* commander) {
    _commander = commander;
    _drone = nullptr;
    if (const Character* character = G::Character().GetCharacter(commander->ID())) {
        commanderDroneNameText->SetText(character->Name());
        if (auto ground = character->GetCharacterHexagon()) backgroundPanelImage->sprite = ground;
    }
    FetchPicture(commanderDroneImage, commander->ImageName(), loadingSG);
    ShowAvailable(G::Chapter().GetChapter(commander->UnlockAtChapterID()));
}

void CommanderDroneItem::InitDrone(DroneData* drone) {
    _commander = nullptr;
    _drone = drone;
    commanderDroneNameText->SetText(drone->Name());
    FetchPicture(commanderDroneImage, drone->ButtonImageName(), loadingSG);
    ShowAvailable(G::Chapter().GetChapter(drone->UnlockAtChapterID()));
}

void CommanderDroneItem::ShowAvailable(const Chapter* unlocksAt) {
    // Without an unlocking chapter the card is available from the start; otherwise that chapter
    // has to be completed, not just begun.
    bool isAvailable = !unlocksAt || unlocksAt->Completed();
    panelAvailableGO->SetActive(isAvailable);
    panelUnavailableGO->SetActive(!isAvailable);
    commanderDroneButton->interactable = isAvailable;
    commanderDroneImage->material = backgroundPanelImage->material =
        isAvailable ? nullptr : G::UI()->materialGrayScale;
    if (isAvailable) return;
    // unlocksAt cannot be null here, as null counted as available above. An episode that is not
    // found is shown as number 0.
    const Episode* episode = G::Episode().GetEpisode(unlocksAt->EpisodeID());
    G::TableLocalization()->SetStringFormat(
        unavailableDescText,
        {"String-Level",
         "Available after completing Episode {0} Chapter {1}",
         {episode ? G::UI()->GetEpisodeNumber(*episode) : 0, G::UI()->GetChapterNumber(*unlocksAt)}});
}

void CommanderDroneItem::OnClickCommanderDroneButton() {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    // Without a current chapter there is no save to write to, so OnSelected does not fire either.
    if (!chapter) return;
    if (_commander) {
        // Stored before the music is chosen by the selected commander. A drone leaves the music as
        // it is.
        chapter->Save().CurrentCommanderId = _commander->ID();
        G::BasicMusicPlayer().PlayMusicBasedOnCommander(G::CommanderManager().GetSelectedCommander());
    } else if (_drone) {
        chapter->Save().CurrentDroneId = _drone->ID();
    }
    OnSelected();
}
