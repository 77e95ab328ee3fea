/*
 * Checks loading, joining and unloading scenes through the order of the hooks and events they
 * cause. The fixture writes two scenes into the test's own content folder and subscribes to the
 * events; each event adds the hooks logged since the previous one to a single text. Load runs
 * frames until the operation is done and returns that text, so one comparison covers hooks and
 * events together.
 */
#include <gtest/gtest.h>

#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/object/Scenes.h"
#include "support/HookLog.h"
#include "support/TestGame.h"

namespace {

class ScenesTest : public testing::Test {
protected:
    ScenesTest() {
        Folders::Content() = (game.folder / "content").string();
        WriteScene("one", R"([{"name": "a", "HookLog": {}}, {"name": "b", "HookLog": {}}])");
        WriteScene("two", R"([{"name": "c", "HookLog": {}}])");
        HookLog::actions.clear();
        HookLog::Take();
        // The handler uses load, so the event may not fire before Scenes::Load has returned and
        // load is assigned. The operation counts as done only after the handlers have run.
        Scenes::OnLoaded() += [this](Scene* scene, LoadMode mode) {
            Note("loaded:" + scene->Name() + (mode == LoadMode::Add ? "+" : ""));
            EXPECT_FALSE(load->IsDone());
        };
        Scenes::OnUnloaded() += [this](Scene* scene) { Note("unloaded:" + scene->Name()); };
    }
    ~ScenesTest() override { HookLog::actions.clear(); }

    void WriteScene(const std::string& name, const std::string& text) {
        Files::Write(Folders::Content() + "/scenes/" + name + ".json", text);
    }
    void Note(const std::string& event) { events += HookLog::Take() + " " + event + " "; }

    // Loads it to the end, and gives the hooks and events that ran.
    std::string Load(const std::string& name, LoadMode mode = LoadMode::Replace) {
        events.clear();
        load = Scenes::Load(name, mode);
        EXPECT_FALSE(load->IsDone());
        EXPECT_TRUE(game.RunUntil([&] { return load->IsDone(); }));
        return events;
    }

    TestGame game;
    std::shared_ptr<SceneLoad> load;
    std::string events;
};

TEST_F(ScenesTest, ReplaceOrJoinTheLoadedOnes) {
    EXPECT_EQ(Load("one"), "a.Awake b.Awake a.OnEnable b.OnEnable loaded:one ");
    // Discards hooks that ran after the loaded event, which would otherwise stand before the next
    // scene's.
    HookLog::Take();
    EXPECT_EQ(Load("two", LoadMode::Add), "c.Awake c.OnEnable loaded:two+ ");
    EXPECT_EQ(Scenes::Active()->Name(), "one");
    EXPECT_EQ(SceneObject::Create("new")->GetScene()->Name(), "one");

    EXPECT_TRUE(Scenes::SetActive("two"));
    EXPECT_FALSE(Scenes::SetActive("three"));
    SceneObject::FindActive("a")->KeepAcrossScenes();
    SceneObject* child = SceneObject::Create("child", SceneObject::FindActive("a"));
    // The child was created under a kept object, and must survive the load even after it has been
    // detached.
    child->SetParent(nullptr);
    HookLog::Take();
    EXPECT_EQ(Load("two"),
              "b.OnDisable b.OnDestroy unloaded:one c.OnDisable c.OnDestroy unloaded:two "
              "c.Awake c.OnEnable loaded:two ");
    EXPECT_TRUE(SceneObject::FindActive("a"));
    EXPECT_TRUE(SceneObject::FindActive("child"));
    EXPECT_FALSE(SceneObject::FindActive("new"));
    EXPECT_EQ(load->scene->Roots().size(), 1u);
}

TEST_F(ScenesTest, UnloadOnALaterFrame) {
    Load("one");
    Load("two", LoadMode::Add);
    Ref<Scene> one = Scenes::Find("one");
    // Only requested here: the scene stays until the next frame, when its Ref empties and two
    // becomes the active one.
    AsyncOperationPtr unload = Scenes::Unload(one);
    EXPECT_FALSE(unload->IsDone());
    HookLog::Take();
    events.clear();
    game.Frame();
    EXPECT_TRUE(unload->IsDone());
    EXPECT_EQ(events, "a.OnDisable a.OnDestroy b.OnDisable b.OnDestroy unloaded:one ");
    EXPECT_FALSE(one);
    EXPECT_EQ(Scenes::Active()->Name(), "two");
}

TEST_F(ScenesTest, ObjectsCanLeaveFromInsideTheirOwnHook) {
    Load("one");
    // Moves c out of its scene while that scene is still being enabled, so the loader must cope
    // with roots that change during the pass.
    HookLog::actions["c.OnEnable"] = [] { Scenes::Move(SceneObject::FindActive("c"), Scenes::Find("one")); };
    Load("two", LoadMode::Add);
    EXPECT_TRUE(load->scene->Roots().empty());
    EXPECT_EQ(SceneObject::FindActive("c")->GetScene()->Name(), "one");
}

TEST_F(ScenesTest, AMissingOrDamagedOneChangesNothing) {
    WriteScene("damaged", "[{]");
    Load("one");
    for (const char* name : {"missing", "damaged"}) {
        game.ExpectError("There is no scene");
        Load(name);
        EXPECT_FALSE(load->Error().empty());
        EXPECT_TRUE(SceneObject::FindActive("a"));
    }
    // The damaged file must be named too, beyond the message expected for each name.
    game.ExpectError("damaged.json");
}

}  // namespace
