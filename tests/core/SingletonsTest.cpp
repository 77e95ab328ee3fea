/*
 * Checks how long singletons live and where they come from: plain ones, ones made from a template,
 * and ones that belong to a scene. Two small classes defined here cover the special cases of a
 * singleton that looks for itself while it is being made, and of one whose template arrives in a
 * bundle.
 */
#include "core/engine/Singletons.h"

#include <gtest/gtest.h>

#include "accounts/NotificationManager.h"
#include "backend/FetchTemplate.h"
#include "core/engine/CoroutineManager.h"
#include "core/engine/EventQueueEngine.h"
#include "core/engine/GameEngine.h"
#include "core/engine/MainThread.h"
#include "core/util/Util.h"
#include "platform/app/Application.h"
#include "platform/assets/AssetBundle.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "support/TestGame.h"

namespace {

// Asks for its own instance in Awake, before the call that makes it has returned.
class Curious : public SingletonPrefab<Curious> {
public:
    CLASS(Curious, Component)
    Curious* found = nullptr;

protected:
    void Awake() override { found = Instance(); }
};
REGISTER_CLASS(Curious)

TEST(Singletons, SurviveSceneChangesIfTheyAreMeantTo) {
    TestGame game;
    Ref<MainThread> plain = MainThread::Instance();
    Ref<CoroutineManager> fromTemplate = CoroutineManager::Instance();
    // This one goes with its scene. The Ref then tests false, and the next call of Instance makes
    // another.
    Ref<NotificationManager> ofScene = NotificationManager::Instance();
    game.LoadScene("0_SceneInitial");
    EXPECT_TRUE(plain && plain == MainThread::Instance());
    EXPECT_TRUE(fromTemplate && fromTemplate == CoroutineManager::Instance());
    EXPECT_FALSE(ofScene);
    EXPECT_TRUE(NotificationManager::Instance()) << "a new one";

    Application::RaiseQuit();
    // After quitting, Instance gives nothing instead of making new objects.
    EXPECT_FALSE(MainThread::Instance() || CoroutineManager::Instance() || NotificationManager::Instance());
}

TEST(Singletons, KnowThemselvesWhenTheyWakeUp) {
    TestGame game;
    CDebug::IsUsingDebugLog();  // reads the settings from the game's own content
    // The content folder is shared by the whole process, so it is put back at the end of the test.
    std::string content = std::exchange(Folders::Content(), game.folder);
    Files::Write(game.folder / "templates/Prefabs/Curious.json", R"({ "Curious": {} })");
    Curious* made = Curious::Instance();
    EXPECT_TRUE(made->object->IsActive());
    EXPECT_EQ(made->found, made);
    // A second clone would mean that the call in Awake had made an instance of its own.
    EXPECT_EQ(SceneObject::FindAll("Curious(Clone)").size(), 1u);
    Folders::Content() = content;
}

// Its template exists only in a bundle, under a lower-case name; the name of the clone thus shows
// where it came from.
class Distant : public SingletonPrefab<Distant> {
public:
    CLASS(Distant, Component)
};
REGISTER_CLASS(Distant)

TEST(Singletons, ComeFromABundleOnceTheGameIsReady) {
    TestGame game;
    Files::Write(game.folder / "source/templates/distant.json", R"({ "Distant": {} })");
    std::string bundle = Util::GetPersistentDataPathProjectResources() + "/distant";
    Files::Write(bundle, "");  // makes the folder
    // Packs after the empty file has been written, because the folder has to exist first.
    AssetBundle::Pack(game.folder / "source", bundle);

    game.ExpectError("no template Prefabs/Distant");
    // Before the engine is initialized the bundle is not used, even though it lies ready.
    EXPECT_FALSE(Distant::GetPrefabInstance(FetchTemplate));
    EXPECT_FALSE(SceneObject::FindActive("distant(Clone)"));

    G::Engine()->AddSubEngine(G::EventQueue());
    G::Engine()->InitializeEngine();
    game.ExpectError("no template Prefabs/Distant");
    // This call still fails, hence the second expected error, but it sets off the loading. Once
    // some time has passed, the same call succeeds and leaves a single clone.
    Distant::GetPrefabInstance(FetchTemplate);  // asks for it
    game.Run(0.1_s);
    EXPECT_TRUE(Distant::GetPrefabInstance(FetchTemplate));
    EXPECT_EQ(SceneObject::FindAll("distant(Clone)").size(), 1u);
}

}  // namespace
