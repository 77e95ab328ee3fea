/*
 * Switches the awards screen between the candidates, the ballot and the ticket shop, one fade at a
 * time. ChangeState checks a request and starts ChangePanels, which fades the former panel out,
 * fills the next one and fades it in. The flag isAnimating is held for that whole time and turns
 * further requests away. ShowCandidate leaves the character in currentCharacter, where FillPanel
 * picks it up for the ballot and again for the ranking afterwards.
 */
#include "characters/awards/UICharacterAward.h"

#include "characters/CharacterManager.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "ui/framework/UIAnimation.h"

REGISTER_CLASS(UICharacterAward)

using enum UICharacterAwardState;

// ---- The status bar. Only who votes or buys tickets needs it.

static CanvasGroup* StatusBarGroup() {
    UIStatus* bar = G::StatusBar();
    return bar ? bar->object->GetOrAddComponent<CanvasGroup>() : nullptr;
}

static void ShowStatusBar() {
    CanvasGroup* group = StatusBarGroup();
    if (!group) return;
    G::Popup()->floatingMainMenu->Show();
    G::StatusBar()->UpdateUI();
    UIAnimation::FadeIn(group);
}

static void HideStatusBar() {
    CanvasGroup* group = StatusBarGroup();
    if (!group) return;
    G::Popup()->floatingMainMenu->Hide();
    group->alpha = 1;  // a popup may bring it along
}

// ---- The scene comes and goes

void UICharacterAward::OnEnable() {
    G::UI()->UpdateAndroidBackButton({this, &UICharacterAward::GoBack});
}

void UICharacterAward::OnDisable() {
    if (CanvasGroup* group = StatusBarGroup()) {
        // The bar does not belong to this screen, so a fade cut short here must not leave it half
        // transparent.
        Tween::KillAll(group);
        group->alpha = 1;
    }
    if (UIManager* ui = G::UI()) ui->RemoveAndroidBackButton({this, &UICharacterAward::GoBack});
}

bool UICharacterAward::AcceptsInput() const {
    return !isAnimating && !G::UI()->IsBlocked();
}

void UICharacterAward::UI_PressedExit() {
    if (AcceptsInput()) G::UI()->ChangeState(StateMenu::home);
}

void UICharacterAward::GoBack() {
    if (_state == listCharacter) return UI_PressedExit();
    // Back leads from the shop to the ballot, from there to the candidates, and then home.
    // ChangeState itself refuses while a panel is moving.
    if (!G::UI()->IsBlocked()) ChangeState(_state == BuyVotingTicket ? SetVote : listCharacter);
}

// Each of them brings its list up to date when it shows.
void UICharacterAward::ShowCast(bool isShown) {
    panelVoteList->object->SetActive(!isShown);
    panelCast->object->SetActive(isShown);
    if (!isShown) panelVoteList->UpdateCharacterList();
}

// ---- From panel to panel

void UICharacterAward::ShowCandidate(Character& character) {
    // Checked before the assignment, since otherwise a refused request would still swap the
    // character under a running change.
    if (isAnimating) return;
    currentCharacter = &character;
    ChangeState(SetVote);
}

void UICharacterAward::ChangeState(UICharacterAwardState state) {
    if (isAnimating || state == _state || !PanelOf(state)) return;
    // Set before the routine starts, so that a second request cannot start another one beside it.
    isAnimating = true;
    StartRoutine(ChangePanels(state));
}

CanvasGroup* UICharacterAward::PanelOf(UICharacterAwardState state) const {
    const Component* panel = lobby;
    if (state == SetVote) panel = panelSetVote;
    if (state == BuyVotingTicket) panel = panelShopVoteTicket;
    return panel ? panel->GetComponent<CanvasGroup>() : nullptr;
}

Routine UICharacterAward::ChangePanels(UICharacterAwardState next) {
    // From here on _state names the next panel, though the former one is still fading out.
    const UICharacterAwardState former = std::exchange(_state, next);
    PanelOf(former)->blocksTaps = PanelOf(next)->blocksTaps = false;  // the tabs, too, take no taps now
    CanvasGroup* status = StatusBarGroup();
    if (next == listCharacter && status) UIAnimation::FadeOut(status);
    co_await UIAnimation::FadeOut(PanelOf(former));
    PanelOf(former)->object->SetActive(false);

    PanelOf(next)->object->SetActive(true);
    // Transparent before it is filled, so the panel does not flash up ahead of its fade.
    PanelOf(next)->alpha = 0;
    FillPanel(next);
    // Between ballot and shop neither condition holds, and the bar stays as it is.
    if (former == listCharacter) ShowStatusBar();
    if (next == listCharacter) HideStatusBar();
    co_await UIAnimation::FadeIn(PanelOf(next));

    if (next == listCharacter) co_await panelVoteList->ShowClimb();
    PanelOf(next)->blocksTaps = true;
    isAnimating = false;
    // Comes after isAnimating is cleared, so a ChangeState called from there is not refused for
    // that reason.
    if (next == SetVote) panelSetVote->OnShown();
}

void UICharacterAward::FillPanel(UICharacterAwardState next) {
    if (next == BuyVotingTicket) return panelShopVoteTicket->RefreshShopVoteTicket();
    if (next == SetVote) {
        if (currentCharacter && panelVoteList->vote)
            panelSetVote->RefreshMenuSetVote(*currentCharacter, *panelVoteList->vote);
        return;
    }
    // After a vote that moved the character, the ranking also needs the rank before it, as the
    // place to climb from.
    if (currentCharacter && panelSetVote->IsRankChanged())
        panelVoteList->UpdateVoteListAfterResult(*currentCharacter, panelSetVote->RankBefore());
    else
        panelVoteList->UpdateCharacterList();
}
