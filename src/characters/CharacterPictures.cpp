/*
 * Chooses the picture names for teams and prices and puts circles and portraits into images. Names
 * are put together from the enum's own names in lower case, so renaming a team also changes which
 * picture is asked for.
 */
#include "characters/CharacterPictures.h"

#include "backend/AssetBundleManager.h"
#include "characters/Character.h"
#include "platform/text/Utf8.h"
#include "platform/ui/Image.h"
#include "story/screens/FetchPicture.h"

std::string CircleOf(CharType team) {
    return "character_circle_" + Utf8::ToLower(EnumName(team));
}

std::string TeamIconOf(CharType team) {
    // Other teams get an empty name, so a new team with a banner has to be added here.
    bool hasBanner = team == CharType::Helob || team == CharType::Draco || team == CharType::Voly;
    return hasBanner ? "icon_team_" + Utf8::ToLower(EnumName(team)) : "";
}

std::string PortraitFrameOf(CurrencyType price) {
    return std::string("frame_circle_custom_char_") + (price == CurrencyType::Vivuziv ? "gold" : "regular");
}

void ShowCircle(Image* image, const Character* character) {
    CharType team = character ? character->Type() : CharType::Unknown;
    image->sprite = G::AssetBundle()->GetSprite(CircleOf(team));
}

void ShowPortrait(Image* image, const CharExpression* portrait, SceneObject* spinner) {
    FetchPicture(image, portrait ? portrait->AssetName() : "", spinner);
}

void ShowPortraitOr(const char* other, Image* image, CharExpression* portrait) {
    std::shared_ptr<Sprite> shown = image->sprite;  // perhaps the same one, which comes back immediately
    // The placeholder goes in before the fetch. A portrait that comes back immediately would
    // otherwise be covered by it.
    image->sprite = G::AssetBundle()->GetSprite(other);
    auto put = SpriteWhenDrawn(image);  // also without one: earlier portraits do not come any more
    if (portrait) portrait->FetchSprite(put);
}

void ShowPortraitOrLock(Image* image, CharExpression* portrait) {
    ShowPortraitOr("Icon_lock_locked", image, portrait);
}
