// Pictures take a while when they are first drawn. This happens behind the loading panel, so that the game
// runs smoothly from the start.

#include <algorithm>

#include "core/records/db/LadderRows.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/PinchScaleCustom.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "hidden_object/level/things/HiddenObject.h"
#include "platform/draw/Renderer.h"
#include "platform/draw/SpriteRenderer.h"
#include "ui/effects/SpriteAnimation.h"

static void ShowOnce(SceneObject* stage, const Image& like, std::shared_ptr<Sprite> sprite,
                     std::shared_ptr<Material> material) {
    Image* image = SceneObject::Create("", stage)->AddComponent<Image>();
    image->object->SetSize(like.object->Size());
    image->keepAspect = like.keepAspect;
    image->sprite = std::move(sprite);
    image->material = std::move(material);
    image->tapTarget = false;
}

// What does not show yet: the pictures of a mark, or of controls that appear later.
static void ShowHidden(SceneObject* stage, const SceneObject& root) {
    for (Image* image : root.GetComponentsInChildren<Image>(Inactive::Include))
        if (image->sprite && !image->object->IsActive())
            ShowOnce(stage, *image, image->sprite, image->material);
    for (SpriteAnimation* animation : root.GetComponentsInChildren<SpriteAnimation>(Inactive::Include))
        for (const auto& sprite : animation->spriteList)
            if (Image* image = animation->image1) ShowOnce(stage, *image, sprite, image->material);
}

static bool WillBeVeiled() {
    const CoreEngineLoader& loader = *G::CoreEngineLoader();
    auto conditions =
        UIPanelChallengeConditionChecker::ConditionsOf(*loader.currentChallengeDB, loader.initVals);
    return std::any_of(conditions.begin(), conditions.end(),
                       [](const auto& condition) { return condition->ConditionType == "GameMode"; });
}

Routine GameHiddenObject::WarmUp() {
    Ref<SceneObject> stage = SceneObject::Create("warmUp", object);
    stage->SetAsFirstSibling();
    bool isVeiled = WillBeVeiled();
    if (isVeiled) {
        LayShimmerOver(stage);
        stage->AddComponent<SpriteMask>()->sprite = StealthSprite;
    }
    co_await NextFrame();

    // As near as the player will ever look: another thread draws this while the rest follows.
    containerHiddenObjects->SetLocalScale(pinchScaleController->maximumScale);
    for (const auto& [name, variants] : getHiddenObjects()) {
        for (const Ref<HiddenObject> thing : variants) {
            if (!thing || !thing->picture) continue;
            const Image& picture = *thing->picture;
            if (isVeiled) ShowOnce(stage, picture, picture.sprite, DissolveMaterial);
            if (SceneObject* icon = thing->conveyorBeltTemplate)
                if (Image* image = icon->GetComponentInChildren<Image>(Inactive::Include))
                    ShowOnce(stage, *image, picture.sprite, image->material);
        }
        co_await NextFrame();
    }
    for (const auto& marks :
         {starObjects, HighlightSelections, {SelectionFeedbackGO, WrongFeedbackGO, HighlightFeedbackGO}})
        for (SceneObject* mark : marks) ShowHidden(stage, *mark);
    co_await NextFrame();
    ShowHidden(stage, *object);
    co_await NextFrame();
    co_await NextFrame();
    stage->Destroy();
    Renderer::MakeRoom();  // for all that the level writes and shows in other sizes
    while (!Renderer::WasSharp()) co_await NextFrame();
    containerHiddenObjects->SetLocalScale({1, 1, 1});
}
