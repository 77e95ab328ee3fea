#pragma once

#include "hidden_object/level/objectives/UIPanelChallengeConditionCollection.h"
#include "platform/ui/Text.h"

// Hides a level until it is complete, with a bar, then offers to start it.
class PanelLoadingDynamicContent : public Component {
public:
    CLASS(PanelLoadingDynamicContent, Component)
    FIELDS(StartButton, ResetButton, CancelButton, BackgroundImage, objectsToLoad, ObjectContainer, levelText,
           goals, howToPlay, room, loadingImage, progressBar, progressImage, progressText)
    OPTIONAL(ResetButton, ObjectContainer)

    static PanelLoadingDynamicContent* myInstance();  // null outside of a level

    void StartLoading();
    void ShowRoom(const std::string& picture);  // behind it, without the things to find
    void SetProgress(float progress);           // 0 to 1
    void LoadingFinished();                     // the start button shows in a moment
    void SetStartVisible(bool isActive);
    void SetResetVisible(bool isActive);
    void SetCancelVisible(bool isActive) { CancelButton->object->SetActive(isActive); }
    void SetBackgroundImage(const Image& image) { BackgroundImage->sprite = image.sprite; }

    Ref<Button> StartButton, ResetButton, CancelButton;
    Ref<Image> BackgroundImage;
    std::vector<Ref<SceneObject>> objectsToLoad;     // templates of what shows meanwhile
    Ref<SceneObject> ObjectContainer;                // holds the copies
    Ref<Text> levelText;                             // which level, on the ladder
    Ref<UIPanelChallengeConditionCollection> goals;  // what it asks for
    Ref<Text> howToPlay;                             // or a word about the room, once that is known
    Ref<SceneObject> loadingImage, progressBar;
    Ref<Image> progressImage, room;
    Ref<Text> progressText;

protected:
    void Awake() override;
    void OnEnable() override;

private:
    static inline Ref<PanelLoadingDynamicContent> current;

    void ShowGoals();
    void OnStartClick();
    Routine OfferStart();

    std::string howToPlayKey;  // of this level
    std::string visitsKey;     // counts visits to its room; empty unless the panel says a word about it
    RoutineHandle finishing;
};
