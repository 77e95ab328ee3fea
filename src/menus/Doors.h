#pragma once

enum class PanelMenuType;

// Where buttons of several screens lead.
void OpenNews();
void GoToPage(PanelMenuType page);  // of the home scene, if that is open
void ReturnHome();                  // from levels, to the chapter that was read last
void OpenLadder();                  // also out of a level
void OpenPlayedLadder();            // of the chapter whose levels the player has come to
