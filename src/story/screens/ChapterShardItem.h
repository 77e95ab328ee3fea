#pragma once

#include "core/records/db/StoryRows.h"
#include "core/records/save/StorySaves.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"
#include "ui/effects/ShardItem.h"

// One shard of the current chapter: still to be found or bought, ready to play, or played.
class ChapterShardItem : public Component {
public:
    CLASS(ChapterShardItem, Component)
    FIELDS(shardNotCollectedGO, shardCollectedNotPlayedGO, shardCollectedAndPlayedGO, shardImages, play,
           played, playButton, replayButton, buyButton, buyPriceText, levelText, orText, card, visual,
           nameText)

    static bool IsFound(const ShardDB& shard);  // one that the levels have brought is collected now

    void Init(std::shared_ptr<const ShardDB> row);
    void UpdateState();
    bool IsCollected() const { return IsFound(*shard); }
    void OnClickPlayButton();
    void OnclickBuyButton();

    Event<> OnBought;

    Ref<SceneObject> shardNotCollectedGO, shardCollectedNotPlayedGO, shardCollectedAndPlayedGO;
    std::vector<Ref<Image>> shardImages;
    Ref<RawImage> play, played;  // the render texture of the visual's camera
    Ref<Button> playButton, replayButton, buyButton;
    Ref<Text> nameText;
    Ref<Text> buyPriceText, levelText;  // the level that brings it
    Ref<Text> orText;                   // between that and the price
    Ref<SceneObject> card;              // wider than its slot in the row
    Ref<ShardItem> visual;              // a template

protected:
    void Awake() override;
    void OnDisable() override;

private:
    ShardSave& Save() const;
    void ProceedBuy();
    void PlayShardChapter();

    std::shared_ptr<const ShardDB> shard;
    Ref<ShardItem> shardItem;
};
