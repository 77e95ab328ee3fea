#pragma once

#include "characters/cards/ButtonCharacterGallery.h"
#include "platform/ui/InputField.h"
#include "ui/widgets/VirtualizedGrid.h"

// The cards of everybody whom the player has met in the current story, to leaf through and to search by name.
// The way out is the scene's `buttonHome`.
class UIMenuCharacterGallery : public Component {
public:
    CLASS(UIMenuCharacterGallery, Component)
    FIELDS(prefabButtonCharacterGallery, containerCharacterGallery, imageBackground, textTitle,
           textNotification, inputTextFind, shareBtn)

    void FindCharacter(const std::string& partOfName);  // empty: everybody

    Ref<ButtonCharacterGallery> prefabButtonCharacterGallery;
    Ref<VirtualizedGrid> containerCharacterGallery;
    Ref<Image> imageBackground;
    Ref<Text> textTitle;
    Ref<Text> textNotification;  // when there is no card to show
    Ref<InputField> inputTextFind;
    Ref<Button> shareBtn;

protected:
    void Awake() override;
    void Start() override;

private:
    void ChangedValueSearchBar(std::string text);
    void ClickShareBtn();
};
