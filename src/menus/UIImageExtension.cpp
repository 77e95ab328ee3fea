/*
 * Bumps a button's size when it is pressed, and exchanges the pictures of a button's states for
 * those of the present story. The bump returns to the scale that Awake stored. The exchange goes
 * by the name of each picture, with the story's number either after a dash or in place of "###",
 * and a state keeps its picture when no other is found.
 */
#include "menus/UIImageExtension.h"

#include "backend/AssetBundleManager.h"
#include "menus/UIManager.h"

REGISTER_CLASS(UIImageExtension)

void UIImageExtension::Awake() {
    _imageTarget = GetComponent<Image>();
    button = GetComponent<Button>();
    if (button) button->OnClick += {this, &UIImageExtension::buttonClicked};
    _originalLocalScale = object->LocalScale();
}

void UIImageExtension::OnEnable() {
    G::UI()->OnLoadAllAtlasFinished += {this, &UIImageExtension::UpdateUI};
}

void UIImageExtension::OnDisable() {
    if (UIManager* ui = G::UI()) ui->OnLoadAllAtlasFinished -= {this, &UIImageExtension::UpdateUI};
}

void UIImageExtension::buttonClicked() {
    // Presses during a bump are ignored, whereas a direct call of QuickBumpObject starts it over.
    if (!isAnimating) QuickBumpObject(0.35_s, 0.25f);
}

void UIImageExtension::QuickBumpObject(Seconds duration, float strength) {
    isAnimating = true;
    // Two sequences would pull at the same scale. A bump cut short leaves no lasting change,
    // because the new one ends at the stored scale and not at the one it found.
    _seqTweenFounded.Kill();
    _seqTweenFounded = Sequence(this);
    _seqTweenFounded.Append(PunchScale(object, _originalLocalScale * strength, duration / 2, 2))
        .Append(ScaleTo(object, _originalLocalScale, duration / 2))
        .OnComplete({this, &UIImageExtension::EndBump});
}

// ---- Pictures of a story

std::string UIImageExtension::GetFileNameWithoutStoryID(std::string filename) {
    const std::string clone = "(Clone)";
    // Copies of copies carry the mark several times, so all are removed. A name without a dash is
    // then kept whole, since substr accepts npos as a length.
    for (size_t at; (at = filename.find(clone)) != std::string::npos;) filename.erase(at, clone.size());
    return filename.substr(0, filename.find('-'));
}

void UIImageExtension::GetSpriteFromAtlasUIByStoryID(const std::string& filename, const OnSprite& callBack) {
    std::string name = filename + "-" + std::to_string(G::UI()->currentStoryID());
    std::shared_ptr<Sprite> sprite = G::AssetBundle()->GetSprite(name);
    callBack(sprite);
    if (!sprite) CDebug::LogError("GetSpriteFromAtlasUIByStoryID get sprite failed name ", name);
}

// The pointers lead into `sprites` and are valid only as long as it is. Empty states are left out,
// so callers may dereference what they get.
static std::vector<std::shared_ptr<Sprite>*> StatesOf(ButtonSprites& sprites) {
    std::vector<std::shared_ptr<Sprite>*> states;
    for (auto* sprite : {&sprites.highlighted, &sprites.pressed, &sprites.disabled, &sprites.selected})
        if (*sprite) states.push_back(sprite);
    return states;
}

Routine UIImageExtension::CheckSelectableSpriteFromAtlasUIByStoryID(Ref<Selectable> selectable) {
    if (!selectable) co_return;
    // The changes go into a copy that lives in the routine, and the button receives them together
    // at the end of the frame.
    ButtonSprites sprites = selectable->sprites;
    for (std::shared_ptr<Sprite>* state : StatesOf(sprites)) {
        auto replace = [state](std::shared_ptr<Sprite> sprite) {
            if (sprite) *state = sprite;
        };
        GetSpriteFromAtlasUIByStoryID(GetFileNameWithoutStoryID((*state)->name), replace);
    }
    co_await EndOfFrame();
    // The button may have been destroyed during the wait.
    if (selectable) selectable->sprites = sprites;
}

void UIImageExtension::CheckSelectableSpriteFromAtlasMain(Selectable* selectable) {
    for (std::shared_ptr<Sprite>* state : StatesOf(selectable->sprites)) {
        // Copied, because the old sprite may be released when the state is replaced, and its name
        // is still needed then.
        std::string name = (*state)->name;
        std::shared_ptr<Sprite> found = G::AssetBundle()->GetSprite(G::UI()->GetFilenameByStory(name));
        if (!found) continue;
        // Under the former name, so that it can be replaced again in another story. The found one itself is
        // shared with others.
        *state = found->Copy();
        (*state)->name = name;
    }
}
