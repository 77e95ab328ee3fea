/*
 * Shows the jukebox's albums as a strip of cards and steers the current track through buttons and
 * a slider. Taps go to G::Music(), and its events come back to UpdatePlayer and OnPlaying, which
 * draw what the jukebox reports; the panel keeps no copy of the track or its state. The listeners
 * are connected in Init, which has to run before the first drawing. They work with the panel
 * closed too, so OnPlaying also moves the music on while nobody looks.
 */
#include "audio/jukebox/UIPanelMusicJukeBox.h"

#include "accounts/TrackingManager.h"
#include "audio/jukebox/MusicItem.h"
#include "audio/jukebox/MusicManager.h"
#include "core/util/GameUtil.h"
#include "menus/UIManager.h"
#include "platform/object/Template.h"
#include "ui/widgets/SliderPointerHandler.h"

REGISTER_CLASS(UIPanelMusicJukeBox)

static constexpr int CardsInView = 6;

// ---- It opens and closes

void UIPanelMusicJukeBox::ShowMusicPanel() {
    // A second call while it is open would take over the status bar again and build the cards
    // anew.
    if (object->IsActiveSelf()) return;
    statusBarLook.Use();
    Super::Show();
    initializeListener();
    ShowCards();
    UpdatePlayer();
    if (G::Music().State == MusicManagerState::Idle) G::Music().Play();
}

void UIPanelMusicJukeBox::Hide() {
    if (HideStart()) statusBarLook.Restore();
}

void UIPanelMusicJukeBox::Reset() {
    statusBarLook.Restore();  // also when it was closed without Hide
    // Paused music would keep the jukebox from being idle, and the commander's own music waits for
    // that. Music that plays is left alone.
    if (G::Music().State == MusicManagerState::Paused) G::Music().Stop();
    Super::Reset();
}

void UIPanelMusicJukeBox::Init() {
    Super::Init();
    closeButton->OnClick += {this, &UIPanelMusicJukeBox::Hide};
    leftButton->AddListener({this, [this] { Scroll(-1); }});
    rightButton->AddListener({this, [this] { Scroll(1); }});
    scrollRt->OnScrolled += {this, &UIPanelMusicJukeBox::UpdateScrollButtons};

    previousButton->AddListener({this, [this] { Choose(&MusicManager::PreviousTrack); }});
    nextButton->AddListener({this, [this] { Choose(&MusicManager::NextTrack); }});
    playPauseButton->OnClick += {this, [] {
                                     if (!G::UI()->IsBlocked()) G::Music().PlayOrPause();
                                 }};
    musicSlider->OnValueChanged += {this, &UIPanelMusicJukeBox::OnSliderMoved};
    musicSlider->GetComponent<SliderPointerHandler>()->OnTouched +=
        {this, &UIPanelMusicJukeBox::OnSliderTouched};

    MusicManager& jukebox = G::Music();
    jukebox.OnChanged += {this, [this](MusicAlbum& album, Music&) { OnChanged(album); }};
    jukebox.OnPlaying += {this, [this](MusicAlbum&, Music& music) { OnPlaying(music); }};
    jukebox.OnPlay += {this, &UIPanelMusicJukeBox::UpdatePlayer};
    jukebox.OnMusicPaused += {this, &UIPanelMusicJukeBox::UpdatePlayer};
    jukebox.OnStop += {this, &UIPanelMusicJukeBox::UpdatePlayer};
}

// ---- The albums

void UIPanelMusicJukeBox::ShowCards() {
    for (const Ref<MusicItem>& card : cards)
        if (card) card->object->Destroy();
    cards.clear();
    for (const auto& album : G::Music().Albums.ToList()) {
        MusicItem* card = Instantiate(albumCard, content);
        card->Init(*album);
        cards.push_back(card);
    }
    // A few stand in the middle.
    scrollRt->horizontal = int(cards.size()) > CardsInView;
    if (scrollRt->horizontal) scrollRt->SetHorizontalPosition(0);
    UpdateScrollButtons();
}

void UIPanelMusicJukeBox::Scroll(int direction) {
    if (G::UI()->IsBlocked()) return;
    float before = scrollRt->NormalizedPosition().x;
    // One click moves by one card: of 10 cards 4 are out of view, so the step is 1/4 of the range.
    // The arrows are enabled only with more cards than CardsInView, which keeps the divisor at 1
    // or more.
    float step = float(direction) / float(int(cards.size()) - CardsInView);
    Log("OnClickNav left? ", direction < 0);
    Log("val add: ", step);
    Log("horizontalScrollbar b4: ", before);
    scrollRt->SetHorizontalPosition(before + step);
    Log("horizontalScrollbar after: ", scrollRt->NormalizedPosition().x);
}

// The position runs from 0 to 1, and each arrow goes off at its own end. A strip that fits has
// neither.
void UIPanelMusicJukeBox::UpdateScrollButtons() {
    float position = scrollRt->NormalizedPosition().x;
    leftButton->interactable = scrollRt->horizontal && position > 0;
    rightButton->interactable = scrollRt->horizontal && position < 1;
}

void UIPanelMusicJukeBox::OnChanged(MusicAlbum& album) {
    UpdatePlayer();
    G::Tracking()->DoTrack("UIMusicChangeTapped", {{"AlbumId", album.ID()}});
}

// ---- The player

void UIPanelMusicJukeBox::Choose(void (MusicManager::*track)()) {
    if (G::UI()->IsBlocked()) return;
    (G::Music().*track)();
    // Does nothing when the move has already started the track, as it does for a sample.
    G::Music().GoOn();
}

void UIPanelMusicJukeBox::UpdatePlayer() {
    const MusicAlbum* album = G::Music().CurrentAlbum();
    const Music* music = G::Music().CurrentMusic();
    for (const Ref<MusicItem>& card : cards)
        if (card) card->SetSelected(album && card->ID() == album->ID());

    // Playing alone is not enough: when the current album is not the one being heard, the play
    // icon shows.
    bool isPlaying =
        album && album == G::Music().PlayingAlbum() && G::Music().State == MusicManagerState::Playing;
    pauseIcon->SetActive(isPlaying);
    playIcon->SetActive(!isPlaying);
    previousButton->interactable = music && music->Prev;
    nextButton->interactable = music && music->Next;
    trackNumber->SetText(music ? ToString(album->NodeNumber(music)) + "/" + ToString(album->Count()) : "0");
    UpdateTime();
}

void UIPanelMusicJukeBox::UpdateTime() {
    const Music* music = G::Music().CurrentMusic();
    if (!music) return;
    musicTitle->SetText(music->Title());
    duration->SetText(GameUtil::SecondToString(music->TimeLength));
    // During a drag the handle belongs to the finger, and OnSliderMoved writes the elapsed time
    // instead.
    if (musicSlider->GetComponent<SliderPointerHandler>()->Touched) return;
    // At 45 of 180 seconds the slider stands at 0.25. It is set silently so that playback does not
    // look like a drag to OnSliderMoved. A length of 0 gives 0 instead of a division by zero.
    musicSlider->SetValueSilently(music->TimeLength > 0 ? music->Position / music->TimeLength : 0);
    ShowElapsed(music->Position);
}

void UIPanelMusicJukeBox::ShowElapsed(double seconds) {
    elapsed->SetText(GameUtil::SecondToString(seconds));
}

// Shortly before its end the next track of the album follows.
void UIPanelMusicJukeBox::OnPlaying(Music& music) {
    if (&music != G::Music().CurrentMusic()) return;
    if (object->IsActive()) UpdateTime();
    // A track of 180 seconds gives way at about 179.95. The first test keeps one that has only
    // just begun from being skipped.
    if (music.Position <= 0.05f || music.TimeLength - music.Position > 0.05f) return;
    G::Music().NextInAlbum();
    G::Music().Play();
}

// Only a preview of the time; the music jumps when the slider is let go.
void UIPanelMusicJukeBox::OnSliderMoved(float value) {
    const Music* music = G::Music().CurrentMusic();
    if (music && music->IsPlaying()) ShowElapsed(value * music->TimeLength);
}

void UIPanelMusicJukeBox::OnSliderTouched(bool isTouched) {
    if (isTouched) return;
    const Music* music = G::Music().CurrentMusic();
    // Released at 0.5 in a track of 180 seconds, it seeks to second 90.
    if (music && music->IsPlaying())
        G::Music().Seek(musicSlider->Value() * music->TimeLength);
    else
        musicSlider->SetValueSilently(0);
}
