/*
 * Shows changing values in a text: scores by a tween that counts, remaining time by a call that
 * the caller repeats until it returns true.
 */
#include "ui/framework/AnimationUtil.h"

#include "core/util/ODateTime.h"
#include "platform/data/LocalizedString.h"
#include "platform/text/Format.h"
#include "platform/ui/UiTween.h"

Tween AnimationUtil::AnimateScore(double currentValue, double newValue, Text* textMesh, Action onComplete,
                                  Seconds duration) {
    auto format = [](double value) { return FormatNumber(value, "n0"); };
    return CountTo(textMesh, currentValue, newValue, duration, format).OnComplete(std::move(onComplete));
}

bool AnimationUtil::RefreshTimeEnd(Text* textMesh, DateTime endTime) {
    TimeSpan left = endTime - ODateTime::Now();
    if (left <= TimeSpan()) {
        textMesh->SetText("");
        return true;
    }
    // Hours, minutes and seconds are what remains after the whole days: 53 hours left give "2
    // Days, 5:0:0".
    LocalizedString inDays("String-General", "{0} Days, {1}:{2}:{3}",
                           {left.Days(), left.Hours(), left.Minutes(), left.Seconds()});
    textMesh->SetText(left.Days() < 1 ? left.ToString() : inDays.Fetch().text);
    return false;
}
