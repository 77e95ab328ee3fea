/*
 * Fills a tile with a character's name, portrait and circle, and with the icon of their team if
 * there is one.
 */
#include "characters/inventory/collections/InventoryCollectionCharacterItem.h"

#include "backend/AssetBundleManager.h"
#include "characters/Character.h"
#include "characters/CharacterPictures.h"
#include "core/engine/CDebug.h"

REGISTER_CLASS(InventoryCollectionCharacterItem)

void InventoryCollectionCharacterItem::Init(const Character& character) {
    characterNameText->SetText(character.Name());
    if (!character.Expression()) CDebug::LogError("Character Expression Null!");
    ShowPortrait(characterImage, character.Expression());
    ShowCircle(bgCircleImage, &character);

    std::string banner = TeamIconOf(character.Type());
    // Switched both ways, so that a tile filled again for somebody without a team doesn't keep the
    // former banner.
    panelTeamBannerGO->SetActive(!banner.empty());
    if (!banner.empty()) teamIconImage->sprite = G::AssetBundle()->GetSprite(banner);
}
