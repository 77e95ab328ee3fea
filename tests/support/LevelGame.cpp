/*
 * Builds a small playable hidden-object level for tests, with a module written as JSON text and a
 * generated picture. LoadLevel puts the conditions into the game database, makes the picture's
 * bundle, hands the row to the loader, instantiates the module and waits for the picture.
 * BeginLevel starts that module and runs frames until the start text has gone. The other methods
 * read or tap the running level through the engine's global instances, so they need a loaded
 * level, and those that use the belt need a begun one.
 */
#include "support/LevelGame.h"

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "hidden_object/level/units/ConveyorBelt.h"
#include "hidden_object/level/units/ConveyorBeltItem.h"
#include "platform/draw/Camera.h"
#include "saves/DataManager.h"
#include "support/DeviceBundle.h"

// In the places that the game's own module has, without looks.
static const char* const Module = R"({
"Canvas": { "mode": "Camera" },
"GameHiddenObject": {
    "pinchScaleController": "containerHiddenObjects", "dragController": "containerHiddenObjects",
    "droneList": ["Cyan", "Yellow", "Magenta"], "BoosterList": [],
    "starObjects": ["star0", "star1", "star2", "star3", "star4", "star5"],
    "SelectionFeedbackGO": "mark", "WrongFeedbackGO": "mark", "HighlightFeedbackGO": "mark",
    "HighlightSelections": ["mark", "mark", "mark", "mark", "mark", "mark", "mark"]
},
"children": [
    { "name": "FrameTransform", "at": "stretch", "margins": [130, 170, 220, 100], "children": [
        { "name": "fit", "size": [1600, 800], "children": [
            { "name": "containerHiddenObjects", "size": [1600, 800],
              "PinchScaleCustom": { "FrameTransform": null }, "DragTranslateCustom": { "FrameTransform": null } }
        ] },
        { "name": "TopBorder", "at": "top" }, { "name": "BottomBorder", "at": "bottom" },
        { "name": "LeftBorder", "at": "left" }, { "name": "RightBorder", "at": "right" }
    ] },
    { "name": "belt", "at": "stretchBottom", "size": [0, 170], "Image": {}, "ConveyorBelt": {
        "RatingPositions": ["rating0", "rating1", "rating2", "rating3", "rating4", "rating5"] }, "children": [
        { "name": "ConveyorBeltLayoutGroup", "size": [900, 150], "RowGroup": {} },
        { "name": "HintPanelButton", "at": "right", "size": [150, 150], "Image": {}, "Button": {}, "children": [
            { "name": "HintText", "Text": "" }, { "name": "hintInfinityIcon" }, { "name": "hintIcon", "Image": {} }] },
        { "name": "ProgressRect", "at": "top", "size": [900, 20], "children": [
            { "name": "rating0" }, { "name": "rating1" }, { "name": "rating2" }, { "name": "rating3" },
            { "name": "rating4" }, { "name": "rating5" }, { "name": "ProgressPosition" }] },
        { "name": "LightningStrike", "active": false },
        { "name": "Frost", "active": false, "Image": { "tapTarget": false } }
    ] },
    { "name": "beltPool", "at": "bottom" },
    { "name": "drones", "at": "right", "pos": [-110, 50], "children": [
        { "name": "Cyan", "pos": [0, 300], "size": [180, 180], "Image": {}, "children": [DRONE], "Drone": { "colorType": "Cyan" } },
        { "name": "Yellow", "pos": [0, 100], "size": [180, 180], "Image": {}, "children": [DRONE], "Drone": { "colorType": "Yellow" } },
        { "name": "Magenta", "pos": [0, -100], "size": [180, 180], "Image": {}, "children": [DRONE], "Drone": { "colorType": "Magenta" } },
        { "name": "warehouse", "pos": [0, -300], "size": [180, 180], "Image": {}, "Warehouse": {}, "children": [
            { "name": "amountText", "Text": "" }, { "name": "ProcessingBar", "Image": { "tapTarget": false } },
            { "name": "lockedImage" }, { "name": "hintingObject" }] }
    ] },
    { "name": "top", "at": "stretchTop", "size": [0, 100], "Score": { "ScoreIndicatorTemplate": "indicator" }, "children": [
        { "name": "ScoreText", "Text": "" }, { "name": "ItemsRemainingText", "Text": "" },
        { "name": "textTimer", "Text": "" },
        { "name": "combo", "ComboBar": {
            "purpleExplosions": ["mark"], "waterExplosions": ["mark"], "fireExplosions": ["mark"] }, "children": [
            { "name": "ComboBoxImage", "Image": { "tapTarget": false } }, { "name": "ComboLabel", "Text": "" }] }
    ] },
    { "name": "readyText", "Text": "", "active": false },
    { "name": "conditionChecker", "template": "Level/Checker" },
    { "name": "originals", "active": false, "children": [
        { "name": "mark" },
        { "name": "indicator", "Text": "", "ScoreIndicator": {} },
        STARS
    ] }
]
})";

// Searches from the start again after each replacement, until the word is gone. So `by` must not
// contain `word`, or the loop would never end.
static void Replace(std::string& text, const std::string& word, const std::string& by) {
    for (size_t at; (at = text.find(word)) != text.npos;) text.replace(at, word.size(), by);
}

// Fills the two placeholders of the module text. Each star object is named by the number of its
// enum value, because `starObjects` in the module refers to them by such names, from star0 to
// star5.
static std::string ModuleText() {
    std::string text = Module, stars;
    for (StarRatings star : EnumValues<StarRatings>())
        if (star != StarRatings::Null)
            stars += R"({ "name": "star)" + std::to_string(int(star)) + R"(", "StarItem": { "starType": ")" +
                     EnumName(star) + R"(" } },)";
    // Each star ends with a comma, but STARS is the last entry of its JSON list, so the final
    // comma has to go.
    stars.pop_back();
    Replace(text, "STARS", stars);
    // The word includes the closing bracket, so the new text has to bring its own. The three
    // drones get the same children, and the unit scripts find these by name.
    Replace(text, "DRONE]", R"({ "name": "DroneImage", "Image": { "tapTarget": false } },
        { "name": "UnloadBar", "Image": { "tapTarget": false } }, { "name": "DroneSelectedIcon", "Image": { "tapTarget": false } },
        { "name": "amountText", "Text": "" }, { "name": "lockedImage" },
        { "name": "boltTemplate" }, { "name": "RocketExplosion" }])");
    return text;
}

// Four columns of things, 300 apart.
static void MakePicture() {
    // The entries are collected as JSON text, and `place` counts them over all rows.
    std::string things;
    int place = 0;
    for (std::string name : {"Apple", "Bell", "Candle", "Candle (1)", "Drum", "Egg", "Fan", "Globe", "Hat",
                             "Ink", "Jug", "Key", "Key (1)", "Teacup", "Teacup (1)", "Teacup (2)", "Lamp"}) {
        // Six things to a row, 250 apart both ways and centred on the picture. The first stands at
        // (-625, -250); Lamp, at place 16, has column 4 and row 2 and so stands at (375, 250).
        // With a size of 100 they all stay inside the picture's 1600 by 800.
        Vector2 at{float(place % 6) * 250 - 625, float(place / 6) * 250 - 250};
        things +=
            (place++ ? "," : "") + (R"({ "name": ")" + name + R"(", "pos": [)") + std::to_string(at.x) + "," +
            std::to_string(at.y) +
            R"(], "size": [100, 100], "Image": {}, "BoxCollider": {}, "HiddenObject": { "conveyorBeltTemplate": "template:Level/BeltIcon" } })";
    }
    // The bundle has the name that the default row gives in CoreEngineParameters. A test that puts
    // another name there needs a bundle of its own, as this one is made under the same name each
    // time.
    MakeDeviceBundle("test-picture", {{"templates/test-picture.json",
                                       R"({ "size": [1600, 800], "children": [
        { "name": "B-room", "size": [2080, 1200], "Image": {} }, { "name": "B-shelf", "children": [)" +
                                           things + "] }] }"}});
}

// Empties the whole table first, so conditions of other levels go too. The new ones are tied to
// the chapter and level that `row` has at this moment; change those before the call, or the
// conditions belong to another level. The values stay text, as in the table.
void LevelGame::SetConditions(const Conditions& conditions) const {
    auto& passConditions = G::GameDB().DB->LevelMenuChallengePassConditions;
    passConditions.clear();
    for (const auto& [type, value] : conditions)
        passConditions.push_back(std::make_shared<LevelMenuChallengePassConditionDB>(
            LevelMenuChallengePassConditionDB{.ChapterId = row.ChapterId,
                                              .Level = row.Level,
                                              .ConditionType = type,
                                              .ConditionValue = value}));
}

// The conditions and the bundle come first, because the loader and the module work from them. It
// can be called again in the same game for another level.
void LevelGame::LoadLevel(const Conditions& conditions, std::optional<InitValues> initValues) {
    SetConditions(conditions);
    MakePicture();
    // A camera that is already there, for instance from an earlier load, is used again.
    if (!Camera::Main()) {
        auto camera = SceneObject::Create("Main Camera")->AddComponent<Camera>();
        camera->object->tag = "MainCamera";
        camera->orthographicSize = 5;
    }
    CoreEngineLoader& loader = *G::CoreEngineLoader();
    // The loader gets a copy of `row`, so changing `row` afterwards has no effect until the next
    // load.
    loader.SetChallenge(User().GetLevelMenuChallengeSave(row.ChapterId, row.Level),
                        std::make_shared<LevelMenuChallengeDB>(row));
    loader.initVals = initValues;
    // When a test loads a second level, the engine of the first is destroyed before the new module
    // is instantiated.
    if (CoreGameEngine* former = CoreGameEngine::myInstance()) former->object->Destroy();
    Instantiate(Template::Read(ModuleText(), "TestLevel"))->name = "TestLevel";
    // The picture arrives only after some frames. Throwing here makes a test fail at the cause,
    // not later at some missing thing.
    if (!RunUntil([&] { return Level().Content(); })) throw std::runtime_error("the picture does not come");
}

void LevelGame::StartLevel(const Conditions& conditions, std::optional<InitValues> initValues) {
    LoadLevel(conditions, std::move(initValues));
    BeginLevel();
}

// Needs LoadLevel before it, since the loader starts the module that was prepared there.
void LevelGame::BeginLevel() {
    G::CoreEngineLoader()->StartCurrentGameModule();
    // The ready text is inactive in the module text, so without a frame in between, the wait below
    // could end before the start has shown it.
    Frame();
    if (!RunUntil([&] { return !Level().readyText->object->IsActive(); }))
        throw std::runtime_error("the level does not begin");
    // One more frame after the text has gone, so that the level has acted on its start when the
    // test goes on.
    Frame();
}

// Compares the name of the group, not that of the object. Thing("Teacup") therefore gives
// whichever variant in the Teacup group is active, the first if there are several. It throws when
// the name is unknown and also when no variant of it is active.
HiddenObject& LevelGame::Thing(const std::string& name) const {
    for (const auto& [group, variants] : Level().getHiddenObjects())
        for (HiddenObject* thing : variants)
            if (group == name && thing->object->IsActive()) return *thing;
    throw std::runtime_error(name + " is not in play");
}

// Looks up place 0 anew for each tap, because the belt changes when a thing is found. If the belt
// runs empty before `count` is reached, OnBelt throws. Zero taps nothing.
void LevelGame::Find(int count) {
    while (count-- > 0) TapAt(*OnBelt(0).object);
}

// Places count from 0 and must not be negative. With three items on the belt, 2 is the last valid
// place and 3 throws.
HiddenObject& LevelGame::OnBelt(int place) const {
    auto& belt = ConveyorBelt::myInstance()->conveyorbeltItems;
    if (place >= int(belt.size())) throw std::runtime_error("the belt has no such place");
    return *belt[size_t(place)]->hiddenObject;
}

// The checker holds its value as text, which is read as a whole number here. A condition that the
// level does not have makes at() throw, so a test cannot mistake it for a count of 0.
int LevelGame::Counted(ConditionType type) const {
    return std::stoi(Level().conditionChecker->conditions.at(type).value);
}
