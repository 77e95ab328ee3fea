/*
 * Turns a news row into a sequence of calls, one for each paragraph or picture, and formats the
 * time an item has left. ReadNews leaves layout to its two callbacks, so different panels can
 * share it. CountDown rewrites a label from TimeLeftOf until the item or the label is gone.
 */
#include "accounts/news/NewsText.h"

#include <algorithm>

#include "accounts/news/News.h"
#include "core/util/Util.h"
#include "platform/text/Format.h"
#include "platform/text/ReplaceAll.h"
#include "platform/text/Utf8.h"
#include "platform/ui/Text.h"
#include "ui/localization/TableLocalizationManager.h"

static std::string FillTimes(std::string text, const News& news) {
    text = ReplaceAll(text, "#NOW", ODateTime::Now().ToString("R"));
    text = ReplaceAll(text, "#STARTTIME", news.StartTime.ToString("R"));
    return ReplaceAll(text, "#ENDTIME", news.EndTime.ToString("R"));
}

void ReadNews(const News& news, const std::function<void(const std::string&)>& onText,
              const std::function<void(const std::string&)>& onPicture) {
    const NewsDB& row = news.Row();
    TableLocalizationManager& texts = *G::TableLocalization();
    if (!row.SubTitle.empty()) onText("<b>" + texts.GetLocalizedString(row.SubTitle) + "</b>");

    // Content is a list of localization keys separated by '$'; a key whose text is empty is
    // skipped.
    for (const std::string& key : Util::Split(row.Content, '$')) {
        std::string text = texts.GetLocalizedString(key);
        if (text.empty()) continue;

        // "#NOW" is what switches on the filling of all three times, so it is looked for before
        // anything else.
        if (Utf8::ContainsIgnoreCase(text, "#NOW"))
            onText(FillTimes(text, news));
        else if (Utf8::ContainsIgnoreCase(text, "#IMG:") && text.size() > 5)
            onPicture(text.substr(text.find(':') + 1));
        else
            onText(text);
    }
}

std::string TimeLeftOf(const News& news) {
    // Stops at zero, or the fields would turn negative once the item has ended.
    TimeSpan left = std::max(news.ActiveTimer.TimeRemaining(), TimeSpan());
    return Format("{0:00} : {1:00} : {2:00} : {3:00}", left.Days(), left.Hours(), left.Minutes(),
                  left.Seconds());
}

Routine CountDown(Ref<News> news, Ref<Text> timer) {
    while (true) {
        co_await Wait(1_s);
        // Checked after the wait, as either object may have been destroyed during it.
        if (!news || !timer) co_return;
        timer->SetText(TimeLeftOf(*news));
    }
}
