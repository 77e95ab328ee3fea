#pragma once

#include <map>

#include "core/records/db/LadderRows.h"
#include "core/util/ObjectColorType.h"
#include "hidden_object/level/CoreGameEngine.h"
#include "hidden_object/level/objectives/LevelOutcome.h"
#include "hidden_object/level/objectives/PanelLevelFailed.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionCollection.h"
#include "platform/ui/Image.h"
#include "saves/DataManager.h"

class GameHiddenObject;
class StarItem;

// Judges a level while it is played: whether it is won or lost is decided once. It then counts the seconds
// left and opens the result, or shows what the player can do about the failure.
//
// The units report what happens through the Add operations.
class UIPanelChallengeConditionChecker : public UIPanel {
public:
    CLASS(UIPanelChallengeConditionChecker, UIPanel)
    FIELDS(objectives, canvasGroup, FinishButton, FinalSuccessPanel, BrilliantPanel, FailedPanel)
    OPTIONAL(canvasGroup)

    static UIPanelChallengeConditionChecker* myInstance();  // null outside of a level

    // ---- For each play. A dialogue brings its own conditions.
    void Init(std::shared_ptr<LevelMenuChallengeDB> newChallenge, GameHiddenObject* level,
              const std::optional<InitValues>& customConditions);
    static Table<LevelMenuChallengePassConditionDB> ConditionsOf(
        const LevelMenuChallengeDB& challenge, const std::optional<InitValues>& customConditions);
    void HideEndPanels();

    // ---- Judging
    int CheckConditions();                  // decides when it can
    bool AreMainConditionsSucceed() const;  // none has failed
    int CheckCondition(ConditionType type, bool mainConditionsDone, bool isRewardCondition);
    bool IsBonusEarned();
    float CalculateStarRating() const;  // of the stars in this level, 0 to 1; not a number without any
    static float CalculateStarRating(const std::vector<StarItem*>& stars);
    // The ratings from which a level has the stars Grey to Fire.
    static constexpr float StarsFrom[] = {0, 1 / 3.f, 1 / 2.f, 2 / 3.f, 5 / 6.f, 1};
    int GetObjectsSelected() const;  // the goal; 0 when there is none
    int MissingThings() const;       // that have to be found at least until all goals are reached
    bool IsTimeUp() const;           // never in levels without a time limit

    // ---- What happens in the level
    void AddObjectsSelected(int amount) { Add(ConditionType::ObjectsSelected, amount); }
    void AddWarehouseObject(int amount) { Add(ConditionType::ObjectsInWarehouse, amount); }
    void AddMatchingColor(int amount) { Add(ConditionType::ObjectsCorrectColor, amount); }
    void AddMistake(int amount) { Add(ConditionType::ClickMistakesAllowed, amount); }
    void AddMissedObject(int amount) { Add(ConditionType::MissedBeltObjectsAllowed, amount); }
    void AddHintsUsed(int amount) { Add(ConditionType::MaxHintsAllowed, amount); }
    void AddComboLost(int amount) { Add(ConditionType::ComboMistakesAllowed, amount); }
    void RegisterColor(ObjectColorType color);
    void SetScore(float amount);
    void SetCash(float amount);

    // ---- The ends
    void ShowFinalSuccess();            // once for each decision
    bool ContinueGivesSeconds() const;  // else things to find
    void ContinueAfterFail();           // the player has paid for it

    struct Condition {
        std::string goal, value = "0";  // texts, as the database has them
        int status = 0;                 // -1 failed, 0 pending, 1 met
    };
    using Conditions = std::map<ConditionType, Condition>;
    Conditions conditions, bonusConditions;                      // to pass, and for the bonus
    Table<LevelMenuChallengePassConditionDB> currentConditions;  // as the level or its dialogue has them
    // Null for levels of a dialogue. The loader's own changes when the player looks at other levels in the
    // chapter's popup.
    std::shared_ptr<LevelMenuChallengeSave> save;
    LevelOutcome outcome;                               // what winning it has brought
    ObjectColorType lastColor = ObjectColorType::None;  // picked before
    bool decisionMade = false;
    bool IsCustomHO = false;  // the level belongs to a dialogue

    // ---- Set by its template
    Ref<UIPanelChallengeConditionCollection> objectives;
    Ref<CanvasGroup> canvasGroup;  // of the level's controls, which an end blocks
    Ref<Button> FinishButton;      // ends a level that is won while there are things left
    Ref<SceneObject> FinalSuccessPanel, BrilliantPanel;
    Ref<PanelLevelFailed> FailedPanel;

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void CapGoals(const Table<LevelMenuChallengeConditionDB>& rows) const;
    Conditions Read(const Table<LevelMenuChallengeConditionDB>& rows) const;
    // As a Condition's status.
    int Evaluate(ConditionType type, const Condition& condition, bool mainConditionsDone) const;
    int MissingThings(ConditionType type, const Condition& condition) const;
    int MissingStars(float goal) const;
    void Add(ConditionType type, int amount);
    void SetValue(ConditionType type, const std::string& value);
    void ShowStatus(ConditionType type);

    // The ends (CheckerEnds.cpp)
    void ShowFinalFail();
    void KeepOutcome();
    Routine FinalSuccessAnim();
    void ShowResult();
    void SetLevelInput(bool isAllowed);

    std::shared_ptr<LevelMenuChallengeDB> challenge;
    Ref<GameHiddenObject> hiddenObject;
    int colorsInRow = 0;
    bool successStarted = false;  // in this play
};
