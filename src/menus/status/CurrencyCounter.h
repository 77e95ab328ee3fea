#pragma once

#include "core/records/CurrencyType.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Text.h"

// An amount that the player owns. When it changes, the label counts up or down to it, and its icon beats
// meanwhile.
class CurrencyCounter : public Component {
public:
    CLASS(CurrencyCounter, Component)
    FIELDS(currency, format, icon, label)

    void UpdateUI();

    CurrencyType currency = CurrencyType::Money;
    std::string format = "n0";
    Ref<SceneObject> icon;
    Ref<Text> label;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnCurrencyChanged(double shown, double missing, CurrencyType type);
    void Rest();  // as it looks while nothing changes

    Tween beat;
};
