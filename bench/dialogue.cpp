// The latency of the story, for a player who has its files on the device:
//
//     build/bench/dialogue
//
// first_line_s counts from the start of the process to the first line of the prologue. Its frames are as long
// as the game allows, so that the waits, which are written, pass in a few of them; the limit is 0.9.
// ms_per_line is the work for a line of a long dialogue that has another portrait on each, tapped through
// without drawing; the limit is 2. longest_frame_ms is the longest frame of the same with drawing, at
// 1920x1080, as the player waits and the main thread's share; the limit is 16. Run it while the machine has
// nothing else to do.

#include <SDL.h>
#include <SDL_opengles2.h>

#include <cstdio>
#include <cstdlib>
#include <optional>

#include "../tests/support/OwnContent.h"
#include "LocalGame.h"
#include "ThreadWork.h"
#include "core/config/LocalConfig.h"
#include "core/records/save/UserData.h"
#include "dialogue/runtime/LocalDialogues.h"
#include "dialogue/scene/UIDialogue.h"
#include "platform/app/Program.h"
#include "platform/app/Window.h"
#include "platform/base/Time.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"

namespace {

constexpr int Lines = 200;
constexpr const char* FirstLine = "This is line 0,";
const char* const Portraits[] = {"wren-calm",       "ottilie-calm",  "colophon-awake", "ansel-glad",
                                 "iris-sly",        "wren-startled", "ottilie-amused", "colophon-asleep",
                                 "ansel-hurt",      "iris-glad",     "wren-worried",   "ottilie-worried",
                                 "colophon-curious"};

Json LongDialogue() {
    Json file;
    file.Set("playerDiags", Lines);
    file.Set("startPoint", 0);
    for (int i = 0; i < Lines; ++i) {
        std::string number = std::to_string(i), comment = "pd_" + number + "_com_0";
        std::string portrait = Portraits[size_t(i) % std::size(Portraits)];
        file.Set("pd_ID_" + number, i);
        file.Set("pd_isp_" + number, false);
        file.Set("pd_pTag_" + number, portrait.substr(0, portrait.find('-')) + "-1");
        file.Set("pd_sprite_" + number, portrait);
        file.Set("pd_comSize_" + number, 1);
        file.Set(comment + "text",
                 "This is line " + number + ", and like most of them it goes on for a while, as people do.");
        file.Set(comment + "iSet", i);
        file.Set(comment + "oAns", i + 1 < Lines ? i + 1 : -1);
        file.Set(comment + "oAct", -1);
    }
    return file;
}

void AddLongDialogue() {
    std::filesystem::path content = Folders::Persistent() + "/content";
    UseContentIn(content);
    Files::Write(content / "texts" / LocalDialogues::GetLocalDialoguePath("long") / "long.json",
                 LongDialogue().Write());
}

std::optional<Window> window;  // without one, nothing is drawn

Spent Frame(double seconds) {
    return Measure([&] {
        FrameLoop::RunFrame(seconds);
        if (!window) return;
        window->Present();
        glFinish();  // the graphics' part of the work counts
    });
}

bool IsLineShown(const std::string& beginning) {
    const UIDialogue* dialogue = UIDialogue::myInstance();
    const UIDialoguePanel* panel = dialogue && KD::isActive ? dialogue->currentDialoguePanel.Get() : nullptr;
    return panel && panel->panelState == DialoguePanelStateEnum::animatingText &&
           panel->dialogueData->comments[0].starts_with(beginning);
}

void WaitForLine(const std::string& beginning) {
    for (int i = 0; !IsLineShown(beginning); ++i) {
        if (i == 100'000) throw std::runtime_error("no line is shown");
        Frame(Time::MaxDelta);
    }
}

struct Play {
    double perLine = 0;  // of the main thread
    Spent longest;
};

// As a player who taps as often as he can.
Play PlayLongDialogue(int lines) {
    G::Chapter().subChapterFileName = "long";
    UIDialogue::myInstance()->CheckSubChapter();
    WaitForLine(FirstLine);
    Play play;
    while (KD::nodeData->nodeID < lines - 1) {
        UIDialogue::myInstance()->ButtonPressedNextDialogueNode();
        Spent frame = Frame(1.0 / 60);
        play.perLine += frame.main / lines;
        play.longest = play.longest.LongerOf(frame);
    }
    return play;
}

}  // namespace

int main() {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    window.emplace(1920, 1080);
    LocalGame game("bench-dialogue");
    Scenes::Load("0_SceneInitial");
    WaitForLine("");
    double firstLine = Program::SecondsSinceStart();

    LocalConfig::Instance().isUsingRemoteConfig = false;
    LocalConfig::Instance().GetGameSetting().IsUsingOnlineDialogue = false;
    AddLongDialogue();
    Play drawn = PlayLongDialogue(2 * int(std::size(Portraits)));
    window.reset();
    Play plain = PlayLongDialogue(Lines);
    std::printf("ms_per_line=%.2f first_line_s=%.2f longest_frame_ms=%.1f (%.1f)\n", plain.perLine, firstLine,
                drawn.longest.all, drawn.longest.main);
    std::fflush(stdout);
    std::_Exit(0);
}
