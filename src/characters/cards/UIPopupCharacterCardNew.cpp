/*
 * Fills a card with two pages, a biography and a list of abilities, of which ShowPage keeps one
 * active. Fill looks the character up among the commanders, and that one result decides both the
 * badge and the abilities. It does not touch the pages, so another character appears on the page
 * that was open last.
 */
#include "characters/cards/UIPopupCharacterCardNew.h"

#include "characters/Character.h"
#include "hidden_object/meta/CommanderManager.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(UIPopupCharacterCardNew)

void UIPopupCharacterCardNew::DescribeMethods(MethodList& list) {
    list.Add("Show", With<Character*>(&UIPopupCharacterCardNew::Show));
}

void UIPopupCharacterCardNew::Awake() {
    Super::Awake();
    buttonCharacterBio->OnClick += {this, &UIPopupCharacterCardNew::ButtonPressedCharacterBio};
    buttonCharacterExpression->OnClick += {this, &UIPopupCharacterCardNew::ButtonPressedCharacterExpression};
    // Both pages get a defined state here, before a button is pressed.
    ButtonPressedCharacterBio();
}

// In the player's language, one to a line.
static std::string ListAbilities(const CommanderData& commander) {
    std::string lines;
    for (const auto& [type, ability] : commander.abilities) {
        // The line break goes in front of each entry but the first, so the text neither starts nor
        // ends with an empty line.
        lines += (lines.empty() ? "" : "\n") + G::TableLocalization()->GetLocalizedString(ability->name());
    }
    return lines;
}

void UIPopupCharacterCardNew::Fill(Character& character) {
    // Null means that the character is no commander; SetBadge takes the pointer as a bool.
    const CommanderData* commander = G::CommanderManager().GetCommander(character.ID());
    SetBadge(commander);
    backgroundImage->color = character.GetCharacterColor();
    std::string abilities = commander ? ListAbilities(*commander) : "";
    // The same text serves a character who is no commander and a commander without abilities,
    // since both leave the list empty.
    textAbilities->SetText(abilities.empty() ? "UIPopupCharacterCardNew_NoAbilities" : abilities);
}

void UIPopupCharacterCardNew::SetBadge(bool isCommander) {
    badgeCommanderGO->SetActive(isCommander);
    badgeNonCommanderGO->SetActive(!isCommander);
}

void UIPopupCharacterCardNew::ShowPage(SceneObject* page) {
    activeCharacterBioGO->SetActive(page == activeCharacterBioGO);
    activeCharacterAbilityGO->SetActive(page == activeCharacterAbilityGO);
}
