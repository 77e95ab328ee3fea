/*
 * A tile for one portrait within the popup that chooses avatars. It doesn't store its state but
 * works it out from the portrait and its chapter, so UpdateButtonState has to be called after
 * either changes.
 */
#pragma once

#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

class Chapter;
class CharExpression;
// Only declared, because the popup's header includes this one.
class PanelInventoryChooseAvatar;

// A portrait to choose: the present avatar, owned, for sale, or not there before a later chapter.
class AvatarChooseExpressionItem : public Component {
public:
    CLASS(AvatarChooseExpressionItem, Component)
    FIELDS(charTypeImage, charImage, currentAvatarGO, setAsAvatarButton, unlockAtGO, unlockAtText,
           buyExpressionButton, buyingPriceText, vivuzivIconGO, cashIconGO)

    void Init(PanelInventoryChooseAvatar* parent, CharExpression& expression);
    // Needs Init before it, as it reads the portrait.
    void UpdateButtonState();

    Ref<Image> charTypeImage, charImage;
    Ref<SceneObject> currentAvatarGO;
    Ref<Button> setAsAvatarButton;
    Ref<SceneObject> unlockAtGO;
    Ref<Text> unlockAtText;
    Ref<Button> buyExpressionButton;
    Ref<Text> buyingPriceText;
    Ref<SceneObject> vivuzivIconGO, cashIconGO;

protected:
    void Awake() override;

private:
    void ApplyOverload();
    // Expects one of the four objects that stand for a state.
    void ShowOnly(const SceneObject* look);
    void ShowPrice();
    // The chapter may be null.
    void ShowUnlockAt(const Chapter* chapter);
    void OnClickSetAvatar();
    void OnClickBuyAvatar();

    Ref<PanelInventoryChooseAvatar> _panelInventoryChooseAvatar;
    Ref<CharExpression> _expression;
};
