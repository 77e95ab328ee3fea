/*
 * Joins a row of the news table with the player's save for it. The row gives the dates and the
 * picture's name, the save tells whether it was closed.
 */
#include "accounts/news/News.h"

#include "backend/AssetBundleManager.h"
#include "core/util/Util.h"
#include "platform/assets/Resources.h"
#include "platform/reflect/Json.h"

// Members are set in the order of their declaration: the dates are read before the row is moved
// away, and the save is looked up through the row already stored.
News::News(std::shared_ptr<const NewsDB> itsRow)
    : StartTime(Util::GetDateTimeFromString(itsRow->StartTime)),
      EndTime(Util::GetDateTimeFromString(itsRow->EndTime)),
      ActiveTimer(StartTime, EndTime),
      row(std::move(itsRow)),
      save(G::Data().UserData->GetNewsSave(row->Id)) {}

bool News::IsActive(DateTime now) const {
    return !save->Closed && StartTime <= now && now <= EndTime;
}

void News::FetchCharImageSprite(Callback<std::shared_ptr<Sprite>> callback) {
    if (isCharImageFetched) return callback(charImage);

    // The result is kept before the callback runs, so a request made from within it is answered at
    // once.
    auto keep = [this, callback](std::shared_ptr<Sprite> sprite) {
        isCharImageFetched = true;
        charImage = sprite;
        callback(sprite);
    };
    if (!row->CharImageName.empty())
        G::AssetBundle()->FetchSpriteAsync(row->CharImageName, {this, keep});
    else if (auto narrator = Resources::Load<Sprite>("News/Narrator_Default"))
        keep(narrator);
}

std::string News::ToString() const {
    return "NewsDB : " + WriteJson(*row) + "\nNewsSave : " + WriteJson(*save);
}
