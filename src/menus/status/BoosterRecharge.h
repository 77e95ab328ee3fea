#pragma once

#include <optional>

#include "hidden_object/meta/Booster.h"
#include "platform/ui/Text.h"
#include "story/model/Chapter.h"

// Lives or hints, which recharge with time, also while the game is closed. The commander of the chapter says
// how many and how fast.
class BoosterRecharge : public Component {
public:
    CLASS(BoosterRecharge, Component)
    FIELDS(type, limitAbility, intervalAbility, textAmounts, textTimer, imagesInfinity)

    void UpdateUI();  // gives what is due, too
    void ShowUnlimited(bool isOn);

    BoosterType type = BoosterType::lifes;
    std::string limitAbility, intervalAbility;  // in seconds
    std::vector<Ref<Text>> textAmounts;         // in the normal layout and in that of the levels
    Ref<Text> textTimer;
    std::vector<Ref<SceneObject>> imagesInfinity;

protected:
    void OnEnable() override;
    void Update() override;
    void OnDisable() override;

private:
    struct Rule {
        int limit;
        double seconds;  // until the next one comes
    };
    Booster* FindBooster() const;  // null before there are any
    std::optional<Rule> FindRule() const;

    void ShowAmount(int amount, const std::optional<Rule>& rule);
    void StartInterval(Booster& booster, double seconds);
    void GiveWhatIsDue(Booster& booster, const Rule& rule);
    void OnRechargeStarted(Booster& booster);
    void OnRechargeFinished(Booster& booster);

    int shownAmount = 0;
    Ref<Chapter> shownChapter;  // whose commander the display knows
};
