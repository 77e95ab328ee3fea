#include "accounts/news/News.h"

#include "core/records/save/UserData.h"
#include "platform/draw/Sprite.h"
#include "saves/DataManager.h"

News::News(std::shared_ptr<const NewsDB> itsRow) : row(std::move(itsRow)) {}

NewsSave& News::Save() const {
    return *G::Data().UserData->GetNewsSave(ID());
}

bool News::IsActive(DateTime) const {
    return false;
}

void News::FetchCharImageSprite(Callback<std::shared_ptr<Sprite>>) {}
