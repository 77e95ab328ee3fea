/*
 * Shows one PopupData at a time and runs the callback that belongs to the answer. Buttons and back
 * key both end in Answer, which calls the Action and then Hide. Update closes a notice that has
 * lost its sense, retries a close that was refused, and keeps the canvas above the loading
 * overlay. The data goes when the fade begins, the callbacks when it has ended.
 */
#include "menus/popups/UIPopupConfirmation.h"

#include "backend/NetworkManager.h"
#include "core/engine/CDebug.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(UIPopupConfirmation)

static constexpr float MaxTextHeight = 455;  // ends within a line, which shows that there is more
static constexpr int AbovePopups = 105;      // where banners and tutorials lie still higher

void UIPopupConfirmation::DescribeMethods(MethodList& list) {
    list.Add("Show", With<PopupData>(&UIPopupConfirmation::Show), "pData");
}

void UIPopupConfirmation::Start() {
    // OnEventButtonPressed tells the buttons apart by these numbers, so they have to differ.
    buttonOK->ID = 1;
    if (buttonCancel) buttonCancel->ID = 0;
    for (ButtonText* button : {buttonOK.Get(), buttonCancel.Get()}) {
        if (!button) continue;
        button->AddClickListener({});
        button->OnEventButtonPressed += {this, &UIPopupConfirmation::OnEventButtonPressed};
    }
}

// The reason may have gone while it waited.
static bool IsOutdated(const PopupData& data) {
    // Asked twice: in Show, for a notice that waited in the queue, and in Update, for one that is
    // open when the connection returns.
    return data.Id == PopupID::NoInternetError && G::Network()->Connected;
}

void UIPopupConfirmation::Update() {
    // A callback that was set but can no longer be called. Only a question closes for that, since
    // its answer would reach nobody; a notification can still be read. An answered popup does not
    // count, as Answer has emptied the callback.
    bool hasLostCaller = _callback && !_callback.IsCallable();  // with the scene
    if ((_pData.type == PopupType::Confirmation && hasLostCaller) || IsOutdated(_pData)) return Hide();
    // Reached when a tutorial began in the callback and blocked the Hide in Answer. This tries
    // again in each frame until the tutorial lets go.
    if (isAnswered && AcceptsInput()) return Hide();
    // A translation may come later than the popup.
    listDescription->object->SetHeight(std::min(textDescription->PreferredHeight(), MaxTextHeight));
    // A lost connection can keep the overlay there for ever, and then this is the only way on.
    const LoadingOverlay& overlay = G::Popup()->Overlay();
    // An overlay at order 200 puts the popup at 201; once the overlay is gone it falls back to
    // 105.
    canvas->order = overlay.IsShown() ? overlay.canvasBackground->order + 1 : AbovePopups;
}

void UIPopupConfirmation::Show(PopupData pData) {
    if (IsOutdated(pData)) return;
    _pData = std::move(pData);
    // Kept apart from _pData, which Hide already clears while the popup is still fading.
    _callback = _pData.callbackAccept;
    _onCancel = _pData.callbackCancel;
    // The same popup serves one notice after another. Left set, this would close the new one as
    // soon as it accepts input.
    isAnswered = false;
    UIPopup::Show();
    CDebug::Log("[UIPopupConfirmation].Show ", _pData.type);
    FillTexts();
    listDescription->SetVerticalPosition(1);
}

// An entry of the string tables that `key` names takes the place of the one that is there.
static void UseEntry(const std::string& key, std::optional<LocalizedString>& entry,
                     const std::string& warning) {
    // When the key names no entry, a LocalizedString that the caller supplied stays in place.
    if (auto found = G::TableLocalization()->GetLocalizedStringFromEntryReference(key))
        entry = std::move(found);
    else
        CDebug::LogWarning("[UIPopupConfirmation].Localization ", warning, " not found in any Table!");
}

static void ShowText(Text* text, const std::optional<LocalizedString>& entry, const std::string& otherwise) {
    if (entry)
        G::TableLocalization()->SetStringFormat(text, *entry);
    else
        text->SetText(otherwise);
}

// Title and description take the first they find: the table entry named by the key, the caller's
// LocalizedString, the raw string. So "No Room" is shown as it stands if no table knows it.
// Buttons do not fall back to the raw string.
void UIPopupConfirmation::FillTexts() {
    PopupData& data = _pData;
    UseEntry(data.sTitle, data.localizedStringTitle, "sTitle with key [" + data.sTitle + "]");
    textTitle->object->SetActive(data.localizedStringTitle || !data.sTitle.empty());
    if (!data.localizedStringTitle && data.sTitle.empty())
        CDebug::LogWarning("[UIPopupConfirmation].Localization localizedStringTitle NULL!");
    ShowText(textTitle, data.localizedStringTitle, data.sTitle);

    UseEntry(data.sDescription, data.localizedStringDescription,
             "sDescription with key [" + data.sDescription + "]");
    if (!data.localizedStringDescription && data.sDescription.empty())
        CDebug::LogError("[UIPopupConfirmation].Localization localizedStringDescription NULL!");
    ShowText(textDescription, data.localizedStringDescription, data.sDescription);

    UseEntry(data.sOptionYES, data.localizedStringOptionAccept, "button accept with key " + data.sOptionYES);
    if (!data.localizedStringOptionAccept)
        CDebug::LogError("[UIPopupConfirmation].Localization localizedStringOptionAccept NULL!");
    // A label that has no entry reads "OK", so a new sOptionYES needs one in the tables.
    ShowText(buttonOK->text, data.localizedStringOptionAccept, "OK");

    if (!buttonCancel) return;
    UseEntry(data.sOptionNO, data.localizedStringOptionCancel, "button cancel with key " + data.sOptionNO);
    if (!data.localizedStringOptionCancel)
        CDebug::LogWarning("[UIPopupConfirmation].Localization localizedStringOptionCancel NULL!");
    // This makes the difference between notice and question on the screen, not the type: a
    // sOptionNO without an entry leaves a single button.
    buttonCancel->object->SetActive(data.localizedStringOptionCancel.has_value());
    ShowText(buttonCancel->text, data.localizedStringOptionCancel, "");
}

void UIPopupConfirmation::OnEventButtonPressed(ButtonText* button) {
    CDebug::Log("[UIPopupConfirmation].[UIPopup].OnEventButtonPressed.button[", button, "].IsBlocked[",
                G::UI()->IsBlocked(), "]");
    if (button->ID != buttonOK->ID) return Answer(_onCancel);
    CDebug::Log("[UIPopupConfirmation].[UIPopup].buttonOK.callback[", _callback.ToString(), "]");
    Answer(_callback);
}

void UIPopupConfirmation::OnBackKey() {
    if (_pData.backKey == PopupData::BackKey::Accepts) return Answer(_callback);
    if (_pData.backKey == PopupData::BackKey::Cancels) return Answer(_onCancel);
    // Closes without an answer: neither callback runs.
    Hide();
}

// It runs once. When a tutorial begins in it, the popup goes after that.
void UIPopupConfirmation::Answer(Action& callback) {
    // Turns away a second press during the fade, so a purchase or a logout is not set off twice.
    if (!AcceptsInput()) return;
    isAnimating = true;  // the next notice, which it may ask for, waits until this one is gone
    // Emptied before it is called, so it cannot run again even if the popup has to stay open for a
    // while.
    std::exchange(callback, {})();
    // Has to be false again before Hide, and for the retry in Update, which asks AcceptsInput.
    isAnimating = false;
    isAnswered = true;
    CDebug::Log("[UIPopupConfirmation].[UIPopup].AboutToHide");
    Hide();
}

void UIPopupConfirmation::Hide() {
    CDebug::Log("[UIPopupConfirmation].[UIPopup].Hide");
    // From here on Data() is empty, so the same quit question can be asked again during the fade.
    // A refused Hide keeps the data.
    if (HideStart()) _pData.Reset();
}

void UIPopupConfirmation::HideFinish() {
    // Cleared here too, because ForceHide gets here without passing through Hide.
    _pData.Reset();
    _callback = _onCancel = {};
    UIPopup::HideFinish();
}
