/*
 * Shows one speaker's line with portrait and name, as speech, thought, chat message or phone call.
 * Show makes the other side step back and starts ShowDialogue, which stores the node, fills in
 * name and picture, grows the portrait, opens the chosen box and only then lets the text appear.
 * The type kept by SetCurrentDialogue decides the label, the picture and the box, so it has to
 * come first. Two images share the portrait: one fades out while the other fades in, and
 * _isFirstImageActive tells which is in front.
 */
#include "dialogue/panels/UIDialogueCharacter.h"

#include <algorithm>

#include "characters/CharacterManager.h"
#include "core/engine/CDebug.h"
#include "core/records/db/CharacterRows.h"
#include "core/util/Util.h"
#include "dialogue/scene/UIDialogue.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/text/ParseNumber.h"
#include "platform/text/Utf8.h"
#include "platform/ui/UiTween.h"
#include "story/features/EasterEggManager.h"
#include "story/managers/ChapterManager.h"

REGISTER_CLASS(UIDialogueCharacter)

void UIDialogueCharacter::Awake() {
    UIDialoguePanel::Awake();
    _poolButtonOptionText.Init("Button Option", prefabButtonOption, containerButtonOption, 2);
    _easterEggOriginalPosition = imageEasterEgg->object->AnchoredPosition();
    imageEasterEgg->object->SetActive(false);
    imageCharacter->SetAlpha(0);
    imageCharacter2->SetAlpha(0);
    buttonAvatar->OnClick += {this, &UIDialogueCharacter::OnPressedAvatar};
    distortMat = distortMat->Copy();  // the other speaker stays as he is
    for (CanvasGroup* box : {panelTextDialogueCloud.Get(), panelTextDialogueChatFake.Get()})
        box->object->SetActive(false);
}

// ---- A line

void UIDialogueCharacter::Show(KD::NodeDataPtr data) {
    if (ShowsAnother(*data)) return Reset(std::move(data));
    Open();
    if (dialogue) dialogue->UpdateCharacterCircleShake();
    StepForward();
    StartLine(ShowDialogue(std::move(data)));
}

// The speaker stands in front of the listener, whose words are gone.
void UIDialogueCharacter::StepForward() {
    if (!dialogue) return;
    for (UIDialogueCharacter* other :
         {dialogue->characterDialogueLeft.Get(), dialogue->characterDialogueRight.Get()}) {
        if (!other || other == this) continue;
        other->StepBack();
        // With this panel at 3 and the other at 5, this one takes 5. If it is in front already, it
        // keeps its index. Indices of different parents cannot be compared, hence the check below.
        int front = std::max(object->SiblingIndex(), other->object->SiblingIndex());
        if (other->object->Parent() == object->Parent()) object->SetSiblingIndex(front);
    }
}

void UIDialogueCharacter::StepBack() {
    // A panel that is hiding has stopped its line already and resets its box in FinishHiding, so
    // it is left alone.
    if (!isActive || hiding) return;
    StopLine();
    StopChoiceTimer();
    HideAllButton();
    ResetDialoguePanel();
    phoneChat->SetActive(false);
    phoneCall->SetActive(false);
}

Routine UIDialogueCharacter::ShowDialogue(KD::NodeDataPtr data) {
    SetCurrentDialogue(data);
    UpdateUI();
    MaximizeCharacterCircle();
    // The shake and the text wait for the box, since InitDialogueBox sets currentBox, into which
    // the text is written.
    co_await InitDialogueBox(ChooseBox());
    CheckCharacterCircleShake();
    StartDialogueText();
}

DialogueBox UIDialogueCharacter::ChooseBox() {
    bool isChat = _dialogueType == DialogueTypeEnum::phoneChat;
    bool isCall = _dialogueType == DialogueTypeEnum::phoneCall;
    bool isThought = _dialogueType == DialogueTypeEnum::thinkingBox;
    phoneChat->SetActive(isChat);
    phoneCall->SetActive(isCall);
    panelImageCharacter->SetActive(!isChat && !isCall);
    // Reads the name that UpdateUI has just written, so UpdateUI must run before this. A speaker
    // without a name gets no plate.
    plateName->SetActive(!isCall && !textName->GetText().empty());

    Ref<SceneObject> options = isChat      ? panelDialogueChat
                               : isThought ? panelDialogueThinkingBox
                                           : panelDialogueBox;
    // One set of options serves all the boxes, so it moves to the holder that belongs to this
    // type.
    panelDialogueOption->object->SetParent(options, Placement::KeepLocal);
    if (isChat) return {textDialogueChatting, panelTextDialogueRectChatFake, panelTextDialogueChatFake};
    if (isThought) return {textDialogueCloud, panelTextDialogueRectCloud, panelTextDialogueCloud, 700};
    return SpeechBox();
}

Vector2 UIDialogueCharacter::CalculatePanelSize() const {
    // The message keeps the size of its template; the other types grow with their text.
    bool isChat = _dialogueType == DialogueTypeEnum::phoneChat;  // as high as the telephone
    return isChat ? currentBox.rect->Size() : UIDialoguePanel::CalculatePanelSize();
}

void UIDialogueCharacter::AnimateTextFinish() {
    // Both values are taken before the base method runs, because that changes panelState and may
    // call KD::Next, after which dialogueData may be another node. A second call finds the state
    // changed and shows no second egg.
    bool hidesEgg = panelState == DialoguePanelStateEnum::animatingText && HasVariable("easterEgg");
    int nodeID = hidesEgg ? dialogueData->nodeID : 0;
    UIDialoguePanel::AnimateTextFinish();
    if (hidesEgg) ShowEasterEgg(nodeID);
}

void UIDialogueCharacter::ShowEasterEgg(int nodeID) {
    constexpr float top = -48;
    imageEasterEgg->object->SetActive(true);
    // The last run left the egg at the top, so it starts from its first place again. It fades in
    // while it is already moving, and is switched off after 1.25 seconds.
    imageEasterEgg->object->SetAnchoredPosition(_easterEggOriginalPosition);
    imageEasterEgg->SetAlpha(0);
    FadeTo(imageEasterEgg, 1, 0.25_s);
    Sequence(imageEasterEgg)
        .Append(MoveYTo(imageEasterEgg->object, top, 1_s))
        .Append(FadeTo(imageEasterEgg, 0, 0.25_s))
        .AppendCallback([egg = imageEasterEgg] { egg->object->SetActive(false); });

    std::string code = G::Chapter().GenerateKeldID(nodeID);
    G::EasterEgg().SetCurrentEasterEgg(G::EasterEgg().GetEasterEgg(code, EasterEggType::Share));
}

void UIDialogueCharacter::HideFinish() {
    UIDialoguePanel::HideFinish();
    portraitRoutine.Stop();
    _isFirstImageActive = false;
    imageCharacter->SetAlpha(0);
    imageCharacter2->SetAlpha(0);
    // FinishHiding calls this before the waiting callbacks, so dialogueData is still the node that
    // is closing, not the one a callback may show next.
    if (HasVariable("easterEgg")) G::EasterEgg().SetCurrentEasterEgg(nullptr);
}

// ---- Who speaks

void UIDialogueCharacter::UpdateUI() {
    std::string name = SpeakerTag(dialogueData->tag).name;
    if (_dialogueType == DialogueTypeEnum::phoneChat)
        textChattingName->SetText(name);
    else if (_dialogueType == DialogueTypeEnum::phoneCall)
        textCallName->SetText(name);
    else
        textName->SetText(name);
    SetAvatar();
}

void UIDialogueCharacter::SetAvatar() {
    CDebug::Log("==============================");
    CDebug::Log("DIALOGUE CHARACTER NAME : ", dialogueData->tag);
    CDebug::Log("UIDialgoue mirror expression CHARACTER NAME : ", dialogueData->tag);
    // The aura gives only the colour; the transparency stays as it was.
    if (auto aura = UIDialogue::GetDialogueExtraVarAura(*dialogueData))
        imageAura->color = aura->AuraColor().WithAlpha(imageAura->color.a);
    if (dialogueData->sprite) {
        CDebug::Log("DIALOGUE SPRITE : [", dialogueData->sprite->name, "]");
        CDebug::Log("UIDialgoue mirror expression char name ", dialogueData->sprite->name);
        G::Character().UpdateCharExpressionFoundStatus(dialogueData->sprite->name);
    } else {
        CDebug::LogError("DIALOGUE SPRITE: MISSING!");
    }

    // An earlier portrait may still be in preparation. Unless it is stopped, it could fade in over
    // the new picture.
    portraitRoutine.Stop();
    if (_dialogueType == DialogueTypeEnum::phoneCall)
        ShowCallers();
    else if (_dialogueType == DialogueTypeEnum::phoneChat)
        imageChattingChar->ShowSprite(dialogueData->sprite);
    else
        portraitRoutine = StartRoutine(ShowPortrait(dialogueData->sprite));
    constexpr TutorialType tutorial = TutorialType::TutorialDialogue_PurchaseAvatar;
    if (G::Tutorial().CheckTutorialIsAvailable(tutorial)) G::Popup()->ShowTutorial(tutorial);
}

// Each comment of the node has the picture of somebody on the line; the speaker's is the largest.
void UIDialogueCharacter::ShowCallers() {
    std::string speaker = Utf8::ToLower(SpeakerTag(dialogueData->tag).name);
    const auto& pictures = dialogueData->sprites;
    // Runs over the places and not over the sprites: places left over are hidden, and sprites
    // beyond the last place are ignored. callCharRTs needs an entry for each of callCharImages.
    for (size_t i = 0; i < callCharImages.size(); ++i) {
        std::shared_ptr<Sprite> picture = i < pictures.size() ? pictures[i] : nullptr;
        callCharRTs[i]->SetActive(picture != nullptr);
        if (!picture) continue;
        callCharImages[i]->sprite = picture;
        G::Character().UpdateCharExpressionFoundStatus(picture->name);
        // The sprite is matched by its name, without regard to case: the speaker "Anna" fits a
        // sprite called "anna_smile".
        bool speaks = Utf8::ToLower(picture->name).find(speaker) != std::string::npos;
        callCharRTs[i]->SetSize(speaks ? Vector2{197, 190} : Vector2{115, 117});
    }
}

// Cross-fades from the former face to the new one. Rasterising a portrait takes longer than a frame, so that
// is done before it shows.
Routine UIDialogueCharacter::ShowPortrait(std::shared_ptr<Sprite> sprite) {
    // Read before the wait below, during which InitDialogueBox may set isActive.
    bool isFirst = !isActive;
    // The same face is already visible, so the speaker's next line does not make it flicker.
    if (!isFirst && FrontImage().sprite == sprite && FrontImage().color.a > 0) co_return;
    if (sprite) {
        // Dividing by the panel's own scale takes out its present size, so the picture is prepared
        // for the full size of a speaker even while the panel is small or growing. With a world
        // scale of 2.6 and a panel scale of 1.3, unit is 2; an image 100 high then needs 100 * 2 *
        // 1.7 = 340, and a sprite 680 high is prepared at 0.5.
        float unit = imageCharacter->object->WorldScale().y / panelImageCharacter->LocalScale().y;
        float height = imageCharacter->object->Size().y * unit * SpeakerScale;
        co_await sprite->Prepare(height / float(sprite->Height()));
    }

    // Fades of the last change may still be running and would work against the new ones.
    for (Image* image : {imageCharacter.Get(), imageCharacter2.Get()}) Tween::KillAll(image);
    Image& former = FrontImage();
    // FrontImage follows this flag, so the former image is fetched before the change and the next
    // one after it. The first portrait uses imageCharacter whatever the flag was.
    _isFirstImageActive = isFirst || !_isFirstImageActive;
    Image& next = FrontImage();
    next.SetEnabled(sprite != nullptr);
    next.sprite = std::move(sprite);
    // There is no former face to fade from, so the picture is fully there at once and comes in
    // with the panel's own fade.
    if (isFirst) {
        imageCharacter2->SetAlpha(0);
        next.SetAlpha(1);
        co_return;
    }
    next.object->SetAsLastSibling();
    FadeTo(&former, 0, 0.5_s);
    FadeTo(&next, 1, _isFirstImageActive ? 0.15_s : 0.25_s);
}

void UIDialogueCharacter::SetMirror(float direction) {
    Vector3 scale = portrait->LocalScale();
    // The sign is dropped first, so calling this twice with -1 does not turn the portrait back: -1
    // becomes 1 and then -1 again.
    portrait->SetLocalScale({std::abs(scale.x) * direction, scale.y, scale.z});
}

void UIDialogueCharacter::ShowPictureOnly(KD::NodeDataPtr data) {
    CDebug::Log("ShowPictureOnly dialogue data tag : [", data->tag, "]");
    // A panel that is in use, or only switched on, keeps what it shows.
    if (isActive || object->IsActiveSelf()) return;
    showCharacter(std::move(data), true);
}

// The next line fades the panel in as for the first time.
void UIDialogueCharacter::showCharacter(KD::NodeDataPtr data, bool) {
    // isActive stays false here. That is why ShowPortrait treats this picture as a first one, and
    // InitDialogueBox later takes its opening branch.
    Open();
    SetCurrentDialogue(std::move(data));
    UpdateUI();
    FadeTo(canvasGroup, 1, 0.25_s);
    // The size of a listener, until MaximizeCharacterCircle makes it grow with this character's
    // first line.
    panelImageCharacter->SetLocalScale({ListenerScale, ListenerScale, 1});
}

// ---- Effects

void UIDialogueCharacter::MaximizeCharacterCircle() {
    ScaleTo(panelImageCharacter, SpeakerScale, 1_s);
}

void UIDialogueCharacter::CheckCharacterCircleShake() {
    if (!characterCircleShake->isReady) return;
    const std::string& lines = characterCircleShake->commentID;
    auto isShown = [&](const std::string& line) { return ParseInt(line) == dialogueData->commentIndex; };
    // "-1" stands for each line, otherwise the numbers count from zero: "0,2" shakes at
    // commentIndex 0 and 2.
    if (lines == "-1" || std::ranges::any_of(Util::Split(lines, ','), isShown))
        characterCircleShake->Activate();
}

void UIDialogueCharacter::PlayVFXCharacter(std::string name) {
    if (name == "distort") {
        // Ends an effect that is still fading; otherwise its completion would take the material
        // off the new picture.
        StopVFXCharacter();
        distortMat->SetFloat("_Slider", 1);
        // The image is remembered, because FrontImage may be the other one by the time the effect
        // ends.
        currentVFX = &FrontImage();
        currentVFX->material = distortMat;
    }
    CDebug::Log("<color=lime>PLAY VFX DISTORT</color>");
}

void UIDialogueCharacter::FadeOutVFXCharacter(float time) {
    if (!currentVFX) return;
    distortion.Kill();
    // Goes from the present strength down to 0. The material is taken off only at the end, and
    // PlayVFXCharacter sets the strength back to 1 for the next time.
    distortion = FloatTo(distortMat, "_Slider", 0, Seconds(time));
    distortion.OnUpdate(
        {this,
         [this] { CDebug::Log("<color=red>ALPHA MAT : ", distortMat->GetFloat("_Slider"), "</color>"); }});
    distortion.OnComplete({this, &UIDialogueCharacter::StopVFXCharacter});
}

void UIDialogueCharacter::StopVFXCharacter() {
    if (!currentVFX) return;
    distortion.Kill();
    currentVFX->material = nullptr;
    currentVFX = nullptr;
    CDebug::Log("<color=orange>STOP VFX DISTORT</color>");
}
