#pragma once

class KeldDialogue;

// Keeps an option as the player's latest choice in its sub-chapter. How the chapter ends may depend on it, so
// it counts in each play, and again for whoever has travelled back.
void NoteChoice(const KeldDialogue& option);
