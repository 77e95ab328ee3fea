#include "platform/draw/Hash.h"

#include <gtest/gtest.h>

#include <set>
#include <vector>

TEST(Hash, TellsSettingsApartThatChangeTogether) {
    std::set<uint64_t> met;
    for (int before = 0; before < 1000; ++before) {
        for (float setting : {0.0f, 0.5f, 1.0f, 2.0f, -2.0f}) {
            const std::vector<float> settings = {0.3f, setting, setting, setting};
            Hash look;
            look.Add(uint64_t(before));
            look.Add(std::span(settings));
            EXPECT_TRUE(met.insert(look.Value()).second) << setting << " after " << before;
        }
    }
}
