#pragma once

#include "characters/Trophy.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

class TrophyPage;

// A trophy in the list of a TrophyPage. It is larger and framed while it waits to be claimed.
class TrophyRow : public Component {
public:
    CLASS(TrophyRow, Component)
    FIELDS(highlightedFrame, layoutRT, loadingSG, iconMode, amount, requirementContainer, claimContainer,
           normalSize, highlightedSize, normalScale, highlightedScale)

    void Init(TrophyPage& itsPage, Trophy& itsTrophy);
    void UpdateData();   // what has changed of the trophy
    void ClaimTrophy();  // its cover fades

    Ref<Trophy> trophy;

protected:
    void Awake() override;

    Ref<Button> trophyButton;
    Ref<SceneObject> trophyItemRT, layoutRT;  // the first takes the size, the second the scale
    Ref<SceneObject> highlightedFrame;
    Ref<Image> trophyIcon, trophyCover;
    Ref<SceneObject> loadingSG;  // until the picture is there
    Ref<Text> trophyName, trophyDesc;
    Ref<Image> iconMode;  // the story's icon that it is about
    Ref<Text> amount;
    Ref<Image> amountProgressBar;                           // only achievements have one
    Ref<SceneObject> requirementContainer, claimContainer;  // until it is claimed, and from then on
    Vector2 normalSize{743, 205}, highlightedSize{817.3f, 225.5f};
    Vector3 normalScale{1, 1, 1}, highlightedScale{1.1f, 1.1f, 1};

private:
    void OnTrophyClicked();
    void SetHighlightTrophyItem();

    Ref<TrophyPage> page;
    Tween fade;  // of the cover
};
