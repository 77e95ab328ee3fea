#pragma once

#include "core/records/db/StoryRows.h"
#include "menus/popups/UIPopup.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"
#include "ui/effects/ShardItem.h"

// A shard that was just won, and the way into its story.
class UIPopupPlayShard : public UIPopup {
public:
    CLASS(UIPopupPlayShard, UIPopup)
    FIELDS(playButton, shardIcon, shardImage, textDescription, visual)
    static void DescribeMethods(MethodList& list);

    using UIPopup::Show;
    void Show(std::shared_ptr<const ShardDB> shard, Action callback);  // when it has closed
    void OnClickPlayButton();
    void HideFinish() override;

    Ref<Button> playButton;
    Ref<Image> shardIcon;
    Ref<RawImage> shardImage;  // the render texture of the visual's camera
    Ref<Text> textDescription;
    Ref<ShardItem> visual;  // a template

protected:
    void Awake() override;
    void OnDisable() override;

private:
    Routine PlayShard();

    std::shared_ptr<const ShardDB> shard;
    Ref<ShardItem> shardItem;
    Action callback;
};
