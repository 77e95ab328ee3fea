/*
 * Turns the screen, an image or a text into something the phone can share, and tracks it. A
 * screenshot goes through ShareScreen, which reads the screen, then like an image through
 * SharePicture, which packs it as PNG in the background, hands it to the Native adapter and calls
 * TrackShare. Screenshots that overlap have one frame in common, held by the count in
 * `screensToTake`. CaptureScreen stands apart: it writes a file and shares nothing.
 */
#include "accounts/ShareSocialManager.h"

#include "accounts/ThirdPartyManager.h"
#include "accounts/UserManager.h"
#include "core/engine/MainThread.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/data/LocalizedString.h"
#include "platform/draw/Renderer.h"
#include "platform/routine/Background.h"
#include "platform/ui/Image.h"
#include "story/features/EasterEggManager.h"

static void ShowShareFrame(bool isShown) {
    UIPopupManager* popups = G::Popup();
    if (popups && popups->floatingMainMenu)
        popups->floatingMainMenu->imageShareFrame->object->SetActive(isShown);
}

// ---- What can be shared

void ShareSocialManager::ShareGameScreenshot(const std::string& source) {
    LocalizedString text("String-General", "ShareText_Description");  // the phone knows no keys
    ShareScreenshotWithText(source, text.Fetch().text);
}

void ShareSocialManager::ShareScreenshotWithText(const std::string& source, const std::string& text) {
    Log("ShareScreenshotWithText[source : ", source, ", text : ", text, "]");
    // Lowered again in ShareScreen once the picture is taken. Every path that raises it must get
    // there, or the frame stays on the screen.
    ++screensToTake;
    ShowShareFrame(true);
    MainThread::Instance()->ExecuteAsync(ShareScreen(source, text));
}

void ShareSocialManager::ShareImageWithText(const std::string& source, const Image& image,
                                            const std::string& text) {
    Log("ShareImageUIScreenshotWithText[source : ", source, ", text : ", text, "]");
    if (!image.sprite) return;
    // Holds the sprite and not a reference to the Image, as it may run after this method has
    // returned.
    auto draw = [sprite = image.sprite] { return sprite->Draw(1); };
    MainThread::Instance()->ExecuteAsync(SharePicture(source, text, draw));
}

// Leaves the current easter egg in place, whereas SharePicture clears it.
void ShareSocialManager::ShareTextOnly(const std::string& source, const std::string& text) {
    G::ThirdParty()->Native.ShareImage("", text, LogResult);
    TrackShare(source, "Text", text, G::EasterEgg().CurrentEasterEgg());
}

// ---- Pictures

static Pixels ReadScreen() {
    Pixels screen;
    // An error leaves `screen` as it was constructed and goes no further, so ShareScreen still
    // gets to lower its count and hide the frame.
    TryRun("ReadScreen", [&] { screen = Renderer::ReadScreen(); });
    return screen;
}

Routine ShareSocialManager::ShareScreen(std::string source, std::string text) {
    co_await NextFrame();  // what was hidden for the picture is gone by then
    co_await EndOfFrame();
    // The capture reads the screen right here, at the end of the frame. Calling `picture` later,
    // in the background, only returns a copy.
    auto picture = [screen = ReadScreen()] { return screen; };
    // With two shares under way the first picture takes the count from 2 to 1 and the frame stays
    // for the second, which takes it to 0. Only then is the frame hidden and the event raised, and
    // neither waits for the packing.
    if (--screensToTake == 0) {
        ShowShareFrame(false);
        OnTakeScreenshotComplete(true);
    }
    co_await SharePicture(source, text, picture);
}

// Numbers the keys from 0: two rewards give RewardType0, RewardValue0, RewardType1 and
// RewardValue1.
static void AddRewards(TrackingPayload& payload, const EasterEgg& egg) {
    for (size_t i = 0; i < egg.Rewards.size(); ++i) {
        payload.emplace_back("RewardType" + std::to_string(i), egg.Rewards[i]->Type);
        payload.emplace_back("RewardValue" + std::to_string(i), egg.Rewards[i]->RewardValueInDouble);
    }
}

Routine ShareSocialManager::SharePicture(std::string source, std::string text,
                                         std::function<Pixels()> picture) {
    // Whatever is on the picture: the dialogue may go on while that is packed.
    Ref<EasterEgg> egg = G::EasterEgg().CurrentEasterEgg();
    G::EasterEgg().SetCurrentEasterEgg(nullptr);
    // Built before the link is appended to `text`: ScreenshotTapped carries the bare text,
    // TrackShare the one with the link.
    TrackingPayload payload = {{"CurrentPlayingStoryData", G::UI()->CurrentPlayingStoryData()},
                               {"Text", text}};

    auto png = std::make_shared<std::string>();
    // If drawing or encoding fails, `*png` stays empty and the text is shared all the same.
    auto pack = [=] { TryRun("SharePicture", [&] { *png = picture().EncodePng(); }); };
    co_await Background::Run(pack);

    text += " " + G::User().ReferralLink();
    G::ThirdParty()->Native.ShareImage(*png, text, LogResult);
    TrackShare(source, "Image", text, egg);
    // Asked only after TrackShare, which may have unlocked the egg a moment ago.
    if (egg && egg->Bought()) AddRewards(payload, *egg);
    G::Tracking()->DoTrack("ScreenshotTapped", payload);
}

// It counts when it is handed over, whatever the player does with it then.
void ShareSocialManager::TrackShare(const std::string& source, const std::string& contentType,
                                    const std::string& itemID, EasterEgg* egg) {
    std::string place = G::UI()->CurrentPlayingStoryData();
    Log("trackShare[Source : ", source, ", ScreenName : ", place, ", contentType : ", contentType,
        ", itemID : ", itemID, "]");
    Log("ShareEasterEgg : ", egg ? egg->ToString() : "");
    TrackingPayload payload = {{"CurrentPlayingStoryData", place}};
    // The rewards go into the share event only when this very call unlocks the egg.
    if (egg && G::EasterEgg().Unlock(*egg, false)) {
        Log("Unlock success...");
        AddRewards(payload, *egg);
    }
    G::Tracking()->TrackEventShare(contentType, itemID, payload);
}

// ---- For reports

std::string ShareSocialManager::GetScreenShotFile() {
    return Folders::Persistent() + "/ss.png";
}

Routine ShareSocialManager::CaptureScreen(Action callback) {
    Log("WaitUntilScreenshotSaved file : ", GetScreenShotFile());
    // Removes the previous picture first, so that a failed capture does not leave an old one to be
    // taken for new.
    Files::Delete(GetScreenShotFile());
    co_await EndOfFrame();
    // The screen is read here, while the frame is complete; the background job only encodes and
    // writes it.
    auto save = [screen = Renderer::ReadScreen(), file = GetScreenShotFile()] {
        Files::Write(file, screen.EncodePng());
    };
    Log("try saving file");
    AsyncOperationPtr saving = Background::Run(save);
    co_await saving;
    // A failure is logged and `callback` runs regardless, so it must be ready to find no file.
    if (!saving->Error().empty()) CDebug::LogError("[ShareSocialManager].", saving->Error());
    co_await EndOfFrame();
    callback();
}
