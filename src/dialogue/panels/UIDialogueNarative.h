#pragma once

#include "dialogue/panels/UIDialoguePanel.h"

// The narrator's lines, with or without somebody's picture beside them.
class UIDialogueNarative : public UIDialoguePanel {
public:
    CLASS(UIDialogueNarative, UIDialoguePanel)

    using UIDialoguePanel::Show;
    void Show(KD::NodeDataPtr data) override;
};
