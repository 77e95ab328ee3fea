/*
 * Presents a won shard with its icon and a live rendered visual, then leads into its story. Show
 * creates the visual and OnDisable destroys it, so each opening has its own copy. The play button
 * passes through PlayShardAfterWarning to the PlayShard routine, which closes the popup and starts
 * the story through the status bar.
 */
#include "story/screens/UIPopupPlayShard.h"

#include <utility>

#include "backend/AssetBundleManager.h"
#include "menus/status/UIStatus.h"
#include "platform/object/Template.h"
#include "story/screens/ShardTutorials.h"

REGISTER_CLASS(UIPopupPlayShard)

void UIPopupPlayShard::DescribeMethods(MethodList& list) {
    list.Add("Show", With<std::shared_ptr<const ShardDB>, Action>(&UIPopupPlayShard::Show));
}

void UIPopupPlayShard::Awake() {
    Super::Awake();
    playButton->OnClick += {this, &UIPopupPlayShard::OnClickPlayButton};
}

void UIPopupPlayShard::Show(std::shared_ptr<const ShardDB> won, Action onHidden) {
    // A call while the popup is open or moving is dropped, together with its callback.
    if (isAnimating || isActive) return;
    shard = std::move(won);
    callback = std::move(onHidden);
    UIPopup::Show();
    shardIcon->ShowSprite(G::AssetBundle()->GetSprite(shard->ImageName));
    shardItem = Instantiate(visual);
    shardItem->Init(ShardItem::ShardState::Gain);
    shardImage->texture = shardItem->GetTexture();
    ExplainShards(0.75_s);
}

void UIPopupPlayShard::OnDisable() {
    // The popup may be disabled before it was ever shown, when there is no visual yet.
    if (shardItem) shardItem->object->Destroy();
}

void UIPopupPlayShard::OnClickPlayButton() {
    if (AcceptsInput()) PlayShardAfterWarning({this, [this] { StartRoutine(PlayShard()); }});
}

Routine UIPopupPlayShard::PlayShard() {
    co_await WaitReal(0.5_s);
    if (!AcceptsInput()) co_return;  // tapped twice, or closed meanwhile
    Hide();
    // Hiding leaves the shard member in place, so its file name can still be read here.
    if (UIStatus* status = G::StatusBar()) status->StartShard(shard->FileName);
}

void UIPopupPlayShard::HideFinish() {
    Super::HideFinish();
    std::exchange(callback, {})();
}
