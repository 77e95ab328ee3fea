#pragma once

#include <memory>

#include "core/engine/AbstractEngine.h"

struct StatisticSave;

// Numbers about what the player did, by name in any case of letters. They are part of the save.
class StatisticEngine : public AbstractEngine<StatisticEngine> {
public:
    CLASS(StatisticEngine, PlainEngine)

    std::shared_ptr<StatisticSave> GetStatistic(const std::string& key) const;  // made when there is none
    double GetStatisticValue(const std::string& key) const;
    void SetStatisticValue(const std::string& key, double value);  // tells nobody
    void AddStatisticValue(const std::string& key, double value);  // only what is above 0 counts
    Event<StatisticSave&, double> OnStatisticChanged;              // and what was added

    bool UseUpdate() const override { return true; }
};

namespace G {
StatisticEngine& Statistic();
}
