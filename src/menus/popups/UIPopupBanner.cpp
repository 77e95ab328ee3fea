#include "menus/popups/UIPopupBanner.h"

#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(UIPopupBanner)

void UIPopupBanner::DescribeMethods(MethodList& list) {
    list.Add("Show", With<std::string, float>(&UIPopupBanner::Show), "text");
    list.Add("Show", With<std::string, std::string, Variants>(&UIPopupBanner::Show), "table");
    list.Add("bannerButtonPressed", &UIPopupBanner::bannerButtonPressed);
}

void UIPopupBanner::Show(std::string text, float bannerduration) {
    delay = bannerduration;
    bannerText->SetText(std::move(text));
    SlideIn();
}

void UIPopupBanner::Show(std::string table, std::string key, Variants args) {
    LocalizedString entry(std::move(table), std::move(key), std::move(args));
    G::TableLocalization()->SetStringFormat(bannerText, std::move(entry));
    SlideIn();
}

void UIPopupBanner::SlideIn() {
    object->SetActive(true);  // first, as waking up clears the flags
    isAnimating = true;
    isActive = false;
    bannerRT->SetLocalPosition({0, hidingPosY});
    RestartAnimation()
        .Append(MoveLocalYTo(bannerRT, showingPosY, Seconds(duration)))
        .OnComplete({this, &UIPopupBanner::OnArrived});
}

bool UIPopupBanner::ShowFinish() {
    SlideOut(delay);
    return true;
}

void UIPopupBanner::SlideOut(float secondsUntilThen) {
    isAnimating = true;
    RestartAnimation()
        .AppendInterval(Seconds(std::max(secondsUntilThen, 0.0f)))
        .Append(MoveLocalYTo(bannerRT, hidingPosY, Seconds(duration)))
        .OnComplete({this, &UIPopupBanner::OnGone});
}

void UIPopupBanner::OnGone() {
    UIPopup::ShowFinish();
    Hide();
}

void UIPopupBanner::Hide() {
    sequenceAnimation.Kill();
    bannerRT->SetLocalPosition({0, hidingPosY});
    HideFinish();
}
