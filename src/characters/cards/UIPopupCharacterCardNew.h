#pragma once

#include "characters/cards/CharacterCard.h"

// The card on two pages: who somebody is, and what they can do in the levels. Nothing in the game opens it:
// players see UIPopupCharacterCard.
class UIPopupCharacterCardNew : public CharacterCard {
public:
    CLASS(UIPopupCharacterCardNew, CharacterCard)
    FIELDS(backgroundImage, buttonCharacterBio, buttonCharacterExpression, activeCharacterBioGO,
           activeCharacterAbilityGO, badgeCommanderGO, badgeNonCommanderGO, textAbilities)
    static void DescribeMethods(MethodList& list);

    void SetBadge(bool isCommander);
    void ButtonPressedCharacterBio() { ShowPage(activeCharacterBioGO); }
    void ButtonPressedCharacterExpression() { ShowPage(activeCharacterAbilityGO); }

    Ref<Image> backgroundImage;  // in the colour of the team
    Ref<Button> buttonCharacterBio, buttonCharacterExpression;
    Ref<SceneObject> activeCharacterBioGO, activeCharacterAbilityGO;
    Ref<SceneObject> badgeCommanderGO, badgeNonCommanderGO;
    Ref<Text> textAbilities;

protected:
    void Awake() override;
    void Fill(Character& character) override;

private:
    void ShowPage(SceneObject* page);
};
