#pragma once

class Text;

// Writes what the player has to spend. What has just come in still runs up: call it again at each
// `G::Currency().OnCurrencyChanged`.
void ShowPurse(Text* money, Text* vivuziv);
