#pragma once

#include "platform/reflect/Enum.h"

// What the player is doing. Each state but storySynopsis and all has a scene.
ENUM(StateMenu, initial, storyMenu, storySynopsis, loadingStory, storyBackground, home, loadDialogue,
     playPrologue, playDialogue, characterGallery, characterAward, CoreGameEngine, all)

// The pages of the home scene, numbered as they lie in its menu.
ENUM(PanelMenuType, none = -1, main, episode, chapter, miniGame, quiz)
