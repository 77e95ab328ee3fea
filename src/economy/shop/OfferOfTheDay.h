#pragma once

// Offers for real money open by themselves, but only one a day, of whatever kind.
bool IsOfferDue();
void NoteOffer();  // the player has seen one

// Bundles are for those who know the levels, and with them what is in the packs.
bool IsBundleDue();
