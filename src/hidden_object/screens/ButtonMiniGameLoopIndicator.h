#pragma once

#include "core/records/save/LevelMenuChallengeSave.h"
#include "platform/ui/Button.h"

// Stands at the end of the ladder for the levels of the loop, as long as that is locked.
class ButtonMiniGameLoopIndicator : public Component {
public:
    CLASS(ButtonMiniGameLoopIndicator, Component)

    std::shared_ptr<LevelMenuChallengeSave> _saveData;  // of the first of them

protected:
    void Awake() override;

private:
    void OnClick();
};
