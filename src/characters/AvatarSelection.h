#pragma once

#include "platform/base/Callback.h"

class CharExpression;

// The portrait that the player wears as their own face.

bool IsSelectedAvatar(const CharExpression& portrait);

// Puts it on once its picture is there; all that show the player's face follow. `onSelected` comes after a
// change only: not when it is worn already, has not been bought, or has no picture.
void SelectAvatar(CharExpression& portrait, Action onSelected = {});

// For those who came to the gallery to choose a face: closes the card and goes home. Elsewhere it does
// nothing.
void LeaveGallery();
