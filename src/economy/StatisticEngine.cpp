/*
 * Registers StatisticEngine and makes its instance available through G.
 */
#include "economy/StatisticEngine.h"

#include "core/engine/G.h"

REGISTER_CLASS(StatisticEngine)

StatisticEngine& G::Statistic() {
    return StatisticEngine::Instance();
}
