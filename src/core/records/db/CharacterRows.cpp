/*
 * Turns an aura's hex text into the colour for drawing.
 */
#include "core/records/db/CharacterRows.h"

#include "core/util/GameUtil.h"

Color AuraDB::AuraColor() const {
    return GameUtil::ColorFromContent(ColorHex);
}
