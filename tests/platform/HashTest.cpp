/*
 * Hashes five uniform values after each of a thousand different beginnings and expects the 5000
 * results to differ from one another.
 */
#include "platform/draw/Hash.h"

#include <gtest/gtest.h>

#include <set>
#include <vector>

TEST(Hash, TellsUniformsApartThatChangeTogether) {
    std::set<uint64_t> met;
    for (int before = 0; before < 1000; ++before) {
        for (float uniform : {0.0f, 0.5f, 1.0f, 2.0f, -2.0f}) {
            // The value stands in three places, so a hash where equal changes cancel out would
            // collide.
            const std::vector<float> uniforms = {0.3f, uniform, uniform, uniform};
            Hash hash;
            hash.Add(uint64_t(before));
            hash.Add(std::span(uniforms));
            EXPECT_TRUE(met.insert(hash.Value()).second) << uniform << " after " << before;
        }
    }
}
