#pragma once

#include "core/records/db/LadderRows.h"
#include "hidden_object/level/units/AbstractCoreUnit.h"

// The star that a found thing has earned.
class StarItem : public AbstractCoreUnit {
public:
    CLASS(StarItem, AbstractCoreUnit)
    FIELDS(starType)

    void Init() override;
    StarRatings starType = StarRatings::Null;

protected:
    void OnEnable() override;
};
