#pragma once

#include <array>

#include "core/records/BoosterType.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionCollection.h"
#include "ui/popups/UIPopup.h"

class UnlimitedRewardTimer;

// The page of the chapter's popup from which a level is played: what it asks for, and which boosters to take
// along.
class UIPopupMiniGame : public UIPopup {
public:
    CLASS(UIPopupMiniGame, UIPopup)

    void InitPopupContent();
    void CheckTutorial();
    void OnClickPlayButton();
    void OnClickUnlockButton();
};
