#include "hidden_object/level/things/HiddenObject.h"

#include <algorithm>

#include "core/util/Helper.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/HOScriptableData.h"
#include "hidden_object/level/units/ConveyorBelt.h"
#include "hidden_object/level/units/ConveyorBeltItem.h"
#include "hidden_object/level/units/StarItem.h"
#include "platform/base/PerGame.h"
#include "platform/draw/SpriteRenderer.h"
#include "platform/object/SpawnPool.h"
#include "platform/ui/Gestures.h"

REGISTER_CLASS(HiddenObject)

static constexpr float TapMargin = 1.25f;

struct Selection {
    std::vector<Ref<HiddenObject>> waiting;
    Ref<HiddenObject> firstOfPair;
};
static PerGame<Selection> selection;

std::vector<Ref<HiddenObject>>& HiddenObject::currentSelectedHiddenObjects() {
    return selection->waiting;
}
Ref<HiddenObject>& HiddenObject::CurrentSelectedObject() {
    return selection->firstOfPair;
}

// ---- In and out of play

void HiddenObject::OnEnable() {
    Super::OnEnable();
    image = GetComponent<Image>();
    Enable();
}

void HiddenObject::Enable() {
    if (auto collider = GetComponent<BoxCollider>()) collider->SetEnabled(true);
    if (image && !picture) MakePicture();
}

void HiddenObject::MakePicture() {
    picture = SceneObject::Create(object->name + "_image", object)->AddComponent<Image>();
    picture->sprite = image->sprite;
    picture->color = image->color;
    picture->keepAspect = true;
    picture->tapTarget = false;
    picture->object->SetSize(object->Size());
    picture->object->SetLocalScale(Vector3{1, 1, 1} / TapMargin);
    image->color = _col;
    object->SetLocalScale(object->LocalScale() * TapMargin);
}

void HiddenObject::Init() {
    object->SetActive(true);
    if (Initialized) {
        CompleteTweens();
        LieAbove(false);
        object->SetLocalPosition(startPosition);
        object->SetLocalScale(_originalLocalScale);
        picture->sprite = _spriteOriginal;
        picture->color = startColor;
        DeselectObject();
    }
    Super::Init();
    object->tag = "HiddenObject";
    _spriteOriginal = picture->sprite;
    startColor = picture->color;
    startPosition = object->LocalPosition();
    isMasking = isFounded = false;
    image->tapTarget = HOScriptableData::myInstance()->IsStealthMode();
    if (!conveyorBeltSprite) conveyorBeltSprite = picture->sprite;

    AssignColor(Helper::GetRandomAvailableColor(HOScriptableData::myInstance()->availableColorList));
    if (!conveyorBeltItem) MakeBeltIcon();
    conveyorBeltItem->SetObject(this);
    Enable();
}

void HiddenObject::MakeBeltIcon() {
    SceneObject* pool = G::GameHiddenObject()->beltPool;
    SceneObject* icon =
        conveyorBeltTemplate
            ? Spawn(conveyorBeltTemplate, {.parent = pool, .scale = conveyorBeltTemplate->LocalScale()})
            : SceneObject::Create("", pool);
    icon->name = object->name + "_beltIcon";
    conveyorBeltItem = icon->GetOrAddComponent<ConveyorBeltItem>();
}

void HiddenObject::Disable() {
    image->tapTarget = false;
    if (auto collider = GetComponent<BoxCollider>()) collider->SetEnabled(false);
    StopHint();
    _tweenHintUsed.Complete();
}

void HiddenObject::Hide() {
    if (_spriteMask) _spriteMask->object->Destroy();
    DeselectObject();
    Super::Hide();
}

void HiddenObject::OnDisable() {
    Super::OnDisable();
    if (blocksGestures) Gestures::SetBlocked(blocksGestures = false);
}

void HiddenObject::OnDestroy() {
    std::erase(currentSelectedHiddenObjects(), this);
}

// All its animations jump to their ends.
void HiddenObject::CompleteTweens() {
    Tween::CompleteAll(object);
    isAnimating = false;
}

// ---- On the belt

void HiddenObject::PutOnBelt() {
    isOnBelt = true;
    image->tapTarget = true;
    conveyorBeltItem->MarkAsDone(false);
}

void HiddenObject::RemoveFromBelt() {
    isOnBelt = false;
    StopHint();
    RemoveStar();
    conveyorBeltItem->MarkAsDone(false);
}

void HiddenObject::AssignColor(ObjectColorType newColor) {
    colorType = newColor;
    if (conveyorBeltItem) conveyorBeltItem->UpdateColorAssignment();
}

// ---- Sent away

void HiddenObject::SetDroneTarget() {
    Despawn(selectionObject);
    selectionObject = G::GameHiddenObject()->CreateSelectionItem(object, colorType);
}

void HiddenObject::DeselectObject() {
    isSelected = false;
    std::erase(currentSelectedHiddenObjects(), this);
    Despawn(selectionObject);
    selectionObject = nullptr;
}

void HiddenObject::AnimateToDestination(SceneObject* destination, Action callback) {
    Disable();
    isFounded = true;
    if (isMasking) picture->sprite = spriteMask;
    CompleteTweens();
    LieAbove(true);  // also above what stands around the picture
    Super::AnimateToDestination(destination, std::move(callback));
}

void HiddenObject::LieAbove(bool isAbove) {
    if (isAbove)
        object->GetOrAddComponent<Canvas>()->order = G::GameHiddenObject()->mainCanvas->order + 1;
    else if (auto own = GetComponent<Canvas>())
        own->order = 0;
}

void HiddenObject::CreateStarItem(int starRating) {
    GameHiddenObject* level = G::GameHiddenObject();
    SceneObject* original = level->starObjects.at(starRating);
    myStar = Spawn(original, {.parent = object->Parent(),
                              .position = object->LocalPosition(),
                              .rotation = object->LocalRotation(),
                              .scale = original->LocalScale()});
    if (auto star = myStar->GetComponent<StarItem>()) star->Init();
    myStar->SetActive(false);
    level->collectedStars.push_back(myStar);
}

void HiddenObject::RemoveStar() {
    if (!myStar) return;
    if (auto star = myStar->GetComponent<BaseUI>())
        star->DestroyObject();
    else
        myStar->SetActive(false);
}

// ---- Hints

SceneObject* HiddenObject::highlightObject() {
    if (!_highlightObject) _highlightObject = G::GameHiddenObject()->CreateHighlightItem(object, colorType);
    return _highlightObject;
}

void HiddenObject::PlayHint() {
    if (isHinting) return;
    isHinting = true;
    SceneObject* highlight = highlightObject();
    if (HOScriptableData::myInstance()->gameMode == GameMode::HODefault)
        G::GameHiddenObject()->ChangeHighlightColor(highlight, Helper::COLOR_GREY);
    hintRoutine = StartRoutine(Pulse());
}

Routine HiddenObject::Pulse() {
    while (!isSelected) {
        CompleteTweens();
        PunchScale(object, _originalLocalScale * 0.5f, 0.65_s, 2).SetRealTime();
        co_await Wait(0.65_s);
    }
}

void HiddenObject::StopHint() {
    isHinting = false;
    hintRoutine.Stop();
    Despawn(_highlightObject);
    _highlightObject = nullptr;
}

void HiddenObject::AnimateShowYourSelf() {
    _tweenHintUsed = PunchRotation(object, {0, 0, -8}, 2_s).SetDelay(0.75_s).SetLoops(Endless);
}
