#include "economy/player/StatisticEngine.h"

#include "core/records/save/UserData.h"
#include "saves/DataManager.h"

REGISTER_CLASS(StatisticEngine)

StatisticEngine& G::Statistic() {
    return StatisticEngine::Instance();
}

std::shared_ptr<StatisticSave> StatisticEngine::GetStatistic(const std::string& key) const {
    return G::Data().UserData->GetStatisticSave(key);
}

double StatisticEngine::GetStatisticValue(const std::string& key) const {
    return GetStatistic(key)->Value;
}

void StatisticEngine::SetStatisticValue(const std::string& key, double value) {
    GetStatistic(key)->Value = value;
}

void StatisticEngine::AddStatisticValue(const std::string& key, double value) {
    CDebug::Log("[StatisticEngine].AddStatisticValue : ", key, ", ", value);
    if (value <= 0) return;
    std::shared_ptr<StatisticSave> statistic = GetStatistic(key);
    statistic->Value += value;
    OnStatisticChanged(*statistic, value);
}
