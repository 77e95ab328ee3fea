#pragma once

#include <string>

#include "platform/tween/Tween.h"

class CanvasGroup;
class Graphic;
class Image;
class Material;
class Text;

// Tweens of what the UI shows.

Tween FadeTo(CanvasGroup* group, float alpha, Seconds duration);
Tween FadeTo(Graphic* graphic, float alpha, Seconds duration);  // an image or a text; the colour stays
Tween ColorTo(Graphic* graphic, Color color, Seconds duration);
Tween FillTo(Image* image, float fillAmount, Seconds duration);
Tween FloatTo(const std::shared_ptr<Material>& material, std::string name, float value, Seconds duration);

// Counts up or down and writes the number in the form that `format` gives it. The text stays as it is until
// the first update.
Tween CountTo(Text* text, double from, double to, Seconds duration,
              std::function<std::string(double)> format);
