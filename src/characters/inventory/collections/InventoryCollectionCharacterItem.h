#pragma once

#include "platform/ui/Image.h"
#include "platform/ui/Text.h"

class Character;

// Somebody of the story, with the banner of their team.
class InventoryCollectionCharacterItem : public Component {
public:
    CLASS(InventoryCollectionCharacterItem, Component)
    FIELDS(bgCircleImage, characterImage, panelTeamBannerGO, teamIconImage, characterNameText)

    void Init(const Character& character);

    Ref<Image> bgCircleImage, characterImage, teamIconImage;
    Ref<SceneObject> panelTeamBannerGO;
    Ref<Text> characterNameText;
};
