#pragma once

#include <filesystem>

#include "Backend.h"
#include "core/engine/GameEngine.h"
#include "core/records/save/UserData.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/app/FrameLoop.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/data/Install.h"
#include "platform/object/Scenes.h"
#include "platform/text/Url.h"
#include "platform/web/FakeWeb.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"

// The server's own code handles the request, without a network.
inline FakeWeb::Response HandleRequest(Backend& backend, const FakeWeb::Request& request) {
    if (request.isPost) {
        JsonResponse response = backend.Handle(request.address.substr(request.address.rfind('/') + 1),
                                               request.body, Install::AuthToken());
        return {.body = response ? *response : "", .status = response ? 200 : 500};
    }
    std::string address = UnescapeUrl(request.address), files = "/files/";
    size_t start = address.find(files);
    std::string file = start == address.npos ? "" : backend.FindFile(address.substr(start + files.size()));
    if (file.empty()) return {.status = 404};
    return {.body = Files::Read(file).value_or("")};
}

// The game with the code of its own server, for a player who has accepted the agreement. What it saves stays
// in the folder, for the next run.
class LocalGame {
public:
    explicit LocalGame(const std::string& folderName)
        : folder(MakeFolder(folderName)),
          backend(std::make_shared<Content>(Folders::Content(), folder + "/packed"), folder + "/saved") {
        web.keepsRequests = false;
        web.Otherwise([this](const FakeWeb::Request& request) { return HandleRequest(backend, request); });
        G::Data().OnInitialized += [] {
            G::Data().UserData->Player.PrivacyAgreementAccepted = true;
            G::Tutorial().isTutorialEnabled(false);  // a tutorial waits until somebody taps
        };
    }

    // Otherwise the game begins with it, or the home page with its reward.
    void SkipPrologue() {
        G::Data().OnInitialized += [] {
            auto prologue = G::Data().UserData->GetChapterSave(ChapterManager::PrologueID);
            prologue->Unlocked = prologue->Completed = prologue->ChapterRewardGiven = true;
        };
    }

    // From the first scene until all engines have started, without drawing and without waits; gives the
    // frames that it took.
    int Start() {
        SkipPrologue();
        Scenes::Load("0_SceneInitial");
        int frame = 0;
        for (; frame < 1'000'000 && !G::Engine()->Started(); ++frame) FrameLoop::RunFrame(1.0 / 60);
        return frame;
    }

private:
    static std::string MakeFolder(const std::string& name) {
        std::string folder = std::filesystem::temp_directory_path() / name;
        std::filesystem::create_directories(folder);
        return Folders::Persistent() = folder;
    }

    std::string folder;
    Backend backend;
    FakeWeb web;
};
