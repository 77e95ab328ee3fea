#pragma once

#include "platform/tween/Tween.h"
#include "platform/ui/Button.h"

// Makes a button jump a little when it is pressed. Its static calls find the pictures that a story has of its
// own: "arrow-3" is story 3's "arrow".
class UIImageExtension : public Component {
public:
    CLASS(UIImageExtension, Component)
    FIELDS(type)

    MEMBER_ENUM(EnumImageType, normal, atlasUI, assetBundleFrameBig, altasMain, AssetBundleCharacterCircle,
                AssetBundleCharacterIcon)

    virtual void QuickBumpObject() { QuickBumpObject(0.5_s, 0.5f); }
    virtual void QuickBumpObject(Seconds duration, float strength);  // of its size, 1 doubles it

    using OnSprite = Callback<std::shared_ptr<Sprite>>;
    static std::string GetFileNameWithoutStoryID(std::string filename);  // "arrow" for "arrow-1(Clone)"
    // `callBack` is also called with null.
    static void GetSpriteFromAtlasUIByStoryID(const std::string& filename, const OnSprite& callBack);
    // Both give a button the pictures of the present story for its states.
    static Routine CheckSelectableSpriteFromAtlasUIByStoryID(Ref<Selectable> selectable);
    static void CheckSelectableSpriteFromAtlasMain(Selectable* selectable);

    EnumImageType type = EnumImageType::normal;
    bool isAnimating = false;

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;
    virtual void UpdateUI() {}  // all pictures were loaded anew
    void buttonClicked();

    Ref<Image> _imageTarget;
    Ref<Button> button;
    Vector3 _originalLocalScale{1, 1, 1};
    Sequence _seqTweenFounded{nullptr};

private:
    void EndBump() { isAnimating = false; }
};
