/*
 * Runs a hidden-object level, from the fetching of its picture to the choice and handing out of
 * its things. InitGame loads the level's data and requests the picture, and OnContentArrived
 * places it and reports that loading is finished. LoadGame needs that picture: it sorts the things
 * in it into those to find, decoys and hidden ones. During play the units draw on these lists, and
 * ReduceRemaining has the conditions checked when nothing remains.
 */
#include "hidden_object/level/GameHiddenObject.h"

#include <algorithm>

#include "backend/AssetBundleManager.h"
#include "core/records/db/LadderRows.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/level/DragTranslateCustom.h"
#include "hidden_object/level/EngineLoaderUIManager.h"
#include "hidden_object/level/HOScriptableData.h"
#include "hidden_object/level/PinchScaleCustom.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "hidden_object/level/things/ButtonHiddenObject.h"
#include "hidden_object/level/things/HiddenObject.h"
#include "hidden_object/level/units/ButtonBooster.h"
#include "hidden_object/level/units/ConveyorBelt.h"
#include "hidden_object/level/units/Drone.h"
#include "hidden_object/level/units/Score.h"
#include "menus/UIManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/base/Time.h"
#include "platform/text/Random.h"

REGISTER_CLASS(GameHiddenObject)

GameHiddenObject* G::GameHiddenObject() {
    // Null as well when the current level is of another kind.
    return dynamic_cast<::GameHiddenObject*>(CoreGameEngine::myInstance());
}

// ---- The module comes

void GameHiddenObject::OnEnable() {
    conditionChecker->HideEndPanels();
    startPosition = containerHiddenObjects->LocalPosition();
    G::UI()->AddAndroidQueue({this, &Self::OnBackKey});
    // The base call hands the module to the loader, so it comes last, when the start position and
    // the back key are in place.
    Super::OnEnable();
}

void GameHiddenObject::InitGame(Action OnModuleLoadingFinished, const std::optional<InitValues>& initValues) {
    Super::InitGame(std::move(OnModuleLoadingFinished), initValues);
    G::UI()->gameHiddenObject = this;
    FollowGestures();

    HOScriptableData& data = *HOScriptableData::myInstance();
    data.OnHintUsed += {this, &Self::OnEventHintUsed};
    data.ResetHOData();
    data.LoadData(initValues);

    if (auto& row = G::CoreEngineLoader()->currentChallengeDB) IDGameHiddenObject = row->CoreEngineParameters;
    // The dialogue's value wins over that of the challenge row; with neither, IDGameHiddenObject
    // stays as it was.
    if (initValues && initValues->contains("CoreEngineParameters"))
        IDGameHiddenObject = initValues->at("CoreEngineParameters");
    Callback<float> onProgress;
    if (auto panel = PanelLoadingDynamicContent::myInstance()) {
        panel->ShowRoom(IDGameHiddenObject);
        onProgress = {panel, &PanelLoadingDynamicContent::SetProgress};
    }
    // The level may be gone when the picture arrives, hence the weak look at it and the copy of
    // the name. The bundle is kept if another hidden-object level is current, which may need the
    // same picture.
    auto onFetched = [level = Ref<::GameHiddenObject>(this),
                      picture = IDGameHiddenObject](std::shared_ptr<Template> content) {
        if (level)
            level->OnContentArrived(content);
        else if (!G::GameHiddenObject())
            G::AssetBundle()->UnloadDependency(picture);  // the player did not want to wait
    };
    G::AssetBundle()->FetchAssetAsync<Template>(IDGameHiddenObject, onFetched, onProgress);
    G::Tutorial().CheckTutorialSequence();
}

void GameHiddenObject::FollowGestures() {
    dragController->OnDragStarted += {this, [this] { IsDragging = true; }};
    dragController->OnDragEnded += {this, [this] { IsDragging = false; }};
    pinchScaleController->OnScaleStarted += {this, &Self::OnScaleStarted};
    pinchScaleController->OnScaleEnded += {this, [this] { IsScaling = false; }};
}

void GameHiddenObject::OnContentArrived(std::shared_ptr<Template> content) {
    if (!content) {
        CDebug::LogError("Fetch hiddenobject ", IDGameHiddenObject, " couldn't be loaded..");
        return;
    }
    _gameHiddenObject = Instantiate(content, containerHiddenObjects);
    PlaceBorders();
    if (auto loaderUI = EngineLoaderUIManager::myInstance()) loaderUI->LoadingFinished();
    // Comes last: whoever waits for it may start the level, and LoadGame needs the picture in
    // place.
    OnLoadingFinished();
}

// The borders were authored around the screen; from now on they lie on the picture's edges.
void GameHiddenObject::PlaceBorders() {
    for (SceneObject* border : {TopBorder, BottomBorder, LeftBorder, RightBorder}) {
        border->SetParent(_gameHiddenObject);
        Vector2 position = border->AnchoredPosition();
        bool isHorizontal = border == TopBorder || border == BottomBorder;
        // Only the axis across the edge is zeroed: a top border at (12, 40) goes to (12, 0), a
        // left one at (-30, 5) to (0, 5).
        border->SetAnchoredPosition(isHorizontal ? Vector2{position.x, 0} : Vector2{0, position.y});
    }
}

void GameHiddenObject::OnDisable() {
    Time::SetScale(1);  // it may stand still, or run faster, for a booster of this level
    if (UIManager* ui = G::UI()) ui->RemoveAndroidQueue({this, &Self::OnBackKey});
}

void GameHiddenObject::OnDestroy() {
    CDebug::Log("DESTROYING HO SCENE");
    AssetBundleManager* bundles = G::AssetBundle();
    // Without a picture there is nothing to release here; a fetch that ends after the level is
    // gone is dealt with by the callback in InitGame.
    if (bundles && _gameHiddenObject) bundles->UnloadDependency(IDGameHiddenObject);
}

// ---- The things of this play

std::string GameHiddenObject::ProcessName(const std::string& objectName) {
    // "lamp (2)" and "lamp" both give "lamp", which makes them variants of one thing. Without " ("
    // the whole name is kept.
    return objectName.substr(0, objectName.find(" ("));
}

// Searches the picture level by level and groups the things by processed name. The list of layers
// grows during the walk, hence the index. What lies beneath a found thing is not searched.
std::map<std::string, std::vector<HiddenObject*>> GameHiddenObject::getHiddenObjects() const {
    std::map<std::string, std::vector<HiddenObject*>> things;
    std::vector<SceneObject*> layers{_gameHiddenObject};
    for (size_t i = 0; i < layers.size(); ++i)
        for (SceneObject* child : layers[i]->Children())
            if (auto thing = child->GetComponent<HiddenObject>())
                things[ProcessName(child->name)].push_back(thing);
            else
                layers.push_back(child);
    return things;
}

void GameHiddenObject::LoadGame() {
    HOScriptableData& data = *HOScriptableData::myInstance();
    data.PostDataLoad();
    data.InitDronesHO(droneList);
    MakeListButtons();

    _gameHiddenObject->SetActive(true);
    bool isMemory = data.gameMode == GameMode::Memory;
    for (auto& [name, variants] : getHiddenObjects())
        isMemory ? ChoosePair(variants) : ChooseVariant(variants);

    // With 30 things in the pool, 20 available and 25 shown, 10 are spare: 5 of them come back as
    // disabled decoys and 5 stay hidden. A negative difference gives no decoys.
    Things spare = TakeSpareThings();
    int decoys = challenge->NumberObjectsShown - challenge->NumberObjectsAvailable;
    for (int i = 0; i < std::min(decoys, int(spare.size())); ++i) {
        spare[size_t(i)]->Show();
        spare[size_t(i)]->Disable();
    }
    if (isMemory) KeepPairs(conditionChecker->GetObjectsSelected());

    // GetAvailableHiddenObject takes the first free thing, so this order is the one in which
    // things are asked for.
    Random::Shared().Shuffle(_poolObjectToFind);
    // KeepPairs has left both twins in the list, so 12 entries count as 6.
    size_t count = isMemory ? _memoryObjectsToFind.size() / 2 : _poolObjectToFind.size();
    _numberObjectRemaining = _numberObjectSelected = int(count);
    if (Score* score = Score::myInstance()) score->SetRemaining(_numberObjectRemaining);
    SetClock(std::max(challenge->TimeLimitSeconds, 0));
}

void GameHiddenObject::MakeListButtons() {
    if (!buttonHiddenObjectTemplate) return;
    // Adds just the buttons that are missing, so a repeated call does not double them.
    while (int(_listButtonHiddenObject.size()) < ConveyorBelt::myInstance()->capacity)
        _listButtonHiddenObject.push_back(
            Instantiate(buttonHiddenObjectTemplate, containerButtonHiddenObject.Get()));
}

// One variant at random is played and the others are hidden. The groups come from
// getHiddenObjects, so they hold at least one thing.
void GameHiddenObject::ChooseVariant(const std::vector<HiddenObject*>& variants) {
    HiddenObject* chosen = variants[size_t(Random::Shared().Range(0, int(variants.size())))];
    for (HiddenObject* variant : variants)
        if (variant != chosen) variant->Hide();
    chosen->Init();
    AddGameHiddenObjectToPool(chosen);
}

// What has no twin stays as a part of the picture.
void GameHiddenObject::ChoosePair(std::vector<HiddenObject*> variants) {
    if (variants.size() == 1) return variants[0]->Disable();

    Random::Shared().Shuffle(variants);
    // After the shuffle the first two become twins and further ones are hidden. One twin is listed
    // for now; KeepPairs reaches the other through _memoryPair.
    variants[0]->SetPair(variants[1]);
    variants[1]->SetPair(variants[0]);
    for (size_t i = 0; i < variants.size(); ++i) i < 2 ? variants[i]->Init() : variants[i]->Hide();
    _memoryObjectsToFind.push_back(variants[0]);
}

// From one of each pair to both of those that this play needs.
void GameHiddenObject::KeepPairs(int count) {
    Random::Shared().Shuffle(_memoryObjectsToFind);
    while (int(_memoryObjectsToFind.size()) > count) {
        HiddenObject* spare = _memoryObjectsToFind.back();
        _memoryObjectsToFind.pop_back();
        spare->_memoryPair->Hide();
        spare->Hide();
    }
    // Counts down from the size before the twins are added, so the new entries are not visited. Of
    // 5 pairs with a count of 3, two are hidden and the list ends with 6 things.
    for (size_t i = _memoryObjectsToFind.size(); i-- > 0;)
        _memoryObjectsToFind.push_back(_memoryObjectsToFind[i]->_memoryPair);
}

GameHiddenObject::Things GameHiddenObject::TakeSpareThings() {
    Things spare;
    Random::Shared().Shuffle(_poolObjectToFind);
    // The shuffled pool is cut from its end down to NumberObjectsAvailable; a smaller pool loses
    // nothing.
    while (int(_poolObjectToFind.size()) > challenge->NumberObjectsAvailable) {
        spare.push_back(_poolObjectToFind.back());
        _poolObjectToFind.pop_back();
        spare.back()->Hide();
    }
    _removedObjects = spare;
    return spare;
}

// ---- What the units ask for

static void AddOnce(std::vector<Ref<HiddenObject>>& things, HiddenObject* item) {
    if (std::find(things.begin(), things.end(), item) == things.end()) things.push_back(item);
}

// Together with RemoveHiddenObject this keeps a thing in either the pool or the removed list, and
// no more than once.
void GameHiddenObject::AddGameHiddenObjectToPool(HiddenObject* item) {
    AddOnce(_poolObjectToFind, item);
    std::erase(_removedObjects, item);
}

void GameHiddenObject::AddGameHiddenObjectToMemoryPool(HiddenObject* item) {
    AddOnce(_memoryObjectsToFind, item);
}

// Hands out a thing and takes it from the pool, so the next call gives another one. Null when none
// is to be selected or none is free.
HiddenObject* GameHiddenObject::GetAvailableHiddenObject() {
    if (_numberObjectSelected == 0) return nullptr;
    auto isFree = [](const Ref<HiddenObject>& thing) { return !thing->isFounded && !thing->isSelected; };
    auto found = std::find_if(_poolObjectToFind.begin(), _poolObjectToFind.end(), isFree);
    if (found == _poolObjectToFind.end()) return nullptr;

    // Copied out first, as the removal makes the iterator invalid.
    HiddenObject* thing = *found;
    RemoveHiddenObject(thing);
    return thing;
}

void GameHiddenObject::RemoveHiddenObject(HiddenObject* item) {
    AddOnce(_removedObjects, item);
    std::erase(_poolObjectToFind, item);
}

void GameHiddenObject::RemoveMemoryObjectFromList(HiddenObject* memoryObject) {
    // The twin goes only if the thing itself was listed, so a second call for either of them
    // changes nothing.
    if (std::erase(_memoryObjectsToFind, memoryObject))
        std::erase(_memoryObjectsToFind, memoryObject->_memoryPair);
}

// Returns a copy, so a caller can remove things from the lists while walking it. In memory mode it
// holds both twins.
std::vector<Ref<HiddenObject>> GameHiddenObject::GetAllHiddenObjects() const {
    bool isMemory = HOScriptableData::myInstance()->gameMode == GameMode::Memory;
    return isMemory ? _memoryObjectsToFind : _poolObjectToFind;
}

void GameHiddenObject::ReduceRemaining(int amount) {
    _numberObjectRemaining -= amount;
    if (Score* score = Score::myInstance()) score->SetRemaining(_numberObjectRemaining);
    // Running below zero counts as done too, but a level that has been stopped is not checked any
    // more.
    if (_numberObjectRemaining <= 0 && isStarted) conditionChecker->CheckConditions();
}

// ---- Drones

bool GameHiddenObject::DronesLocked() const {
    // The first drone speaks for all; an empty list counts as not locked.
    return !droneList.empty() && droneList[0]->isLocked;
}

// A selected drone that is loaded and not busy wins; otherwise the fullest ready one is sought and
// selected. The list must not be empty.
Drone* GameHiddenObject::GetSelectedOrFullestDrone() {
    auto isReady = [](const Drone& drone) { return !drone.items.empty() && !drone.isBusy; };
    if (currentlySelectedDrone && isReady(*currentlySelectedDrone)) return currentlySelectedDrone;

    Drone* best = droneList[0];
    for (Drone* drone : droneList) {
        if (drone == best || drone->isLocked || !isReady(*drone)) continue;
        // A busy first drone with 6 items yields to a ready one with 3, which then yields only to
        // a fuller one. If no other is ready the first stays, even when empty or busy, so the
        // caller has to look.
        if (best->items.size() < drone->items.size() || best->isBusy) best = drone;
    }
    if (best != currentlySelectedDrone) best->SelectDrone();
    return best;
}
