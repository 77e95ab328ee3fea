/*
 * Fills a list with one button for each entry of the `samples` table, so that popups, scenes and
 * menu states can be opened by hand. Start copies the button template for each entry, and a press
 * runs the entry's function. Entries marked Away hide the list first; those marked Above leave it
 * open below. The small functions before the table prepare what does not fit into one line there.
 */
#include "ui/samples/UIPopupSamples.h"

#include "accounts/NetworkManager.h"
#include "accounts/ThirdPartyManager.h"
#include "backend/FirebaseManager.h"
#include "core/engine/MainThread.h"
#include "platform/object/Scenes.h"
#include "platform/object/Template.h"
#include "platform/ui/Button.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Text.h"
#include "ui/framework/UIManager.h"
#include "ui/popups/UIPopupManager.h"
#include "ui/samples/SampleTutorials.h"

REGISTER_CLASS(UIPopupSamples)

static void OpenState(StateMenu state) {
    // For states that need no scene name. The Level entry passes one and therefore calls
    // ChangeState itself.
    G::UI()->ChangeState(state);
}

static void Notice() {
    PopupData notice;
    // The type has to be set, as AddPopup throws for None.
    notice.type = PopupType::Notification;
    notice.sTitle = "A visitor";
    notice.sDescription = "Somebody left an umbrella, a key and half a story at the counter.";
    notice.sOptionYES = "OK";
    G::Popup()->AddPopup(notice);
}

static void Question() {
    PopupData question;
    question.type = PopupType::Confirmation;
    question.sTitle = "Closing time";
    question.sDescription = "The lamps go out in five minutes. Do you want to stay all the same?";
    question.sOptionYES = "TextYes";
    // The second option is what the notice above does without; both end up in the same popup
    // class.
    question.sOptionNO = "TextNo";
    G::Popup()->AddPopup(question);
}

static void ChooseLanguage() {
    // Made at the first call and reused afterwards. It is placed straight under the popup canvas
    // and does not go through the queue, so it waits for no other popup.
    static Ref<SceneObject> panel;
    if (!panel) panel = Instantiate("Prefabs/UIPanelLanguageSelection", G::Popup()->canvasUI()->object);
    // Other popups may have been added to the canvas since the last call, so the panel moves
    // behind them in the order of siblings, which puts it on top.
    panel->SetAsLastSibling();
    panel->SetActive(true);
}

// Its notice closes by itself when the connection is back.
static void LostConnection() {
    NetworkManager& network = *G::Network();
    network.DebugStatus = 1;
    // The state is set before the event goes out, so a listener that reads it already finds the
    // connection gone. DebugStatus returns to 0 after six seconds.
    network.Connected = false;
    network.OnNetworkStateChanged(false);
    MainThread::Instance()->ExecuteAsync(Action([] { G::Network()->DebugStatus = 0; }), 6_s);
}

enum Way { Above, Away };  // away from here: the list closes

// A new sample needs only a line here. The functions are plain pointers, so the lambdas cannot
// capture anything; what they need from the list is the pressed button, to which Tutorial attaches
// its component.
static const struct {
    const char* label;
    Way way;
    void (*open)(SceneObject& button);
} samples[] = {
    {"Notice", Above, [](SceneObject&) { Notice(); }},
    {"Question", Above, [](SceneObject&) { Question(); }},
    {"Banner", Above,
     [](SceneObject&) { G::Popup()->ShowNotifcationBanner("A new chapter has arrived.", 1); }},
    {"Feedback", Above,
     [](SceneObject&) { G::Popup()->ShowFeedbackPopup("Press this away when you have read it.", -1); }},
    {"Offline", Above, [](SceneObject&) { LostConnection(); }},
    {"Log-out", Above, [](SceneObject&) { G::ThirdParty()->Google.OnBeforeLoggedOut("Google", {}); }},
    {"Update", Above, [](SceneObject&) { G::Firebase().OnNeedUpdate(); }},
    {"Tutorial", Above, [](SceneObject& button) { button.GetOrAddComponent<SampleTutorials>()->Show(); }},
    {"Language", Above, [](SceneObject&) { ChooseLanguage(); }},
    {"Boosters", Away, [](SceneObject&) { G::Popup()->ShowVivuzivShopPopup({}); }},
    {"Effects", Away, [](SceneObject&) { Scenes::Load("SampleEffects"); }},
    {"Films", Away, [](SceneObject&) { Scenes::Load("SampleFilms"); }},
    {"Templates", Away, [](SceneObject&) { Scenes::Load("LookSheet"); }},
    {"Stories", Away, [](SceneObject&) { OpenState(StateMenu::storyMenu); }},
    {"Loading", Away, [](SceneObject&) { OpenState(StateMenu::loadingStory); }},
    {"Backstory", Away, [](SceneObject&) { OpenState(StateMenu::storyBackground); }},
    {"Prologue", Away, [](SceneObject&) { OpenState(StateMenu::playPrologue); }},
    {"Dialogue", Away, [](SceneObject&) { OpenState(StateMenu::playDialogue); }},
    {"Cast", Away, [](SceneObject&) { OpenState(StateMenu::characterGallery); }},
    {"Awards", Away, [](SceneObject&) { OpenState(StateMenu::characterAward); }},
    {"Level", Away,
     [](SceneObject&) { G::UI()->ChangeState(StateMenu::CoreGameEngine, "CoreEngineLoaderScene"); }},
};

void UIPopupSamples::Start() {
    // The template itself stays hidden, and each copy is switched on after it has its name.
    sample->SetActive(false);
    for (const auto& each : samples) {
        SceneObject* button = Instantiate(sample.Get(), content);
        button->name = each.label;
        button->SetActive(true);
        button->GetComponentInChildren<Text>()->SetText(each.label);
        // `each` may be captured by reference because the table is static and outlives the loop.
        // `button` is copied, as the loop variable is gone by the time of a press.
        button->GetComponent<Button>()->OnClick += {this, [this, button, &each] {
                                                        // Hides before it opens, so the list is already on
                                                        // its way out when the new screen or popup is asked
                                                        // for.
                                                        if (each.way == Away) Hide();
                                                        each.open(*button);
                                                    }};
    }
}
