/*
 * Moves a line of text in and out with a sequence of its own in place of the popup fades. SlideIn
 * leads to OnArrived, that to ShowFinish, which waits and slides out, and OnGone cleans up.
 */
#include "menus/popups/UIPopupBanner.h"

#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(UIPopupBanner)
REGISTER_CLASS(UIPopupNotificationBanner)
REGISTER_CLASS(UIPopupFeedback)

void UIPopupBanner::DescribeMethods(MethodList& list) {
    list.Add("Show", With<std::string, float>(&UIPopupBanner::Show), "text");
    list.Add("Show", With<std::string, std::string, Variants>(&UIPopupBanner::Show), "table");
    list.Add("bannerButtonPressed", &UIPopupBanner::bannerButtonPressed);
}

void UIPopupBanner::Show(std::string text, float bannerduration) {
    // With a bannerduration of 3 and slides of 1 second it takes 1 + 3 + 1 = 5 seconds.
    delay = bannerduration;
    bannerText->SetText(std::move(text));
    SlideIn(0);
}

void UIPopupBanner::Show(std::string table, std::string key, Variants args) {
    LocalizedString entry(std::move(table), std::move(key), std::move(args));
    G::TableLocalization()->SetStringFormat(bannerText, std::move(entry));
    // With a delay of 3 it stays 2 seconds here and 3 more in ShowFinish, 7 with both slides. A
    // delay shorter than the slide gives a negative stay, which SlideIn raises to 0.
    SlideIn(delay - duration);
}

void UIPopupBanner::SlideIn(float stay) {
    object->SetActive(true);  // first, as the activation clears the flags
    isAnimating = true;
    isActive = false;
    canvasPopup->alpha = 1;  // it may have been faded out by force
    bannerRT->SetLocalPosition({0, hidingPosY});
    RestartAnimation()
        .Append(MoveLocalYTo(bannerRT, showingPosY, Seconds(duration)))
        .AppendInterval(Seconds(std::max(stay, 0.0f)))
        .OnComplete({this, &UIPopupBanner::OnArrived});
}

bool UIPopupBanner::ShowFinish() {
    RestartAnimation()
        .AppendInterval(Seconds(std::max(delay, 0.0f)))
        .Append(MoveLocalYTo(bannerRT, hidingPosY, Seconds(duration)))
        .OnComplete({this, &UIPopupBanner::OnGone});
    return true;
}

void UIPopupBanner::OnGone() {
    // The base's part was put off until now. A banner pressed away earlier skips it.
    UIPopup::ShowFinish();
    Hide();
}

void UIPopupBanner::Hide() {
    sequenceAnimation.Kill();
    bannerRT->SetLocalPosition({0, hidingPosY});
    HideFinish();
}
