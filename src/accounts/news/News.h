#pragma once

#include <memory>

#include "core/records/db/ConfigRows.h"
#include "core/util/Timer.h"
#include "platform/base/Callback.h"
#include "saves/DataManager.h"

class Sprite;

// One item of the news, from a row of the game's database.
class News : public RefTarget {
public:
    explicit News(std::shared_ptr<const NewsDB> row);

    const NewsDB& Row() const { return *row; }
    int ID() const { return row->Id; }
    NewsSave& Save() const { return *save; }
    bool IsActive(DateTime now) const;  // between its two ends, which belong to it, unless it was closed

    DateTime StartTime, EndTime;
    Timer ActiveTimer;  // between the two

    // Who tells the news; the narrator when the row names nobody. At once when it is there already.
    void FetchCharImageSprite(Callback<std::shared_ptr<Sprite>> callback);

    std::string ToString() const override;

private:
    std::shared_ptr<const NewsDB> row;
    std::shared_ptr<NewsSave> save;
    std::shared_ptr<Sprite> charImage;
    bool isCharImageFetched = false;  // it may be null
};
