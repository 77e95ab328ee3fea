#pragma once

#include <vector>

#include "hidden_object/level/things/HiddenObject.h"
#include "platform/ui/Text.h"

// Pays for what is found: the more, the better the belt's stage and the longer the run of good ones. Mistakes
// cost points and end such runs.
class ComboBar : public AbstractCoreUnit {
public:
    CLASS(ComboBar, AbstractCoreUnit)
    FIELDS(purpleExplosions, waterExplosions, fireExplosions, ComboBoxImage, ComboLabel, boxStates,
           Color_NoCombo, Color_purpleCombo, Color_WaterCombo, Color_FireCombo, baseStarScores, baseStarCash,
           comboStarScores, comboStarCash, maxStarComboScores, maxStarComboCash, matchingColorScore,
           matchingColorCash, defaultPenalty)
    OPTIONAL(boxStates)

    static ComboBar* myInstance();  // null outside of a level

    // A thing was found at this star stage; below 0 means the belt's. Without a thing: a drone has become
    // full.
    ScoreCashPair StartCombo(HiddenObject* hiddenObject, int starRating = -1);
    // A drone got this many things of its colour.
    void AddMatchingColorScore(AbstractCoreUnit* origin, ScoreCashPair scoreCashPair, int matches);
    void AddPenalty(SceneObject* origin, int penalty);  // below 0; 0 means the usual one
    void ReduceCombo(int currentStarRating);

    // ---- What a find pays, by its star stage; nothing where a list ends early. A running combo adds to it,
    // up to a limit.
    std::vector<int> baseStarScores{50, 100, 125, 150, 175, 200};
    std::vector<float> baseStarCash{0.5f, 1, 1.5f, 2, 2.5f, 3};
    std::vector<int> comboStarScores{0, 0, 0, 10, 20, 30};
    std::vector<float> comboStarCash{0, 0, 0, 0.2f, 0.3f, 0.4f};
    std::vector<int> maxStarComboScores{0, 0, 0, 300, 450, 600};
    std::vector<float> maxStarComboCash{0, 0, 0, 4, 7.5f, 9};
    float matchingColorScore = 0.05f, matchingColorCash = 0.05f;
    int defaultPenalty = -100;

    // ---- Set by its template
    std::vector<Ref<SceneObject>> purpleExplosions, waterExplosions, fireExplosions;
    Ref<Image> ComboBoxImage;
    Color Color_NoCombo{0.5f, 0.5f, 0.5f}, Color_purpleCombo{0.85f, 0.85f, 0}, Color_WaterCombo{0, 0, 0.85f},
        Color_FireCombo{0.85f, 0, 0};
    Ref<Text> ComboLabel;
    std::vector<Ref<SceneObject>> boxStates;  // shown one at a time: none, purple, water, fire

protected:
    void OnEnable() override;

private:
    static inline Ref<ComboBar> current;

    ScoreCashPair CountCombos(int stage);
    void Explode(const std::vector<Ref<SceneObject>>& templates);
    void UpdateComboBox();
    void FadeBox(Color color);
    void LoseCombo();
    void LoseAllCombos();

    // Finds in a row of at least this stage, and how often they have reached another five.
    int purpleCombo = 0, waterCombo = 0, fireCombo = 0;
    int purpleStreak = 0, waterStreak = 0, fireStreak = 0;
    int currentCombo = 0;  // the state of the box: none, purple, water, fire
    Tween boxFade;
};
