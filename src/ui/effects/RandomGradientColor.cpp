/*
 * Picks one random point of the gradient at the start, if there is an image.
 */
#include "ui/effects/RandomGradientColor.h"

#include "platform/text/Random.h"
#include "platform/ui/Graphic.h"

REGISTER_CLASS(RandomGradientColor)

void RandomGradientColor::Start() {
    if (auto image = GetComponent<Graphic>()) image->color = gradient.Evaluate(Random::Shared().Value());
}
