#pragma once

#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

class Character;
class CommanderData;
class PanelInventoryProfile;

// Somebody on the profile, to be pressed for all their portraits. Commanders of later chapters are grey and
// cannot be pressed.
class ChooseAvatarItem : public Component {
public:
    CLASS(ChooseAvatarItem, Component)
    FIELDS(charName, charTypeImage, charImage, avatarButton)

    void InitCommander(PanelInventoryProfile* profile, const CommanderData& commander, Character& character);
    void InitChar(PanelInventoryProfile* profile, Character& character);
    void UpdateCharNFT(std::shared_ptr<Sprite> picture, const std::string& name);  // from a wallet
    void UpdateCommanderStatus();  // the present picture, and whether they can be pressed

    Character* GetCharacter() const { return _character; }
    bool isCommander = false;

    Ref<Text> charName;
    Ref<Image> charTypeImage, charImage;
    Ref<Button> avatarButton;

protected:
    void Awake() override;

private:
    void Init(PanelInventoryProfile* profile, Character& character);
    void SetAvailable(bool isAvailable);
    void OnClickAvatarButton();

    Ref<PanelInventoryProfile> _panelInventoryProfile;
    Ref<Character> _character;
    Ref<const CommanderData> _commander;
};
