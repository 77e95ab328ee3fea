#pragma once

#include "menus/popups/UIPopup.h"
#include "platform/ui/Text.h"
#include "ui/widgets/VirtualizedGrid.h"

class ButtonExpression;
class CharExpression;
class Character;
class PreviewExpression;

// All portraits of somebody: the player looks at them, buys them, and chooses an avatar.
class UICharacterCustomize : public UIPopup {
public:
    CLASS(UICharacterCustomize, UIPopup)
    FIELDS(prefabCharacterExpression, containerButtonExpression, imageAvatar, imageCircle, textName, preview)
    static void DescribeMethods(MethodList& list);

    using UIPopup::Show;
    void Show(Character* character);
    void PreviewExpression(std::shared_ptr<Sprite> sprite);
    void RefreshSelectedStatus();  // of the portraits in view

    Event<> OnSetAvatarFinish;  // the player has another avatar

    Ref<ButtonExpression> prefabCharacterExpression;
    Ref<VirtualizedGrid> containerButtonExpression;
    Ref<Image> imageAvatar, imageCircle;
    Ref<Text> textName;
    Ref<::PreviewExpression> preview;
};
