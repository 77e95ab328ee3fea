#pragma once

class Chapter;
enum class PanelMenuType;

// Where buttons of several screens lead.
void OpenNews();
void GoToPage(PanelMenuType page);                // of the home scene, if that is open
void OpenLadder();                                // also out of a level
void GoOnIn(const Chapter* chapter);              // to its story or its levels, whichever was chosen last
const char* NameOfWayOn(const Chapter& chapter);  // for the button that does so
