// The pictures of the home page: the chapter's background and its commander.

#include <algorithm>
#include <utility>

#include "audio/BasicMusicPlayer.h"
#include "backend/AssetBundleManager.h"
#include "hidden_object/meta/CommanderManager.h"
#include "menus/UIManager.h"
#include "menus/home/UIPanelMainMenuNew.h"
#include "platform/base/Screen.h"
#include "platform/object/Template.h"
#include "story/managers/ChapterManager.h"

// Aspect fill: the picture is made for 16:9, and on every other screen two of its sides stick out.
void UIPanelMainMenuNew::FillScreen() {
    constexpr float shape = 1080.0f / 1920;
    Vector2 screen = Screen::Size();
    float ratio = screen.y / screen.x;
    // One of the two quotients is at least 1, so the picture never shrinks below 1920 x 1080. A
    // 2048 x 1536 screen has ratio 0.75, which gives factor 1.33 and 2560 x 1440; a 2400 x 1080
    // screen has 0.45, which gives 1.25 and 2400 x 1350.
    float factor = std::max(ratio / shape, shape / ratio);
    Vector2 size = Vector2{1920, 1080} * factor;
    if (imageBackground->object->Size() != size) imageBackground->object->SetSize(size);
}

// Downloads may take a while. A stale one, for a chapter that the player has left meanwhile, is dropped.
void UIPanelMainMenuNew::ShowBackground(const Chapter& chapter) {
    bool isAnimated = !chapter.VFXName().empty();
    std::string name = isAnimated ? chapter.VFXName() : chapter.ImageName();
    // Stores the new name and compares the former one in a single step. A background already shown
    // or on its way is not fetched again, and the routines below compare against this name to see
    // whether they are stale.
    if (std::exchange(background, name) == name) return;
    if (isAnimated) {
        auto show = [this, name](std::shared_ptr<Template> animated) {
            if (animated) G::UI()->StartRoutine(ShowAnimatedBackground(name, animated));
        };
        G::AssetBundle()->FetchAssetAsync<Template>(name, name, {this, show});
    } else {
        auto show = [this, name](std::shared_ptr<Sprite> picture) {
            if (picture) G::UI()->StartRoutine(ShowPicture(name, picture));
        };
        G::AssetBundle()->FetchSpriteAsync(name, {this, show});
    }
}

Routine UIPanelMainMenuNew::ShowPicture(std::string name, std::shared_ptr<Sprite> picture) {
    co_await imageBackground->Prepare(*picture);
    // Tested after the wait, since another chapter may have been chosen during it.
    if (name != background) co_return;

    imageBackground->sprite = picture;
    imageBackground->SetEnabled(true);
    imageBackground->color = Color();
    imageBackground->object->SetActive(true);
    // A cleanup left over from the former background may have been started with another keep value
    // and would remove or disable the wrong layer.
    cleanUp.Stop();
    cleanUp = G::UI()->StartRoutine(CleanUpBackground(0));
}

Routine UIPanelMainMenuNew::ShowAnimatedBackground(std::string name, std::shared_ptr<Template> animated) {
    // Waits for the large sprites, from a width of 1920 up and in inactive parts too, so that they
    // are ready before the copy appears. Smaller ones are not waited for.
    for (Image* part : animated->Root()->GetComponentsInChildren<Image>(Inactive::Include))
        if (part->sprite && part->sprite->Width() >= 1920) co_await imageBackground->Prepare(*part->sprite);
    if (name != background) co_return;

    Instantiate(animated, imageBackground->object);
    cleanUp.Stop();
    cleanUp = G::UI()->StartRoutine(CleanUpBackground(1));
}

// The former background stays below the new one until that is sure to be seen.
Routine UIPanelMainMenuNew::CleanUpBackground(int keep) {
    co_await WaitReal(0.5_s);
    // The routine runs on the UI manager and can outlast the page's image.
    if (!imageBackground) co_return;
    // With keep 0 the image's own sprite is the background and all children go. With keep 1 the
    // sprite is switched off and the children are removed from the front until one is left, the
    // newest.
    imageBackground->SetEnabled(keep == 0);
    SceneObject& parent = *imageBackground->object;
    while (parent.ChildCount() > keep) parent.Child(0)->Destroy();
}

void UIPanelMainMenuNew::ShowCommander(const Chapter& chapter) {
    const CommanderData* commander = G::CommanderManager().GetSelectedCommander();
    // Hidden until the new portrait is ready, so the former commander is not seen with this
    // chapter. It stays hidden if there is no commander, or hidden objects are not unlocked here.
    imageActiveCommander->object->SetActive(false);
    if (commander && chapter.Save().HOUnlocked) {
        auto show = [this, id = chapter.ID()](std::shared_ptr<Sprite> portrait) {
            if (portrait) G::UI()->StartRoutine(ShowPortrait(id, portrait));
        };
        G::AssetBundle()->FetchSpriteAsync(commander->ImageName(), {this, show});
    }
    // Outside the condition: the music is chosen even when no portrait is shown, and commander may
    // be null here.
    G::BasicMusicPlayer().PlayMusicBasedOnCommander(commander);
}

Routine UIPanelMainMenuNew::ShowPortrait(int chapterID, std::shared_ptr<Sprite> portrait) {
    co_await imageActiveCommander->Prepare(*portrait);
    // The chapter may have changed during the download or the preparation; a late portrait is then
    // dropped.
    if (chapterID == G::Chapter().CurrentChapter()->ID()) SetActiveCommander(portrait);
}

void UIPanelMainMenuNew::SetActiveCommander(std::shared_ptr<Sprite> sprite) {
    imageActiveCommander->object->SetActive(true);
    imageActiveCommander->sprite = std::move(sprite);
}
