#pragma once

// Only a name, which nothing uses yet. Small portraits are made of the template `roundPortrait`.
class UICharacterAvatar {};
