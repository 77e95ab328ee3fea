#pragma once

#include "characters/CharacterManager.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "support/PlayerGame.h"

// A game at home whose player has met the first `met` of the cast, in chapter 1.
struct GalleryGame : PlayerGame {
    explicit GalleryGame(int met, Options options = {}) : PlayerGame(options) {
        StartAtHome();
        for (const auto& character : G::Character().Characters)
            if (character->Save().UnlockedOnChapterId = 0; met-- > 0) character->Unlock(1010101);
    }

    void OpenGallery() {
        G::UI()->ChangeState(StateMenu::characterGallery);
        Run(3_s);
    }
    void OpenCard(int id) {
        G::Popup()->ShowCharacterCard(G::Character().GetCharacter(id));
        Run(2_s);
    }
};
