// Pictures take a while when they are first drawn. This happens behind the loading panel, so that the game
// runs smoothly from the start.

#include <algorithm>

#include "core/records/db/LadderRows.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "hidden_object/level/things/HiddenObject.h"

static void ShowOnce(SceneObject* stage, const Image& like, std::shared_ptr<Sprite> sprite,
                     std::shared_ptr<Material> material) {
    Image* image = SceneObject::Create("", stage)->AddComponent<Image>();
    image->object->SetSize(like.object->Size());
    image->keepAspect = like.keepAspect;
    image->sprite = std::move(sprite);
    image->material = std::move(material);
    image->tapTarget = false;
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
        for (SceneObject* mark : marks)
            for (Image* image : mark->GetComponentsInChildren<Image>(Inactive::Include))
                ShowOnce(stage, *image, image->sprite, image->material);
    co_await NextFrame();
    co_await NextFrame();
    stage->Destroy();
}
