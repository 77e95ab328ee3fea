// Stands in until the real LightningBolt.cpp is there.
#include "hidden_object/level/units/LightningBolt.h"

REGISTER_CLASS(LightningBolt)
void LightningBolt::Draw(const Matrix&, float) {}
