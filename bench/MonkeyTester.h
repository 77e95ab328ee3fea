#pragma once

#include <map>
#include <set>

#include "core/engine/CDebug.h"
#include "core/engine/GameEngine.h"
#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupBanner.h"
#include "menus/popups/UIPopupConfirmation.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/app/Window.h"
#include "platform/base/Screen.h"
#include "platform/base/Time.h"
#include "platform/draw/Camera.h"
#include "platform/object/Scenes.h"
#include "platform/text/Random.h"
#include "platform/ui/BoxCollider.h"
#include "platform/ui/EventSystem.h"
#include "platform/ui/Graphic.h"
#include "platform/ui/Input.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"

// A monkey test of the whole game: random taps, drags, texts, back keys and screen sizes. It likes best what
// it has pressed least, and so gets everywhere. Now and then it wants to go home. It writes an error when no
// way leads there, when home or the status bar has lost a button, and when what has opened last is covered.
class MonkeyTester : public Component {
public:
    CLASS(MonkeyTester, Component)

    static MonkeyTester* Begin(int seed);

    std::set<std::string> seenScreens;  // menu states, pages and popups

private:
    Routine Play();
    void GoSomewhere();
    Routine GoHome();
    Routine TryStatusBar();
    Routine Tap();
    Routine Drag();
    Routine PressBack();
    Routine Touch(Vector2 from, Vector2 to, int frames);
    void TurnScreen();

    SceneObject* ChooseTarget();
    void LookAround();
    void CheckFront();
    void CheckHome();
    std::string Whereabouts() const;

    Random random{0};
    double lookedAt = 0;                 // for what lies in front
    std::set<std::string> homeButtons;   // when it was last there
    std::map<std::string, int> presses;  // by the names of what was pressed
};
REGISTER_CLASS(MonkeyTester)

// The timeout for the way home, in seconds: at random, the right answer takes long.
inline constexpr double HomeTimeout = 300;

inline bool TakesTaps(const SceneObject& object) {
    for (Component* component : object.ComponentList()) {
        if (!component->IsEnabled()) continue;
        if (component->role == UIRole::Graphic && static_cast<Graphic*>(component)->tapTarget) return true;
        if (dynamic_cast<BoxCollider*>(component)) return true;
    }
    return false;
}

inline std::vector<SceneObject*> AllThatTakesTaps() {
    std::vector<SceneObject*> found;
    for (Scene* scene : Scenes::All())
        for (SceneObject* root : scene->Roots())
            root->Visit(Inactive::Skip, [&](SceneObject& object) {
                if (TakesTaps(object)) found.push_back(&object);
            });
    return found;
}

inline Vector2 MiddleOf(const SceneObject& object) {
    Canvas* canvas = Canvas::Of(&object);
    Vector3 world = object.ToWorld(object.LocalRect().Center());
    return Vector2(ScreenPoint::FromWorld(canvas ? canvas->EventCamera() : Camera::Main(), world));
}

inline std::string NameOf(const SceneObject& object) {
    return (object.Parent() ? object.Parent()->name + "/" : "") + object.name;
}

// On its page, with nothing that lies over it.
inline bool IsHome() {
    UIManager& ui = *G::UI();
    SceneObject* middle = EventSystem::HitTest(Screen::Size() / 2);
    if (middle && middle->GetScene() == Scenes::Surviving()) return false;
    return ui.currentStateMenu == StateMenu::home && ui.targetStateMenu == StateMenu::home &&
           ui.currentPanelMenuType == PanelMenuType::main && !G::Popup()->Overlay().IsShown() &&
           !G::Popup()->IsPopupActive();
}

// All that a finger reaches.
inline std::vector<SceneObject*> AllInFront() {
    std::vector<SceneObject*> all = AllThatTakesTaps();
    std::erase_if(all, [](SceneObject* object) { return EventSystem::HitTest(MiddleOf(*object)) != object; });
    return all;
}

// Nothing moves, and no tutorial keeps the others from being pressed.
inline bool IsCalm() {
    auto isMoving = [](const Ref<UIPopup>& popup) { return popup && popup->isAnimating; };
    const UIPanelFloatingMainMenu* menu = G::Popup()->floatingMainMenu;
    return !G::Popup()->Overlay().IsShown() && !G::Tutorial().isTutorialRunning() &&
           !(menu && menu->panelLoadingSG->IsActive()) &&
           std::ranges::none_of(G::Popup()->Queue().ListPopupActive, isMoving);
}

// In the agreement of a new player, or as the answer to "Quit the app?".
inline bool QuitsGame(const SceneObject* touched) {
    Button* button = touched ? touched->GetComponentInParents<Button>() : nullptr;
    if (!button) return false;
    auto question = G::Popup()->Popup<UIPopupConfirmation>();
    bool isAsked = question && question->Data().sTitle == "UIPopupConfirmation_QuitGame_Title";
    return button->object->name == "QuitButton" || (isAsked && button->object == question->buttonOK->object);
}

inline MonkeyTester* MonkeyTester::Begin(int seed) {
    SceneObject* object = SceneObject::Create("MonkeyTester");
    object->KeepAcrossScenes();
    auto monkey = object->AddComponent<MonkeyTester>();
    monkey->random = Random(uint64_t(seed));
    monkey->StartRoutine(monkey->Play());
    return monkey;
}

inline Routine MonkeyTester::Play() {
    co_await WaitUntil([] { return G::Engine()->Started(); });
    if (G::Data().UserData->GetChapterSave(ChapterManager::PrologueID)->Completed) {
        co_await GoHome();
        GoSomewhere();
    }
    double wantsHomeAt = Time::RealNow() + 180;
    while (true) {
        LookAround();
        GameHiddenObject* level = G::GameHiddenObject();
        if (level && level->isStarted && !random.Range(0, 30))
            level->UI_ButtonSuccessPressed();  // by chance alone it would not win
        int act = random.Range(0, 100);
        if (act < 80) {
            co_await Tap();
        } else if (act < 90) {
            co_await Drag();
        } else if (act < 97) {
            co_await PressBack();
        } else if (act < 98) {
            TurnScreen();
        } else {
            Input::ReportText("a1");
        }
        bool isPatient = !random.Range(0, 5);
        co_await WaitReal(Seconds(isPatient ? 2 : random.Range(0.0f, 0.5f)));
        if (isPatient) CheckFront();
        if (Time::RealNow() < wantsHomeAt) continue;
        co_await GoHome();
        wantsHomeAt = Time::RealNow() + random.Range(60.0f, 240.0f);
    }
}

// Who knows the prologue may be some chapters on, with something in the purse, and in any scene.
inline void MonkeyTester::GoSomewhere() {
    for (int chapters = random.Range(0, 4); chapters > 0; --chapters) {
        G::Chapter().GoToNextChapter(true);
        G::Chapter().FinishChapter(G::Chapter().CurrentChapter()->ID());
    }
    for (CurrencyType type : {CurrencyType::Money, CurrencyType::Vivuziv, CurrencyType::Key})
        G::Player().AddCurrencyValue(type, random.Range(0, 200));
    std::vector<StateMenu> scenes{StateMenu::home,
                                  StateMenu::storyMenu,
                                  StateMenu::loadDialogue,
                                  StateMenu::storyBackground,
                                  StateMenu::characterGallery,
                                  StateMenu::characterAward};
    random.Shuffle(scenes);
    G::UI()->ChangeState(scenes.front());
}

inline Routine MonkeyTester::GoHome() {
    std::string start = Whereabouts();
    for (double end = Time::RealNow() + HomeTimeout; !IsHome();) {
        if (Time::RealNow() > end) {
            CDebug::LogError("no way home from ", start, ", now at ", Whereabouts());
            co_return;
        }
        if (random.Range(0, 2))
            co_await PressBack();
        else
            co_await Tap();
        co_await WaitReal(1_s);
        LookAround();
    }
    co_await WaitReal(2_s);
    if (!IsHome() || !IsCalm()) co_return;
    CheckHome();
    co_await TryStatusBar();
}

// Each button opens something, which the back key closes.
inline Routine MonkeyTester::TryStatusBar() {
    for (Ref<Button> UIStatus::*button :
         {&UIStatus::avatarButton, &UIStatus::keyButton, &UIStatus::platinumKeyButton, &UIStatus::cashButton,
          &UIStatus::vivuzivButton}) {
        std::string name = (G::StatusBar()->*button)->object->name;
        Vector2 place = MiddleOf(*(G::StatusBar()->*button)->object);
        co_await Touch(place, place, 2);
        co_await WaitReal(2_s);
        if (IsHome()) CDebug::LogError("the status bar's ", name, " opens nothing");
        CheckFront();
        for (int times = 0; times < 4 && !IsHome(); ++times) {
            co_await PressBack();
            co_await WaitReal(2_s);
        }
        if (!IsHome()) co_return;  // something else came, which wants an answer
    }
}

// ---- What hands do

inline Routine MonkeyTester::Tap() {
    Vector2 place = Screen::Size() * Vector2{random.Value(), random.Value()};
    SceneObject* target = random.Range(0, 10) ? ChooseTarget() : nullptr;
    if (target) {
        ++presses[NameOf(*target)];
        CDebug::LogSpecial("[MonkeyTester] taps ", NameOf(*target), " at ", Whereabouts());
        place = MiddleOf(*target);
    }
    co_await Touch(place, place, 2);
    if (random.Range(0, 8)) co_return;
    co_await Touch(place, place, 2);
    co_await WaitReal(1_s);  // what opens comes to the front once more
}

inline Routine MonkeyTester::Drag() {
    SceneObject* target = ChooseTarget();
    Vector2 from = target ? MiddleOf(*target) : Screen::Size() / 2;
    co_await Touch(from, Screen::Size() * Vector2{random.Value(), random.Value()}, random.Range(3, 30));
}

inline Routine MonkeyTester::Touch(Vector2 from, Vector2 to, int frames) {
    SceneObject* touched = EventSystem::HitTest(from);
    if (QuitsGame(touched)) co_return;
    // A shop that was open before may come to the front again.
    if (touched && G::StatusBar() && touched->IsChildOf(G::StatusBar()->object)) lookedAt = Time::RealNow();
    for (int i = 0; i < frames; ++i) {
        Input::ReportPointer(0, from + (to - from) * (float(i) / float(frames)), true);
        co_await NextFrame();
    }
    Input::ReportPointer(0, to, false);
    co_await NextFrame();
}

inline Routine MonkeyTester::PressBack() {
    Input::ReportKey("Escape", true);
    co_await NextFrame();
    Input::ReportKey("Escape", false);
}

// Between a tablet and the longest phone
inline void MonkeyTester::TurnScreen() {
    float height = random.Range(360.0f, 720.0f);
    Window::Resize(int(height * random.Range(4.0f / 3, 21.0f / 9)), int(height));
}

// ---- What eyes do

// The least pressed of a few that lie open.
inline SceneObject* MonkeyTester::ChooseTarget() {
    std::vector<SceneObject*> all = AllThatTakesTaps();
    random.Shuffle(all);
    SceneObject* best = nullptr;
    int seen = 0;
    for (SceneObject* object : all) {
        if (EventSystem::HitTest(MiddleOf(*object)) != object) continue;
        if (!best || presses[NameOf(*object)] < presses[NameOf(*best)]) best = object;
        if (++seen == 4) break;
    }
    return best;
}

inline void MonkeyTester::LookAround() {
    auto see = [this](std::string screen) {
        if (seenScreens.insert(screen).second) CDebug::LogSpecial("[MonkeyTester] sees ", screen);
    };
    see(EnumName(G::UI()->currentStateMenu));
    for (Scene* scene : Scenes::All())
        for (SceneObject* root : scene->Roots())
            for (UILayout* layout : root->GetComponentsInChildren<UILayout>()) see(layout->ClassName());
}

// Only questions lie over what opens later.
inline void MonkeyTester::CheckFront() {
    const UIStatus* bar = G::StatusBar();
    if (!IsCalm() || (bar && bar->extraGO->IsActive())) return;  // the next tap only closes the small menu
    UIPopup* last = nullptr;
    for (const Ref<UIPopup>& popup : G::Popup()->Queue().ListPopupActive) {
        if (!popup || !popup->object->IsActive() || dynamic_cast<UIPopupBanner*>(popup.Get())) continue;
        if (!last || popup->object->ActiveSince() >= last->object->ActiveSince()) last = popup;
        if (dynamic_cast<UIPopupConfirmation*>(popup.Get())) return;
    }
    auto isPart = [&](const SceneObject* object) { return object->IsChildOf(last->object); };
    // Of those that were open before, another one may have come to the front again.
    double before = std::exchange(lookedAt, Time::RealNow());
    bool isNew = last && last->object->ActiveSince() > before;
    if (isNew && std::ranges::none_of(AllInFront(), isPart))
        CDebug::LogError(last->ClassName(), " is covered at ", Whereabouts());
}

// Those that turn to another chapter come and go.
inline void MonkeyTester::CheckHome() {
    std::set<std::string> buttons;
    for (const SceneObject* object : AllInFront())
        if (object->GetComponent<Button>()) buttons.insert(NameOf(*object));
    for (const std::string& name : std::exchange(homeButtons, buttons))
        if (!buttons.contains(name) && !name.ends_with("ChapterButton"))
            CDebug::LogError("home has lost ", name);
}

inline std::string MonkeyTester::Whereabouts() const {
    std::string place = EnumName(G::UI()->currentStateMenu);
    for (const Ref<UIPopup>& popup : G::Popup()->Queue().ListPopupActive)
        if (popup) place += " " + popup->ClassName();
    return place;
}
