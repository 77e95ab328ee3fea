/*
 * Plays a boom on call. Its sprite is fetched when the component awakes, ahead of the first Burst,
 * and the dialogue is not led on from here.
 */
#include "dialogue/scene/chapters/UIDialogue001VRQN01E01C02.h"

#include "backend/AssetBundleManager.h"
#include "core/engine/CDebug.h"
#include "platform/ui/SpriteInto.h"

REGISTER_CLASS(UIDialogue001VRQN01E01C02)

void UIDialogue001VRQN01E01C02::Awake() {
    G::AssetBundle()->FetchSpriteAsync("boom", SpriteInto(_imageBoom));
    _imageBoom->object->SetActive(false);
}

void UIDialogue001VRQN01E01C02::UI_Boom() {
    CDebug::LogNotice("BOOM");
    Burst(*_imageBoom, 0.5_s);
}
