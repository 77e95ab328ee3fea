#pragma once

// The player's character as a small picture; what its screens share has its place here.
class UICharacterAvatar {};
