#pragma once

#include "core/records/db/CharacterRows.h"
#include "economy/player/IPurchasable.h"
#include "platform/base/Callback.h"
#include "saves/DataManager.h"

class Character;
class Sprite;

// A portrait of a character. Players buy them, and choose one as their avatar.
class CharExpression : public RefTarget, public IPurchasable {
public:
    explicit CharExpression(std::shared_ptr<ExpressionDB> row);

    const std::string& ID() const { return row->Id; }
    std::string Name() const override { return row->Name; }
    int CharID() const { return row->CharId; }
    int AppearanceID() const { return row->AppearanceId; }  // the outfit
    const std::string& AssetName() const { return row->AssetName; }
    const std::string& BundleName() const { return row->BundleName; }
    int ChapterID() const { return row->ChapterId; }  // that makes it available
    ::CurrencyType CurrencyType() const override { return row->CurrencyType; }
    double Price() const override { return row->Price; }
    // Until the game ends: screens offer portraits at other prices.
    ExpressionDB& Row() { return *row; }

    bool Bought() const override { return save->Bought; }
    void SetBought(bool bought) override { save->Bought = bought; }
    bool IsNew() const { return save->IsNew; }
    bool Used() const { return save->Used; }
    bool IsFound() const { return save->IsFound; }
    ExpressionSave& Save() const { return *save; }

    ::Character* Character() const;  // whose it is
    bool Locked() const;             // its chapter is not unlocked
    bool IsDefault() const;          // owned from the start
    // Its picture, synchronously when it is loaded already; null when there is no such picture.
    void FetchSprite(Callback<std::shared_ptr<Sprite>> onFetchCompleted);
    void UnloadSprite();
    void Use();  // as the character's own portrait
    void OnBuy() override;
    std::string ToString() const override;

    ::ExpressionType ExpressionType = ::ExpressionType::Normal;

private:
    std::shared_ptr<ExpressionDB> row;
    std::shared_ptr<ExpressionSave> save;
    std::weak_ptr<Sprite> sprite;  // there may be thousands of portraits: only those in use stay in memory
};
