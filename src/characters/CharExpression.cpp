/*
 * Joins a portrait's database row to its entry in the user's save, so changes of ownership land
 * directly in the save data. Pictures come from the asset bundles on demand and are held weakly
 * here, so a later fetch either finds one still in use or loads it again.
 */
#include "characters/CharExpression.h"

#include "backend/AssetBundleManager.h"
#include "characters/CharacterManager.h"
#include "platform/text/ParseNumber.h"
#include "platform/text/Utf8.h"
#include "story/managers/ChapterManager.h"

// "3-1-0" and "3-1-1" in the first outfit.
static bool IsDefaultRow(const ExpressionDB& row) {
    // Only the part after the last dash counts: "3-1-0" gives 0, "3-1-2" gives 2. An ending that
    // is no number yields no value, which equals neither 0 nor 1.
    size_t dash = row.Id.rfind('-');
    if (dash == std::string::npos || row.AppearanceId != 1) return false;
    std::optional<int> number = ParseInt(std::string_view(row.Id).substr(dash + 1));
    return number == 0 || number == 1;
}

CharExpression::CharExpression(std::shared_ptr<ExpressionDB> given)
    : row(std::move(given)), save(G::Data().UserData->GetExpressionSave(row->Id)) {
    // Default portraits are granted each time they are constructed, whatever the save said.
    if (IsDefaultRow(*row)) save->Bought = true;
    if (row->BundleName.empty()) row->BundleName = row->AssetName;
}

bool CharExpression::IsDefault() const {
    return IsDefaultRow(*row);
}

::Character* CharExpression::Character() const {
    return G::Character().GetCharacter(CharID());
}

bool CharExpression::Locked() const {
    const Chapter* chapter = G::Chapter().GetChapter(ChapterID());
    // A portrait whose chapter is unknown counts as locked.
    return !chapter || !chapter->Unlocked();
}

void CharExpression::FetchSprite(Callback<std::shared_ptr<Sprite>> onFetchCompleted) {
    if (std::shared_ptr<Sprite> known = sprite.lock()) return onFetchCompleted(known);
    auto onFetched = [this, onFetchCompleted](std::shared_ptr<Sprite> fetched) {
        // Stored before the callback runs, so a fetch made from within it finds the picture at
        // once.
        sprite = fetched;
        onFetchCompleted(fetched);
    };
    G::AssetBundle()->FetchSpriteAsync(AssetName(), {this, onFetched});
}

void CharExpression::UnloadSprite() {
    G::AssetBundle()->UnloadBundle(Utf8::ToLower(AssetName()), false);
}

void CharExpression::Use() {
    // Stores only the ID; Character::Expression looks the portrait up from it.
    if (::Character* character = Character()) character->Save().ExpressionId = ID();
}

void CharExpression::OnBuy() {
    CDebug::Log("[CharExpression].OnBuy : ", *this);
    save->IsNew = true;
}

std::string CharExpression::ToString() const {
    return "CharExpression ###\nExpressionDB : " + ::ToString(*row) +
           "\nExpressionSave : " + ::ToString(*save);
}
