#pragma once

#include <string>

#include "core/records/CurrencyType.h"
#include "core/records/db/CharacterRows.h"

class CharExpression;
class Character;
class Image;
class SceneObject;

// How screens show somebody of the cast. Teams and prices have pictures of their own:

std::string CircleOf(CharType team);              // "character_circle_voly"
std::string TeamIconOf(CharType team);            // "icon_team_voly"; empty for teams without a banner
std::string PortraitFrameOf(CurrencyType price);  // golden for what costs Vivuziv

void ShowCircle(Image* image, const Character* character);  // as for an unknown one when null

// Hides the image, and lets `spinner` turn, until the portrait has come. For null it stays so.
void ShowPortrait(Image* image, const CharExpression* portrait, SceneObject* spinner = nullptr);
// Another picture until it has come.
void ShowPortraitOr(const char* other, Image* image, CharExpression* portrait);
void ShowPortraitOrLock(Image* image, CharExpression* portrait);
