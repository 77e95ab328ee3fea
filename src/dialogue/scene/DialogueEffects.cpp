/*
 * Plays the sounds of a scene and shows what moves or shakes over its background. Sounds and
 * effects may arrive long after they were asked for, so their callbacks compare the step, the loop
 * counter, the background or a flag with the present state before they act. The grey tone and the
 * distortion share the material of the background, so the later one replaces the earlier.
 */
#include <algorithm>

#include "backend/AssetBundleManager.h"
#include "core/engine/CDebug.h"
#include "core/util/Util.h"
#include "dialogue/scene/UIDialogue.h"
#include "menus/UIManager.h"
#include "menus/VibrateEffect.h"
#include "platform/audio/AudioClip.h"
#include "platform/object/Template.h"
#include "platform/text/ParseNumber.h"
#include "platform/ui/UiTween.h"

// ---- Sounds

// "rain#true" goes on until the background is hidden, "thud#delay" holds the story until it has ended.
void UIDialogue::PlaySFX(std::string name) {
    std::vector<std::string> parts = Util::Split(Util::RemoveWhiteSpace(name), '#');
    if (parts[0].empty()) return;
    std::string condition = parts.size() > 1 ? parts[1] : "";
    // Marks this step as waiting while the clip is fetched. PlayAndWait resets the mark once it
    // has a clip.
    if (condition == "delay") KD::stalledStep = KD::step;
    // The step and the loop counter are copied now, to be compared with the members when the clip
    // arrives.
    auto play = [this, condition, step = KD::step, stopped = loopsStopped](std::shared_ptr<AudioClip> clip) {
        bool isLate =
            (condition == "true" && stopped != loopsStopped) || (condition == "delay" && step != KD::step);
        // A loop is dropped if StopSFXAudio ran meanwhile, a delaying sound if the step has
        // changed. Other sounds play however late they come.
        if (!isLate) PlayAudioClipSFX(clip, condition);
    };
    G::AssetBundle()->FetchAudioAsync(parts[0], parts[0], {this, play});
}

void UIDialogue::PlayAudioClipSFX(std::shared_ptr<AudioClip> clip, std::string condition) {
    if (condition == "delay") {
        // A missing clip goes this way too, as PlayAndWait is what moves the story on.
        StartRoutine(PlayAndWait(clip));
    } else if (condition == "true" && clip) {
        loopAudio = clip;
        sfxSource->SetClip(clip);
        sfxSource->loop = true;
        sfxSource->Play();
    } else {
        sfxSource->PlayOnce(clip);
    }
}

Routine UIDialogue::PlayAndWait(std::shared_ptr<AudioClip> clip) {
    // Taken before the wait, while the step is still the one that asked for the sound.
    Action next = NextFromHere();
    if (clip) {
        KD::stalledStep = -1;
        // While this is set, UI_CompleteSubChapter does nothing and MayTravel refuses unless the
        // chapter is ending.
        isAnimating = true;
        sfxSource->PlayOnce(clip);
        co_await WaitReal(clip->Length());
        isAnimating = false;
    }
    next();
}

// What is played once may end.
void UIDialogue::StopSFXAudio() {
    // Makes loops that are still being fetched count as late in PlaySFX.
    ++loopsStopped;
    if (loopAudio && sfxSource->Clip() == loopAudio) sfxSource->SetClip(nullptr);
    loopAudio = nullptr;
}

void UIDialogue::Device_Vibrate() {
    VibrateEffect::Activate();
}

// ---- What moves in a background: rain, the light of a lamp

void UIDialogue::AddVFXtoBackground() {
    // The old effect goes first, so it also disappears when the new background has no effect of
    // its own.
    RemoveVFX();
    std::shared_ptr<Sprite> picture = imageBackground->sprite;
    if (!picture) return;
    std::string name = "vfx_" + picture->name;
    CDebug::Log("Find vfx with name : ", name);
    auto show = [this, picture](std::shared_ptr<Template> effect) {
        if (effect) StartRoutine(ShowVFX(effect, picture));
    };
    // The episode's own bundle answers at once and comes first; the general one is asked only when
    // that has nothing.
    std::shared_ptr<Template> ofEpisode = bundle ? bundle->Load<Template>(name) : nullptr;
    if (ofEpisode)
        show(ofEpisode);
    else
        G::AssetBundle()->FetchAssetAsync<Template>(name, {this, show});
}

// Its large parts are rasterised before it shows, as that would stall a frame.
Routine UIDialogue::ShowVFX(std::shared_ptr<Template> effect, std::shared_ptr<Sprite> background) {
    constexpr int large = 300;
    // The scale is the shown height divided by the sprite's own: a sprite 1200 high, shown at 600
    // with a world scale of 1, is prepared at 0.5.
    for (Image* part : effect->Root()->GetComponentsInChildren<Image>(Inactive::Include))
        if (part->sprite && part->sprite->Height() > large)
            co_await part->sprite->Prepare(imageBackground->object->WorldScale().y * part->object->Size().y /
                                           float(part->sprite->Height()));
    // The background may have changed during the waits; then the effect belongs to a picture that
    // is gone.
    if (imageBackground->sprite == background) CreateVFX(effect->Root());
}

void UIDialogue::CreateVFX(SceneObject* original) {
    RemoveVFX();
    currentVFX = Instantiate(original, imageBackground->object);
}

void UIDialogue::RemoveVFX() {
    if (!currentVFX) return;
    currentVFX->Destroy();
    CDebug::Log("<color=orange>NO VFX FOR BACKGROUND</color>");
}

// ---- Memories

void UIDialogue::PlayFlashback() {
    StopFlashback();
    isFlashback = true;
    auto show = [this](std::shared_ptr<Template> effect) {
        // Nothing appears if StopFlashback was called during the fetch, and a second answer does
        // not add a second overlay.
        if (effect && isFlashback && !flashbackObj) flashbackObj = Instantiate(effect, ContainerDialogue);
    };
    G::AssetBundle()->FetchAssetAsync<Template>("flashback_effect", {this, show});
}

void UIDialogue::StopFlashback() {
    isFlashback = false;
    if (flashbackObj) flashbackObj->Destroy();
}

void UIDialogue::UI_BackgroundGrayscale() {
    imageBackground->material = G::UI()->materialGrayScale;
}

void UIDialogue::UI_BackgroundFullcolor() {
    imageBackground->material = nullptr;
}

// ---- Shakes

void UIDialogue::UI_BackgroundShakes(float duration) {
    UI_BackgroundShake(duration, {});
}

// Its frame shakes, as the picture itself may be following a speaker.
void UIDialogue::UI_BackgroundShake(float duration, Action callback) {
    backgroundShake.Complete();  // puts it back where it belongs
    backgroundShake = PunchPosition(imageBackground->object->Parent(), {10, 0, 0}, Seconds(duration));
    backgroundShake.OnComplete(callback);
}

void UIDialogue::PlayBGVFXMat(std::string type) {
    if (type == "Distort") PlayDistort();
}

void UIDialogue::PlayDistort() {
    if (!distortMat) return;
    imageBackground->material = distortMat;
    distortMat->SetFloat("_Magnitude", 0);
    // A former distortion would write the same value, and its last callback would take the
    // material off too early.
    Tween::KillAll(distortMat.get());
    Sequence(distortMat.get())  // goes on when the background changes
        .Append(FloatTo(distortMat, "_Magnitude", 0.025f, 0.25_s))
        .Append(FloatTo(distortMat, "_Magnitude", 0, 0.25_s))
        .AppendCallback({this, &UIDialogue::UI_BackgroundFullcolor});
}

// "12#0,2#1#1.5": node, its lines, how hard and how long. Kept until that node is shown.
void UIDialogue::VFX_CharacterCircleShake(std::string parameter) {
    // A new request replaces one that is still waiting.
    _parameterCharacterCircleShake = parameter;
}

// The panel still holds the node before when it begins with a new one.
void UIDialogue::UpdateCharacterCircleShake() {
    auto speaker = dynamic_cast<UIDialogueCharacter*>(currentDialoguePanel.Get());
    if (_parameterCharacterCircleShake.empty() || !speaker || !speaker->dialogueData) return;
    std::vector<std::string> parts = Util::Split(_parameterCharacterCircleShake, '#');
    // Parts left out become empty and get defaults: "12#0,2" shakes with type 0 for 1.5 seconds.
    parts.resize(4);
    int nodeID = ParseInt(parts[0]).value_or(-1);
    // For another node the request stays stored and is tried again at the next call.
    if (nodeID != speaker->dialogueData->nodeID) return;

    // Cleared once its node is there, so the shake is set up a single time.
    _parameterCharacterCircleShake.clear();
    float duration = float(ParseDouble(parts[3], Culture::Invariant()).value_or(0));
    DialogBoxShake& shake = *speaker->characterCircleShake;
    shake.nodeID = nodeID;
    shake.commentID = parts[1];
    // Numbers beyond the known types are moved to the nearest one.
    shake.type = ShakeType(std::clamp(ParseInt(parts[2]).value_or(0), 0, int(ShakeType::Intense)));
    shake.duration = duration > 0 ? duration : 1.5f;
    shake.isReady = true;
}
