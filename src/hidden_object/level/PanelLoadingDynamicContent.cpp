#include "hidden_object/level/PanelLoadingDynamicContent.h"

#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(PanelLoadingDynamicContent)

PanelLoadingDynamicContent* PanelLoadingDynamicContent::myInstance() {
    return current;
}

void PanelLoadingDynamicContent::Awake() {
    StartButton->OnClick += {this, [] { G::CoreEngineLoader()->StartCurrentGameModule(); }};
    CancelButton->OnClick += {this, [] { G::CoreEngineLoader()->UnloadGameEngine(); }};
    if (ResetButton) ResetButton->OnClick += {this, [] { G::CoreEngineLoader()->ResetCurrentGameModule(); }};
}

void PanelLoadingDynamicContent::OnEnable() {
    current = this;
    StartLoading();
}

void PanelLoadingDynamicContent::StartLoading() {
    SetStartVisible(false);
    SetProgress(0);
    ShowGoals();
}

// The first of these settings that a level has decides.
static const char* HowToPlay(const Table<LevelMenuChallengePassConditionDB>& conditions) {
    struct Way {
        std::string_view setting, value;
        const char* text;
    };
    constexpr Way ways[] = {
        {"GameMode", "SeekAndDestroy", "Level_HowToUnveil"},
        {"GameMode", "Memory", "Level_HowToPair"},
        {"DronesLocked", "1", "Level_HowToFind"},
        {"DroneAutomation", "1", "Level_HowBirdsHelp"},
    };
    for (const Way& way : ways)
        for (const auto& condition : conditions)
            if (condition->ConditionType == way.setting && condition->ConditionValue == way.value)
                return way.text;
    return "Level_HowToLoad";
}

void PanelLoadingDynamicContent::ShowGoals() {
    const CoreEngineLoader& loader = *G::CoreEngineLoader();
    if (!loader.currentChallengeDB) return;
    const LevelMenuChallengeDB& level = *loader.currentChallengeDB;
    auto conditions = UIPanelChallengeConditionChecker::ConditionsOf(level, loader.initVals);
    howToPlay->SetText(HowToPlay(conditions));
    // Whoever comes from the ladder has just read there what is to be reached.
    std::erase_if(conditions, [&](const auto& condition) {
        return condition->ConditionType == "GameMode" ||
               (!loader.initVals && condition->ConditionType == level.MainConditionType);
    });
    goals->SetConditions(conditions, level, true);
    if (loader.initVals || !loader.currentChallengeSave) return;
    G::TableLocalization()->SetStringFormat(
        levelText, {"String-Level", "LEVEL {0}", {loader.currentChallengeSave->Level}});
}

void PanelLoadingDynamicContent::SetProgress(float progress) {
    progressImage->fillAmount = progress;
    progressText->SetText(std::to_string(int(progress * 100)) + "%");
}

void PanelLoadingDynamicContent::LoadingFinished() {
    SetProgress(1);
    SetStartVisible(true);
}

void PanelLoadingDynamicContent::SetStartVisible(bool isActive) {
    StartButton->object->SetActive(isActive);
    loadingImage->SetActive(!isActive);
    progressBar->SetActive(!isActive);
}
