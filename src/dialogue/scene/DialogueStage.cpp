/*
 * Changes what is seen behind and around the lines: backgrounds, the cover that hides them, panels
 * and overlays. Work started by the story's actions takes NextFromHere as its callback, so the
 * dialogue goes on when the change is over. Each background change or closing of the cover takes a
 * new number from backgroundChange, and whatever wakes up with an older number leaves the
 * background to the newer one. Meanwhile isAnimating keeps taps from leading on.
 */
#include <algorithm>

#include "backend/AssetBundleManager.h"
#include "core/engine/CDebug.h"
#include "core/util/Util.h"
#include "dialogue/runtime/Keld_Helper.h"
#include "dialogue/scene/UIDialogue.h"
#include "platform/text/ParseNumber.h"
#include "platform/ui/UiTween.h"
#include "ui/framework/UIAnimation.h"

Action UIDialogue::NextFromHere() {
    return KD::FromHere([] { KD::Next(); });
}

// An action's variables can say how long it takes.
static Seconds TimeFromAction(const std::string& variable, Seconds otherwise) {
    // Outside an action, or when the text is no number, the caller's time holds, and negative
    // times become 0. With 2 seconds as the fallback, "0.5" gives half a second and "-1" gives
    // none. The invariant culture reads the point as decimal sign in any language.
    if (!KD::currentActionNode) return otherwise;
    std::string written = Keld_Helper::GetVariables(*KD::currentActionNode)[variable];
    return Seconds(std::max(ParseDouble(written, Culture::Invariant()).value_or(otherwise.value), 0.0));
}

// ---- Another background

void UIDialogue::UI_ChangeBackground(std::string name) {
    _isSplitBackground = false;
    ChangeBackground(name, NextFromHere(), 2_s, 2.5_s);
}

void UIDialogue::UI_ChangeBackgroundSplit(std::string name) {
    _isSplitBackground = true;
    ChangeBackground(name, NextFromHere(), 2_s, 2.5_s);
}

void UIDialogue::UI_ChangeBackgroundReset(std::string name) {
    _isSplitBackground = false;
    ChangeBackgroundReset(name, NextFromHere());
}

void UIDialogue::UI_ChangeBackgroundSplitReset(std::string name) {
    _isSplitBackground = true;
    ChangeBackgroundReset(name, NextFromHere());
}

void UIDialogue::ChangeBackground(std::string name, Action callback, Seconds fadeinDuration,
                                  Seconds fadeoutDuration) {
    // A picture that is already there needs no fade. The callback then runs within this call, so
    // callers must be ready for it before they return.
    if (imageBackground->sprite && imageBackground->sprite->name == name) return callback();
    isAnimating = true;
    // Read before the fetch, since by the time the picture comes another action may be the current
    // one.
    Seconds fadeIn = TimeFromAction("fadeinduration", fadeinDuration);
    Seconds fadeOut = TimeFromAction("fadeoutduration", fadeoutDuration);
    int change = ++backgroundChange;
    // Both the timeout and the end of the fades arrive here. The flag lets only the first of them
    // through, and it is shared because each copy of the lambda must see the same one. A change
    // that has been replaced does not call back.
    auto goOn = [=, this, hasGone = std::make_shared<bool>(false)] {
        if (change != backgroundChange || std::exchange(*hasGone, true)) return;
        isAnimating = false;
        callback();
    };
    // The story does not wait longer, but a picture that comes later is still shown.
    Tween timeout = CallAfter(this, 5_s, goOn);
    auto show = [=, this](std::shared_ptr<Sprite> picture) mutable {
        // From here on the fades decide when the story goes on. A written fade of 6 seconds would
        // otherwise be overtaken by the timeout.
        timeout.Kill();
        if (change != backgroundChange) return;
        if (!picture) CDebug::LogError("There is no background ", name);
        StartRoutine(ShowBackground(picture, fadeIn, fadeOut, goOn));
    };
    G::AssetBundle()->FetchSpriteAsync(name, {this, show});
}

// The former one stays until the new one can be shown, also when that does not exist.
Routine UIDialogue::ShowBackground(std::shared_ptr<Sprite> picture, Seconds fadeIn, Seconds fadeOut,
                                   Action callback) {
    constexpr float Height = 1080;
    int change = backgroundChange;
    if (picture) {
        // The scale fits the picture's height to the 1080 of the stage: at a world scale of 1, a
        // picture 2160 high is prepared at 0.5.
        co_await picture->Prepare(imageBackground->object->WorldScale().y * Height /
                                  float(picture->Height()));
        // A newer change may have begun during the wait, and the stage is now its own.
        if (change != backgroundChange) co_return;

        // Has to come before the new sprite is set, because it copies the present one. It also
        // gives away the current VFX, so that AddVFXtoBackground starts with none.
        LetFormerBackgroundFade(fadeIn);
        Vector2 size{_isSplitBackground ? 2880.0f : 2160.0f, Height};
        imageBackground->sprite = picture;
        imageBackground->color = Color();
        imageBackground->object->SetSize(size);
        imageBackground->object->SetLocalScale({1, 1, 1});
        borderContainer->SetSize(size);
        AddVFXtoBackground();

        FadeTo(coverBG, 0, fadeOut);
        co_await Wait(std::max(fadeIn, fadeOut));
        if (change != backgroundChange) co_return;
        coverBG->object->SetActive(false);
    }
    // A missing picture leads straight here, so the story goes on without it.
    callback();
}

// A cross-fade: a copy takes its place above the new picture, with all that moved in it.
void UIDialogue::LetFormerBackgroundFade(Seconds duration) {
    SceneObject* background = imageBackground->object;
    Tween::KillAll(background);  // it may still be following who spoke last
    SceneObject* former = SceneObject::Create("formerBackground", background->Parent());
    former->SetSiblingIndex(background->SiblingIndex() + 1);
    former->SetSize(background->Size());
    former->SetLocalPosition(background->LocalPosition());
    // Only after the copy has taken over the position, which may be shifted by 270 on a split
    // background. The new picture starts in the middle.
    background->SetLocalPosition({});

    Image* image = former->AddComponent<Image>();
    image->sprite = imageBackground->sprite;
    image->color = imageBackground->color;
    image->material = imageBackground->material;
    // The copy lies on top while it fades, and must not catch the taps meant for what is below.
    image->tapTarget = false;
    // Hung on the copy, the VFX fades with it and is destroyed with it.
    if (currentVFX) currentVFX->SetParent(former, Placement::KeepLocal);
    currentVFX = nullptr;
    FadeTo(former->AddComponent<CanvasGroup>(), 0, duration).OnComplete({former, &SceneObject::Destroy});
}

void UIDialogue::ChangeBackgroundReset(std::string name, Action callback) {
    // Three steps follow each other as callbacks: the panels hide, the cover closes and empties
    // the stage, and then the new picture is fetched. ShowBackground opens the cover again.
    Action change(this, [this, name, callback] { ChangeBackground(name, callback, 1.5_s, 2.5_s); });
    ClearStage(change, TimeFromAction("fadeoutduration", 1.5_s));
}

// ---- No background

void UIDialogue::UI_HideBackground() {
    HideBackground(NextFromHere(), TimeFromAction("duration", 1.5_s));
}

void UIDialogue::HideBackground(Action callback, Seconds transitionDuration) {
    StartRoutine(CloseCover(transitionDuration, callback));
}

void UIDialogue::ClearStage(Action callback, Seconds duration) {
    Action hide(this, [this, callback, duration] { HideBackground(callback, duration); });
    StartRoutine(HideAllCharacter(hide));
}

Routine UIDialogue::CloseCover(Seconds duration, Action callback) {
    isAnimating = true;
    // The new number also drops a picture that is still being fetched, which would otherwise
    // appear behind the closed cover.
    int change = ++backgroundChange;
    // ShowBackground may still be fading the cover out, and the two fades would pull against each
    // other.
    Tween::KillAll(coverBG);
    coverBG->object->SetActive(true);
    coverBG->SetAlpha(0);
    co_await FadeTo(coverBG, 1, duration);

    isAnimating = false;
    // When a newer change has begun, clearing would wipe out its picture. The callback runs all
    // the same.
    if (change == backgroundChange) ClearBackground();
    callback();
}

void UIDialogue::ClearBackground() {
    imageBackground->sprite = nullptr;
    // ShowBackground sets the colour back together with the next picture.
    imageBackground->color = Color::Black;
    StopFlashback();
    StopSFXAudio();
    RemoveVFX();
}

// ---- Panels

void UIDialogue::UI_HideAllCharacter() {
    StartRoutine(HideAllCharacter(NextFromHere()));
}

void UIDialogue::HideAllCharacters() {
    StartRoutine(HideAllCharacter({}));
}

// A panel that shows the next line already has been hidden all the same.
Routine UIDialogue::HideAllCharacter(Action callback) {
    isAnimating = true;
    // The panels hide side by side and each counts down when it is gone. Counting up comes before
    // Hide, so a panel that finishes at once brings the count back to 0 and not below. With no
    // panel shown, the callback follows immediately.
    auto stillShown = std::make_shared<int>(0);
    for (UIDialoguePanel* panel : Panels()) {
        if (!panel->object->IsActiveSelf()) continue;
        ++*stillShown;
        panel->Hide(Action([stillShown] { --*stillShown; }));
    }
    while (*stillShown > 0) co_await NextFrame();
    isAnimating = false;
    callback();
}

// "12-15": the speakers of two lines, without what they say.
void UIDialogue::UI_ShowAllCharacter(std::string nodes) {
    std::vector<std::string> ids = Util::Split(nodes, '-');
    // Makes the second id exist when only one was given: "12" becomes "12" and an empty text. A
    // side whose id leads to no node stays as it is.
    ids.resize(2);
    auto show = [](UIDialogueCharacter& panel, const std::string& id, float direction) {
        KD::NodeDataPtr data = KD::GetNodeData(ParseInt(id).value_or(-1));
        if (!data) return;
        panel.ShowPictureOnly(data);
        panel.SetMirror(direction);
        panel.panelImageCharacter->SetLocalScale({panel.ListenerScale, panel.ListenerScale, 1});
    };
    show(*characterDialogueLeft, ids[0], 1);
    show(*characterDialogueRight, ids[1], -1);
}

void UIDialogue::UI_HideDialogueBox() {
    if (!currentDialoguePanel)
        return CDebug::LogError("ERROR CURRENT DIALOGUE PANEL IS NULL. WAS THE DIALOGUE PANEL DISPLAYED");
    StartRoutine(currentDialoguePanel->HideDialogueBox(NextFromHere()));
}

// ---- What lies over the stage

void UIDialogue::UI_ShowBlackOverlay() {
    CDebug::Log("UI_ShowBlackOverlay");
    panelOverlay->object->SetActive(true);
    UIAnimation::FadeIn(panelOverlay, NextFromHere());
}

void UIDialogue::UI_HideBlackOverlay() {
    CDebug::Log("UI_HideBlackOverlay");
    // The overlay is switched off before the story goes on. NoteStage reads its active state, and
    // would otherwise note a black stage for the next line.
    auto finish = [this, next = NextFromHere()] {
        panelOverlay->object->SetActive(false);
        next();
    };
    UIAnimation::FadeOut(panelOverlay, {this, finish});
}

void UIDialogue::ShowPanelUI() {
    Tween::KillAll(panelUI);
    panelUI->object->SetActive(true);
    UIAnimation::FadeInRelative(panelUI);
}

void UIDialogue::HidePanelUI() {
    UIAnimation::FadeOut(panelUI, {this, [this] { panelUI->object->SetActive(false); }});
}
