#pragma once

#include "core/util/ObjectColorType.h"
#include "hidden_object/level/CoreGameEngine.h"
#include "hidden_object/level/LevelTutorials.h"
#include "platform/draw/Material.h"
#include "platform/draw/Sprite.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Text.h"

class ButtonBooster;
class ButtonHiddenObject;
class DragTranslateCustom;
class Drone;
class HiddenObject;
class PinchScaleCustom;
class Template;
class UIPanelChallengeConditionChecker;
struct LevelMenuChallengeDB;

// A hidden-object level: the picture with the things to find, the clock, and the ways it ends. Its module
// holds the units that play along: belt, drones, warehouse, combo bar, and the checker that judges.
//
// The files: GameHiddenObject.cpp sets it up and chooses the things, LevelPlay.cpp plays, LevelStealth.cpp
// hides the things, LevelEffects.cpp marks them, LevelTutorials.cpp has the tutorials.
class GameHiddenObject : public CoreGameEngine, public LevelTutorials {
public:
    CLASS(GameHiddenObject, CoreGameEngine)
    FIELDS(buttonHiddenObjectTemplate, textTimer, containerHiddenObjects, containerButtonHiddenObject,
           particleFlame, starObjects, mainCanvas, BoosterList, beltPool, droneList, TopBorder, BottomBorder,
           LeftBorder, RightBorder, readyText, SelectionFeedbackGO, WrongFeedbackGO, HighlightFeedbackGO,
           HighlightSelections, conditionChecker, pinchScaleController, dragController, DissolveMaterial,
           StealthMaterial, StealthSprite)
    OPTIONAL(buttonHiddenObjectTemplate, containerButtonHiddenObject, particleFlame)
    METHODS(UI_ButtonExitPressed, UI_ButtonGameExitPressed, UI_ButtonSuccessPressed, UI_ButtonExpandPressed,
            UI_ButtonSwitchPressed, UI_ButtonSoundPressed, UI_ButtonHint2)

    // ---- Its life, see CoreGameEngine
    void InitGame(Action OnModuleLoadingFinished, const std::optional<InitValues>& initValues) override;
    void StartGame() override;
    void GameOver() override;  // also more than once
    void ContinueAfterFail(bool addSeconds);
    void UI_ButtonExitPressed();
    void UI_ButtonGameExitPressed() { UI_ButtonExitPressed(); }
    void UI_ButtonSuccessPressed();
    void UI_ButtonExpandPressed();
    void UI_ButtonSwitchPressed() {}  // these three are free for controls to come
    void UI_ButtonSoundPressed() {}
    void UI_ButtonHint2() {}
    void OnPointerDown(PointerEvent event) override;
    void OnPointerUp(PointerEvent event) override;  // beside all things: a mistake
    void OnEventHintUsed();                         // the whole picture can be seen again

    // ---- How it stands
    int timeRemaining = 0;  // the clock; it counts up in levels without a time limit
    std::shared_ptr<LevelMenuChallengeDB> challenge;  // its row
    bool isDroneChallengeMode = false;                // the row leaves the drones unlocked
    std::vector<Ref<SceneObject>> collectedStars;     // each with a StarItem
    bool IsDragging = false, IsScaling = false;       // the picture moves: taps do not count

    // ---- The things of this play
    SceneObject* Content() const { return _gameHiddenObject; }  // the picture with them
    // All of them, by name. "Teacup (1)" is a Teacup.
    std::map<std::string, std::vector<HiddenObject*>> getHiddenObjects() const;
    static std::string ProcessName(const std::string& objectName);
    void AddGameHiddenObjectToPool(HiddenObject* item);
    void AddGameHiddenObjectToMemoryPool(HiddenObject* item);
    HiddenObject* GetAvailableHiddenObject();     // the belt takes it; null when there is no more
    void RemoveHiddenObject(HiddenObject* item);  // is done with
    void RemoveMemoryObjectFromList(HiddenObject* memoryObject);  // and its twin
    std::vector<Ref<HiddenObject>> GetAllHiddenObjects() const;   // that drones can reveal in stealth mode
    const std::vector<Ref<HiddenObject>>& GetAllMemoryObjects() const { return _memoryObjectsToFind; }
    void HideObjects();                // stealth mode begins, after "GO"; does nothing in the other levels
    void ReduceRemaining(int amount);  // of those to be dealt with; at 0 the level is judged
    int _numberObjectRemaining = 0;
    int _numberObjectSelected = 0;  // that the belt may still take

    // ---- Drones
    bool DronesLocked() const;
    Drone* GetSelectedOrFullestDrone();  // which the warehouse unloads
    Ref<Drone> currentlySelectedDrone;   // used last

    // ---- Marks in the picture, which move with it. They go back to the pool with Despawn.
    SceneObject* CreateSelectionItem(SceneObject* target, ObjectColorType colorType);
    SceneObject* CreateWrongFeedback(Vector3 worldPosition);
    SceneObject* CreateHighlightItem(SceneObject* target, ObjectColorType colorType);
    void ChangeHighlightColor(SceneObject* highlight, Color newColor);
    void ChangeHighlightColor(SceneObject* highlight, ObjectColorType newColor);
    void CreateGOSelection(SceneObject* target, int rating);  // 0 to 6

    // ---- Where a point of the screen lies in the level's world
    Vector3 getCanvasCoordinateFromVector3(Vector2 pixels) const;
    Vector3 getCanvasCoordinateFromScreenpoint(Vector2 screenPosition) const;  // from -0.5 to 0.5
    Vector3 getCanvasCoordinateFromPointerEventData(const PointerPress& press) const;

    // ---- Set by its template
    Ref<Text> textTimer, readyText;
    Ref<SceneObject> containerHiddenObjects;  // holds the picture; it is moved and zoomed
    Ref<ButtonHiddenObject> buttonHiddenObjectTemplate;
    Ref<SceneObject> containerButtonHiddenObject, particleFlame;
    Ref<Canvas> mainCanvas;
    std::vector<Ref<SceneObject>> starObjects;  // by StarRatings
    std::vector<Ref<ButtonBooster>> BoosterList;
    Ref<SceneObject> beltPool;  // where icons wait
    std::vector<Ref<Drone>> droneList;
    Ref<SceneObject> TopBorder, BottomBorder, LeftBorder, RightBorder;
    Ref<SceneObject> SelectionFeedbackGO, WrongFeedbackGO, HighlightFeedbackGO;
    std::vector<Ref<SceneObject>> HighlightSelections;  // by rating, 0 to 6
    Ref<UIPanelChallengeConditionChecker> conditionChecker;
    Ref<PinchScaleCustom> pinchScaleController;
    Ref<DragTranslateCustom> dragController;
    std::shared_ptr<Material> DissolveMaterial;  // of a thing in stealth
    std::shared_ptr<Material> StealthMaterial;   // of the overlay on all of them
    std::shared_ptr<Sprite> StealthSprite;

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override;
    void OnApplicationPause(bool paused) override;
    Routine GameLoop() override;
    Routine UpdateCycle() override;

private:
    using Things = std::vector<Ref<HiddenObject>>;

    // ---- Set-up
    void FollowGestures();
    void OnScaleStarted();
    void OnContentArrived(std::shared_ptr<Template> content);
    void PlaceBorders();
    void LoadGame();
    void MakeListButtons();
    void ChooseVariant(const std::vector<HiddenObject*>& variants);
    void ChoosePair(std::vector<HiddenObject*> variants);
    void KeepPairs(int count);
    Things TakeSpareThings();

    // ---- Play
    void SetClock(int seconds);
    void StepClock();
    bool IsWrongTap(const PointerPress& press) const;
    void AddClickPanelty(const PointerPress& press);
    int ReturnThings(int atMost);
    void ReturnThing(HiddenObject& thing);
    void HideObject(HiddenObject& thing);
    void AddStealthOverlay();
    bool CanReturn(const HiddenObject& thing) const;
    void OnBackKey();
    void TrackOnce(const std::string& step, const std::string& what) const;

    SceneObject* SpawnMark(SceneObject* original, const SceneObject& target);
    Routine RemoveMarkLater(Ref<SceneObject> mark);

    std::string IDGameHiddenObject;      // names the picture
    Ref<SceneObject> _gameHiddenObject;  // the picture
    Things _poolObjectToFind;
    Things _memoryObjectsToFind;  // both of each pair
    Things _removedObjects;       // taken from the pool, in this order
    std::vector<Ref<ButtonHiddenObject>> _listButtonHiddenObject;
    bool _isTimeAttackMode = false;
    double _gameTimer = 0;              // game time towards the next second of the clock
    Tween clockBeat;                    // in the last seconds
    Vector3 startPosition;              // of containerHiddenObjects, in its parent
    std::vector<PointerEvent> presses;  // on the picture
    bool isAway = false;                // the player has left the window
};

namespace G {
::GameHiddenObject* GameHiddenObject();  // the level that is loaded; null outside of one
}
