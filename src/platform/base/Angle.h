/*
 * Gives the factor from radians to degrees; dividing by it goes back.
 */
#pragma once

inline constexpr float DegreesPerRadian = 57.29577951308232f;
