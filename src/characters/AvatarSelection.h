#pragma once

#include "platform/base/Callback.h"

class CharExpression;

// The player's avatar: the portrait that stands for them on all screens.

bool IsSelectedAvatar(const CharExpression& portrait);

// Makes it the avatar once its picture is loaded, and refreshes all that shows the avatar. `onSelected` is
// called after a change only: not when it is the avatar already, has not been bought, or has no picture.
void SelectAvatar(CharExpression& portrait, Action onSelected = {});

// For those who came to the gallery to choose an avatar: closes the card and goes home. Elsewhere it does
// nothing.
void LeaveGallery();
