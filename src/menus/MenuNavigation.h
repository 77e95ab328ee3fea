#pragma once

enum class PanelMenuType;

// Navigation that buttons of several screens share.
void OpenNews();
void GoToPage(PanelMenuType page);  // of the home scene, if that is open
void OpenLadder();                  // also out of a level
void OpenCurrentChapter();          // its story or its levels, whichever the player saw last
