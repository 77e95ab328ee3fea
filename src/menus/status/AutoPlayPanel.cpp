/*
 * Shows the controls for automatic dialogue and writes the player's choice into the save. The
 * presses go through Show, which restarts the countdown to fading, and then through UpdateUI or
 * ShowSpeed, which read the state back from the player's data. So the save has to be written
 * before the refresh.
 */
#include "menus/status/AutoPlayPanel.h"

#include "dialogue/scene/UIDialogue.h"
#include "economy/player/PlayerManager.h"
#include "platform/ui/UiTween.h"

REGISTER_CLASS(AutoPlayPanel)

static constexpr Color selectedColor{244 / 255.0f, 123 / 255.0f, 4 / 255.0f, 1};

void AutoPlayPanel::Show() {
    object->SetActive(true);
    // A fade already running would go on lowering alpha and hide the panel too early.
    fade.Kill();
    canvasGroup->alpha = 1;
    fade = Sequence(this);
    fade.AppendInterval(3_s).Append(FadeTo(canvasGroup, 0, 3_s)).AppendCallback({this, &AutoPlayPanel::Hide});
}

void AutoPlayPanel::Hide() {
    fade.Kill();
    canvasGroup->alpha = 0;
    // The default argument folds the speeds away, so the next Show begins with the closed frame.
    UpdateUI();
    object->SetActive(false);
}

void AutoPlayPanel::UpdateUI(bool isDropDown) {
    frameDropDownOn->SetActive(isDropDown);
    frameDropDownOff->SetActive(!isDropDown);
    bool isOn = G::Player().IsAutoPlay();
    buttonAutoPlayOn->object->SetActive(isOn);
    buttonDropDownOff->object->SetActive(isOn);
    buttonAutoPlayOff->object->SetActive(!isOn);
    ShowSpeed();
}

void AutoPlayPanel::ShowSpeed() {
    // The saved speed is an index into both lists, which must therefore have the same length and
    // order: 1 selects the second toggle and its label.
    size_t speed = size_t(G::Player().AutoPlaySpeed());
    for (size_t i = 0; i < togglesAutoPlaySpeed.size(); ++i) {
        bool isChosen = i == speed;
        // Set silently, so that a refresh does not come back through OnToggleChanged as if it were
        // a press.
        togglesAutoPlaySpeed[i]->SetOnSilently(isChosen);
        labelsAutoPlaySpeed[i]->color = isChosen ? selectedColor : Color::White;
        if (isChosen) textAutoPlayOn->SetText(labelsAutoPlaySpeed[i]->GetText());
    }
}

// ---- The player presses

void AutoPlayPanel::StartAutoPlay() {
    SetAutoPlay(true);
}

void AutoPlayPanel::StopAutoPlay() {
    SetAutoPlay(false);
}

void AutoPlayPanel::SetAutoPlay(bool isOn) {
    Show();
    G::Player().Save().IsAutoPlay = isOn;
    UpdateUI();
    // Comes after the save, so a dialogue on the screen can act on the new choice at once. Without
    // a dialogue the choice is just stored.
    if (UIDialogue* dialogue = UIDialogue::myInstance()) dialogue->RunAutoPlay();
}

void AutoPlayPanel::OpenSpeeds() {
    Show();
    UpdateUI(true);
}

void AutoPlayPanel::CloseSpeeds() {
    Show();
    UpdateUI();
}

// The one that was on hears of the change, too.
void AutoPlayPanel::OnToggleChanged(bool isSelected) {
    Show();
    // The toggle going off restarts the fade but must not write a speed; the one going on does
    // that.
    if (!isSelected) return;
    auto chosen = std::ranges::find_if(togglesAutoPlaySpeed, [](Toggle* toggle) { return toggle->IsOn(); });
    G::Player().Save().AutoPlaySpeed = int(chosen - togglesAutoPlaySpeed.begin());
    ShowSpeed();
}
