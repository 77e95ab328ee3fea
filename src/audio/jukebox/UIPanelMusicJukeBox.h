#pragma once

#include "core/engine/Logger.h"
#include "menus/popups/UIPopup.h"
#include "menus/status/StatusBarLook.h"
#include "platform/ui/ScrollView.h"
#include "platform/ui/Slider.h"
#include "platform/ui/Text.h"
#include "ui/widgets/ButtonExtension.h"

class Music;
class MusicAlbum;
class MusicItem;
class MusicManager;

// The jukebox: a strip of albums, and below it the player with the current track. The status bar opens it.
// The music goes on when it is closed, unless it was paused.
class UIPanelMusicJukeBox : public UIPopup {
public:
    CLASS(UIPanelMusicJukeBox, UIPopup)
    FIELDS(leftButton, rightButton, previousButton, nextButton, playPauseButton, musicTitle, elapsed,
           duration, trackNumber, closeButton, scrollRt, content, musicSlider, playIcon, pauseIcon, albumCard)

    void ShowMusicPanel();
    void Hide() override;
    void Reset() override;
    void Init() override;
    // The main menu does so: albums that change are told of before the player was ever opened.
    void initializeListener() {
        if (!_isInitialized) Init();
    }

    Ref<ButtonExtension> leftButton, rightButton;  // scroll the strip
    Ref<ButtonExtension> previousButton, nextButton;
    Ref<Button> playPauseButton, closeButton;
    Ref<Text> musicTitle, elapsed, duration, trackNumber;
    Ref<ScrollView> scrollRt;
    Ref<SceneObject> content;
    Ref<Slider> musicSlider;
    Ref<SceneObject> playIcon, pauseIcon;
    Ref<MusicItem> albumCard;  // a template

private:
    static constexpr Logger Log{"[UIPanelMusicJukeBox]."};

    void ShowCards();
    void Scroll(int direction);
    void UpdateScrollButtons();

    void Choose(void (MusicManager::*track)());
    void OnChanged(MusicAlbum& album);
    void OnPlaying(Music& music);
    void UpdatePlayer();
    void UpdateTime();
    void ShowElapsed(double seconds);
    void OnSliderMoved(float value);
    void OnSliderTouched(bool isTouched);

    std::vector<Ref<MusicItem>> cards;
    StatusBarLook statusBarLook;
};
