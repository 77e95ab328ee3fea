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

void PanelLoadingDynamicContent::ShowGoals() {
    const CoreEngineLoader& loader = *G::CoreEngineLoader();
    if (!loader.currentChallengeDB) return;
    goals->SetConditions(
        UIPanelChallengeConditionChecker::ConditionsOf(*loader.currentChallengeDB, loader.initVals),
        *loader.currentChallengeDB, true);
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
