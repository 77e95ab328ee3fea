/*
 * Builds tweens in two ways. Fields known at compile time get a static TweenProperty, a pair of
 * functions that read the start from the target and write each new value; what needs a name, a
 * format or a given start goes through TweenTo with lambdas that carry it. A null target gives an
 * empty Tween.
 */
#include "platform/ui/UiTween.h"

#include "platform/tween/TweenRecord.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"

namespace {

// A number that is a plain field of a widget.
template <class Widget, auto field>
Tween FieldTo(Widget* widget, float to, Seconds duration) {
    // Static, since the record is given its address; each pair of widget and field has its own.
    // The lambdas capture nothing and find the widget through the record.
    static constexpr TweenProperty property{
        [](TweenRecord& tween) { tween.from[0] = tween.Target<Widget>().*field; },
        [](TweenRecord& tween, const TweenNumbers& numbers) { tween.Target<Widget>().*field = numbers[0]; }};
    return widget ? TweenRecord::Start(widget, &property, {to}, duration).Handle() : Tween();
}

}  // namespace

Tween FadeTo(CanvasGroup* group, float alpha, Seconds duration) {
    return FieldTo<CanvasGroup, &CanvasGroup::alpha>(group, alpha, duration);
}

Tween FillTo(Image* image, float fillAmount, Seconds duration) {
    return FieldTo<Image, &Image::fillAmount>(image, fillAmount, duration);
}

// FieldTo cannot serve here: a pointer to member reaches `color` but not the alpha inside it.
Tween FadeTo(Graphic* graphic, float alpha, Seconds duration) {
    static constexpr TweenProperty property{
        [](TweenRecord& tween) { tween.from[0] = tween.Target<Graphic>().color.a; },
        [](TweenRecord& tween, const TweenNumbers& n) { tween.Target<Graphic>().color.a = n[0]; }};
    return graphic ? TweenRecord::Start(graphic, &property, {alpha}, duration).Handle() : Tween();
}

Tween ColorTo(Graphic* graphic, Color color, Seconds duration) {
    constexpr auto read = [](TweenRecord& tween) {
        Color from = tween.Target<Graphic>().color;
        tween.from = {from.r, from.g, from.b, from.a};
    };
    constexpr auto write = [](TweenRecord& tween, const TweenNumbers& n) {
        tween.Target<Graphic>().color = {n[0], n[1], n[2], n[3]};
    };
    static constexpr TweenProperty property{read, write};
    if (!graphic) return {};
    return TweenRecord::Start(graphic, &property, {color.r, color.g, color.b, color.a}, duration).Handle();
}

Tween FloatTo(const std::shared_ptr<Material>& material, std::string name, float value, Seconds duration) {
    if (!material) return {};
    Material* target = material.get();  // the tween ends with it
    // Each lambda has its own copy of the name, as the parameter is gone when the tween runs.
    return TweenTo(
        target, [target, name] { return target->GetFloat(name); },
        [target, name](double now) { target->SetFloat(name, float(now)); }, value, duration);
}

Tween CountTo(Text* text, double from, double to, Seconds duration,
              std::function<std::string(double)> format) {
    if (!text) return {};
    // The start is the given number, as the text is never read back. SetText drops equal strings,
    // so 12.3 and 12.4 raise one event when both are formatted as "12".
    return TweenTo(
        text, [from] { return from; },
        [text, format = std::move(format)](double now) { text->SetText(format(now)); }, to, duration);
}
