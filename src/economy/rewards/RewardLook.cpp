/*
 * Decides how a reward looks on any screen: its amount, text, picture and name, and the motions
 * that go with it. ThingOf finds the very thing behind a reward in the game's data, and
 * ShownPicture and ShownName draw on it. ShownAmount is the one source for numbers, and both the
 * fixed text and the counting label pass through Write, so they agree on the unit.
 */
#include "economy/rewards/RewardLook.h"

#include "backend/AssetBundleManager.h"
#include "backend/GameDBEngine.h"
#include "characters/InventoryManager.h"
#include "core/records/db/GameDB.h"
#include "economy/rewards/CollectionRewards.h"
#include "economy/shop/GameItemManager.h"
#include "hidden_object/meta/BoosterManager.h"
#include "menus/UIManager.h"
#include "menus/status/UIStatus.h"
#include "platform/ui/UiTween.h"

// The amounts of these types are kept in seconds and shown in minutes.
static bool IsTime(const Reward& reward) {
    return reward.Type == RewardType::UnlimitedBooster || reward.Type == RewardType::TimeTravel;
}

// For these types the value says which thing it is, so it must not be multiplied into the amount.
static bool NamesThing(RewardType type) {
    switch (type) {
        case RewardType::Booster:
        case RewardType::UnlimitedBooster:
        case RewardType::VotingTicket:
        case RewardType::Inventory:
        case RewardType::ActiveItem:
        case RewardType::MusicAlbum: return true;
        default: return false;
    }
}

// A VivUziv reward of value 50 and quantity 2 gives 100, while a booster with quantity 3 gives 3.
// An unlimited booster with quantity 1800 gives 1800 / 60 = 30, and time travel of value 3600 and
// quantity 1 gives 60.
double ShownAmount(const Reward& reward) {
    double amount = reward.RewardQuantity;
    if (!NamesThing(reward.Type)) amount *= reward.RewardValueInDouble;
    return IsTime(reward) ? amount / 60 : amount;
}

static std::string Write(double amount, bool isTime, std::string_view format = "n0") {
    return FormatNumber(amount, format) + (isTime ? "m" : "");
}

std::string ShownAmountText(const Reward& reward, std::string_view format) {
    return Write(ShownAmount(reward), IsTime(reward), format);
}

Tween CountUp(Text* label, const Reward& reward, Action onComplete, Seconds duration) {
    // Captures only the flag and not the reward, which may be gone before the count ends.
    auto format = [isTime = IsTime(reward)](double amount) { return Write(amount, isTime); };
    return CountTo(label, 0, ShownAmount(reward), duration, format)
        .SetRealTime()
        .OnComplete(std::move(onComplete));
}

// The very thing; without a picture when only its kind has one, without a name when that picture says it all.
struct Thing {
    std::string picture, name;
};

// The quantity of a timed reward is not a number of pieces, so it adds nothing to the name.
static std::string CountedName(const std::string& name, const Reward& reward) {
    return !IsTime(reward) && reward.RewardQuantity != 1 ? name + " (several)" : name;
}

// Whatever cannot be found leaves its fields empty instead of failing, and ShownPicture then falls
// back to the picture of the type.
static Thing ThingOf(const Reward& reward) {
    switch (reward.Type) {
        case RewardType::Booster:
        case RewardType::UnlimitedBooster: {
            Booster* booster = G::BoosterManager().GetBooster(ParseEnum<BoosterType>(reward.RewardValue));
            if (!booster) return {};
            return {booster->IconName(), CountedName(booster->Name(), reward)};
        }
        case RewardType::ActiveItem: {
            auto item = dynamic_cast<const ActiveItemReward*>(&reward);
            return item && item->Item() ? Thing{item->Item()->ImageName(), item->Item()->Name()} : Thing{};
        }
        case RewardType::Inventory: {
            Inventory* icon = G::Inventory().GetInventory(RoundToInt(reward.RewardValueInDouble));
            return icon ? Thing{icon->ImageName(), icon->Name()} : Thing{};
        }
        case RewardType::Shard: {
            const auto& db = G::GameDB().DB;
            auto shard = db ? FindRow(db->Shards, &ShardDB::FileName, reward.RewardValue) : nullptr;
            return {shard ? shard->ImageName : "", "Shard"};
        }
        case RewardType::TimeTravel: return {"", "TextTimeTravel"};
        case RewardType::VotingTicket: {
            // A ticket borrows picture and name from the shop offer with exactly the same value;
            // without such an offer it gets the general ticket picture and no name.
            for (const GameItem* offer : G::GameItem().GetGameItemByRewardType(reward.Type))
                if (offer->Value() == reward.RewardValueInDouble)
                    return {offer->ImageName(), CountedName(offer->Name(), reward)};
            return {"shop-ticket", ""};
        }
        case RewardType::MusicAlbum: {
            const auto& db = G::GameDB().DB;
            int id = RoundToInt(reward.RewardValueInDouble);
            auto album = db ? FindRow(db->MusicAlbums, &MusicAlbumDB::Id, id) : nullptr;
            return {"item-record", album ? album->Name : ""};
        }
        default: return {};
    }
}

std::shared_ptr<Sprite> ShownPicture(const Reward& reward) {
    std::string name = ThingOf(reward).picture;
    std::shared_ptr<Sprite> picture = name.empty() ? nullptr : G::AssetBundle()->GetSprite(name);
    // Serves both a thing without a picture name and a named picture that could not be had.
    return picture ? picture : G::UI()->GetSpriteReward(reward.Type);
}

std::string ShownName(const Reward& reward) {
    return ThingOf(reward).name;
}

SceneObject* PlaceInStatusBar(RewardType type) {
    UIStatus* status = G::StatusBar();
    if (!status) return nullptr;
    // Types without a button of their own, such as experience or energy, go to the avatar.
    Button* place = status->avatarButton;
    switch (type) {
        case RewardType::VivUziv: place = status->vivuzivButton; break;
        case RewardType::Money: place = status->cashButton; break;
        case RewardType::Key:
        case RewardType::PlatinumKey: place = status->keyButton; break;
        default: break;
    }
    // A button that is switched off is no target to fly to, so the container of the currencies
    // stands in.
    return place->object->IsActiveSelf() ? place->object : status->currencyContainerGO.Get();
}

static Vector3 MiddleOf(const SceneObject& place) {
    Vector3 corners[4];
    place.GetWorldCorners(corners);
    // Corners 0 and 2 lie diagonally opposite, so their mean is the centre wherever the pivot is:
    // (0, 0) and (10, 4) give (5, 2).
    return (corners[0] + corners[2]) / 2;
}

void FlyAway(CanvasGroup* item, SceneObject* place) {
    Sequence way(item->object);
    way.Append(ScaleTo(item->object, 0.5f, 0.5_s));
    // With a place the steps take 0.5 + 0.3 + 0.2 seconds; without one the move is left out and
    // 0.7 remain.
    if (place) way.Append(MoveWorldTo(item->object, MiddleOf(*place), 0.3_s));
    way.Append(FadeTo(item, 0, 0.2_s));
}

void PopOut(SceneObject* item, Seconds delay) {
    item->SetLocalScale({});
    ScaleTo(item, 1, 0.35_s).SetEase(Ease::OutBack).SetDelay(delay).SetRealTime();
}
