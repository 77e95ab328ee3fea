#include "hidden_object/level/units/ComboBar.h"

#include <algorithm>

#include "audio/AudioController.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/HOScriptableData.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "hidden_object/level/units/ConveyorBelt.h"
#include "hidden_object/level/units/ConveyorBeltItem.h"
#include "platform/object/SpawnPool.h"
#include "platform/text/Random.h"
#include "platform/ui/UiTween.h"

REGISTER_CLASS(ComboBar)

ComboBar* ComboBar::myInstance() {
    return current;
}

void ComboBar::OnEnable() {
    Super::OnEnable();
    current = this;
    FadeBox(ComboBoxImage->color.WithAlpha(0));
    currentCombo = 0;
    ComboLabel->SetText("");
    HOScriptableData::myInstance()->starRating = 0;
    HOScriptableData::myInstance()->comboCounter = 0;
    for (const auto& state : boxStates) state->SetActive(false);
}

static void Play(AudioType sound) {
    if (AudioController* audio = G::AudioController()) audio->OnAwake(sound);
}

// ---- Something was found

template <class Number>
static Number At(const std::vector<Number>& byStage, int stage) {
    return size_t(stage) < byStage.size() ? byStage[size_t(stage)] : Number();
}

ScoreCashPair ComboBar::StartCombo(HiddenObject* hiddenObject, int starRating) {
    int stage = hiddenObject && starRating < 0 ? ConveyorBelt::myInstance()->currentStage : starRating;
    if (hiddenObject) {
        hiddenObject->CreateStarItem(stage);
        G::GameHiddenObject()->CreateGOSelection(hiddenObject->conveyorBeltItem->object, stage + 1);
    }
    Play(AudioType(int(AudioType::SFX_HO_ClickSuccess_00) + stage + 1));
    ScoreCashPair bonus = CountCombos(stage);
    UpdateComboBox();
    if (!hiddenObject || stage < 0) return {};

    int score = At(baseStarScores, stage) + std::min(bonus.score, At(maxStarComboScores, stage));
    float cash = At(baseStarCash, stage) + std::min(bonus.cash, At(maxStarComboCash, stage));
    float addedScore = CoreGameEngine::myInstance()->AddScore(float(score), hiddenObject->object);
    return {CoreGameEngine::myInstance()->AddCash(cash), int(addedScore)};
}

// Gives what the running combos add.
ScoreCashPair ComboBar::CountCombos(int stage) {
    struct Combo {
        int stage;
        int &count, &streak;
        const std::vector<Ref<SceneObject>>& explosions;
    };
    const Combo combos[] = {{int(StarRatings::Purple), purpleCombo, purpleStreak, purpleExplosions},
                            {int(StarRatings::Water), waterCombo, waterStreak, waterExplosions},
                            {int(StarRatings::Fire), fireCombo, fireStreak, fireExplosions}};
    Reactive<int>& comboCounter = HOScriptableData::myInstance()->comboCounter;
    if (stage >= int(StarRatings::Purple)) comboCounter = comboCounter + 1;

    ScoreCashPair bonus;
    for (const Combo& combo : combos) {
        if (stage >= combo.stage) ++combo.count;
        if (combo.count < 5) continue;
        Explode(combo.explosions);
        if (combo.count % 5 == 0) {
            ++combo.streak;
            for (int i = 0; i < combo.streak; ++i) Explode(combo.explosions);
        }
        bonus.score +=
            std::min(At(maxStarComboScores, combo.stage), combo.count * At(comboStarScores, combo.stage));
        bonus.cash +=
            std::min(At(maxStarComboCash, combo.stage), float(combo.count) * At(comboStarCash, combo.stage));
    }
    return bonus;
}

void ComboBar::Explode(const std::vector<Ref<SceneObject>>& templates) {
    if (templates.empty()) return;
    Random& random = Random::Shared();
    SceneObject* original = templates[size_t(random.Range(0, int(templates.size())))];
    SceneObject* explosion = Spawn(original, {.parent = object, .scale = original->LocalScale()});
    explosion->SetPosition(object->Position() +
                           Vector3(random.Range(-1.0f, 1.0f), random.Range(-1.0f, 1.0f), 0));
}

void ComboBar::AddMatchingColorScore(AbstractCoreUnit* origin, ScoreCashPair scoreCashPair, int matches) {
    CoreGameEngine& engine = *CoreGameEngine::myInstance();
    float drones = float(HOScriptableData::myInstance()->droneAmount), others = float(matches - 1);
    engine.AddScore(matchingColorScore * drones * others * float(scoreCashPair.score),
                    origin ? origin->object : nullptr);
    engine.AddCash(matchingColorCash * drones * others * scoreCashPair.cash);
    UIPanelChallengeConditionChecker::myInstance()->AddMatchingColor(matches);
}

// ---- Mistakes

void ComboBar::AddPenalty(SceneObject* origin, int penalty) {
    Play(AudioType::HO_SFX_DRN_Wrong_001);
    if (penalty >= 0) penalty = defaultPenalty;
    HOScriptableData::myInstance()->comboCounter = 0;
    ReduceCombo(penalty < -25 ? -5 : -1);
    CoreGameEngine::myInstance()->AddScore(float(penalty), origin);
}

// Of several combos only the highest one ends, but for -5, which ends the lowest besides.
void ComboBar::ReduceCombo(int currentStarRating) {
    if (currentStarRating == -5) LoseAllCombos();
    if (currentStarRating <= 4 && fireCombo > 0) {
        LoseCombo();
        fireStreak = fireCombo = 0;
    } else if (currentStarRating < 4 && waterCombo > 0) {
        LoseCombo();
        waterStreak = fireStreak = waterCombo = 0;
    } else if (currentStarRating <= 2 && purpleCombo > 0) {
        LoseAllCombos();
    }
    UpdateComboBox();
}

void ComboBar::LoseCombo() {
    UIPanelChallengeConditionChecker::myInstance()->AddComboLost(1);
}

void ComboBar::LoseAllCombos() {
    LoseCombo();
    HOScriptableData::myInstance()->comboCounter = 0;
    purpleStreak = waterStreak = fireStreak = purpleCombo = 0;
}

// ---- The box

void ComboBar::FadeBox(Color color) {
    boxFade.Kill();
    boxFade = ColorTo(ComboBoxImage, color, 0.5_s).SetRealTime();
}

void ComboBar::UpdateComboBox() {
    const Color colors[] = {Color_NoCombo, Color_purpleCombo, Color_WaterCombo, Color_FireCombo};
    HOScriptableData& data = *HOScriptableData::myInstance();
    ComboLabel->SetText(std::to_string(data.comboCounter) + "X");

    int state = fireStreak > 0 ? 3 : waterStreak > 0 ? 2 : purpleStreak > 0 ? 1 : 0;
    data.starRating = state > 0 ? state + 3 : 0;
    Color color = colors[state];
    if (state == 0) color.a = std::min(0.25f * float(data.comboCounter), 1.0f);
    if (state == 0 || state != currentCombo) FadeBox(color);
    currentCombo = state;
    for (int i = 0; i < int(boxStates.size()); ++i) boxStates[size_t(i)]->SetActive(i == state);
}
