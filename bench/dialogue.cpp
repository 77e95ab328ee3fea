// How quickly the story answers, with a player whose files are on the device:
//
//     build/bench/dialogue
//
// first_line_s counts from the start of the process to the first line of the prologue: the work of all frames in
// between, drawn at 1920x1080, but not the waits (limit 0.9). ms_per_line is the work for a line of a long dialogue
// with another portrait on each line, without drawing (limit 2); longest_frame_ms its longest frame, drawn (limit
// 16).

#include <SDL.h>
#include <SDL_opengles2.h>

#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <optional>

#include "LocalGame.h"
#include "core/config/LocalConfig.h"
#include "core/records/save/UserData.h"
#include "dialogue/loading/UILoadingDialogue.h"
#include "dialogue/runtime/LocalDialogues.h"
#include "dialogue/scene/UIDialogue.h"
#include "platform/app/Program.h"
#include "platform/app/Window.h"
#include "platform/reflect/Json.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"

namespace {

constexpr int Lines = 200;
const char* const Portraits[] = {"wren-calm",     "ottilie-calm",    "colophon-awake", "ansel-glad",  "iris-sly",
                                 "wren-startled", "ottilie-amused",  "colophon-asleep", "ansel-hurt", "iris-glad",
                                 "wren-worried",  "ottilie-worried", "colophon-curious"};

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
        file.Set(comment + "text", "This is line " + number + ", and like most of them it goes on for a while, as people do.");
        file.Set(comment + "iSet", i);
        file.Set(comment + "oAns", i + 1 < Lines ? i + 1 : -1);
        file.Set(comment + "oAct", -1);
    }
    return file;
}

// The real content with the long dialogue.
void AddLongDialogue() {
    std::filesystem::path content = Folders::Persistent() + "/content";
    std::filesystem::remove_all(content);
    std::filesystem::create_directories(content);
    for (const auto& entry : std::filesystem::directory_iterator(Folders::Content()))
        std::filesystem::create_symlink(std::filesystem::absolute(entry.path()), content / entry.path().filename());
    Folders::Content() = content;
    Files::Write(content / "texts" / LocalDialogues::GetLocalDialoguePath("long") / "long.json", LongDialogue().Write());
}

std::optional<Window> window;
using Clock = std::chrono::steady_clock;
double pace = 0.25;

double Frame() {  // gives its milliseconds
    Clock::time_point start = Clock::now();
    FrameLoop::RunFrame(pace);
    if (window) {
        window->ShowFrame();
        glFinish();
    }
    return std::chrono::duration<double, std::milli>(Clock::now() - start).count();
}

const UIDialoguePanel* Panel() {
    UIDialogue* dialogue = UIDialogue::myInstance();
    return dialogue && KD::isActive ? dialogue->currentDialoguePanel.Get() : nullptr;
}

struct Spent {
    double all = 0, longest = 0;
    int frames = 0;
    void Add(double milliseconds) {
        all += milliseconds;
        longest = std::max(longest, milliseconds);
        ++frames;
    }
};

template <class Condition>
Spent RunUntil(Condition holds) {
    Spent spent;
    while (!holds() && spent.frames < 20000) spent.Add(Frame());
    return spent;
}

Spent PlayLongDialogue() {
    G::Chapter().subChapterFileName = "long";
    UIDialogue::myInstance()->CheckSubChapter();
    RunUntil([] { return Panel() && Panel()->dialogueData->comments[0].starts_with("This is line 0"); });
    Spent spent;
    while (KD::isActive && KD::nodeData->nodeID < Lines - 1) {
        UIDialogue::myInstance()->ButtonPressedNextDialogueNode();
        spent.Add(Frame());
    }
    return spent;
}

}  // namespace

int main() {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    window.emplace(1920, 1080);
    LocalGame game("bench-dialogue");
    G::Data().OnInitialized += [] { G::Data().UserData->Player.PrivacyAgreementAccepted = true; };
    game.Start();
    Clock::time_point t0=Clock::now(); int n=0; std::string last;
    Spent first = RunUntil([&] { ++n;
      UIDialogue* d=UIDialogue::myInstance(); auto* l=UILoadingDialogue::Instance().Get();
      std::string now=Scenes::Active()->Name()+(d?" dlg":"")+(l?" load":"")+(l&&l->isDownloadingDialogueData?" downloading":"")+" sprites "+std::to_string(KD::spriteDatabase.size())+(KD::isActive?" active":"")+" "+(KD::currentActionNode?KD::currentActionNode->methodName:"")+(d&&d->currentDialoguePanel?" panel":"")+(d&&d->isAnimating?" anim":"")+(d&&d->imageBackground->sprite?" bg":"")+(d&&d->coverBG->object->IsActive()?" cover":"");
      if(now!=last) std::printf("%6d %7.0f ms %s\n", n, std::chrono::duration<double,std::milli>(Clock::now()-t0).count(), now.c_str()); last=now;
      return Panel() && Panel()->panelState != DialoguePanelStateEnum::animatingBox; });
    std::printf("first: %f ms longest %f frames %d\n", first.all, first.longest, first.frames);

    pace = 1.0 / 60;
    LocalConfig::Instance().isUsingRemoteConfig = false;
    LocalConfig::Instance().GetGameSetting().IsUsingOnlineDialogue = false;
    AddLongDialogue();
    Spent drawn = PlayLongDialogue();
    std::printf("drawn: %f ms longest %f frames %d\n", drawn.all/Lines, drawn.longest, drawn.frames);
    window.reset();
    Spent plain = PlayLongDialogue();
    std::printf("plain: %f ms longest %f frames %d\n", plain.all/Lines, plain.longest, plain.frames);
    std::fflush(stdout);
    std::_Exit(0);
}
