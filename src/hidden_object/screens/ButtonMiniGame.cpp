#include "hidden_object/screens/ButtonMiniGame.h"

#include "backend/AssetBundleManager.h"
#include "story/model/Chapter.h"
#include "story/screens/FetchPicture.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/UIPanel.h"

REGISTER_CLASS(ButtonMiniGame)

void ButtonMiniGame::Init(const Chapter& chapter) {
    buttonMiniGame->AddListener({this, &ButtonMiniGame::ButtonPressedMiniGame});
    buttonMiniGame->interactable = true;
    std::string story = ToText(G::UI()->currentStoryID());
    imageFrame->sprite = G::AssetBundle()->GetSprite("frame_steel_chapter-" + story);
    panelIconLock->imageLockPad->sprite = G::AssetBundle()->GetSprite("icon_padlock-" + story);
    panelIconLock->imageLockTail->sprite = G::AssetBundle()->GetSprite("icon_lock-" + story);
    panelIconLock->object->SetActive(false);
    FetchPicture(imageStage, chapter.ImageName(), panelIconLoading);
}

void ButtonMiniGame::SetLock() {
    buttonMiniGame->interactable = false;
    panelIconLock->object->SetActive(true);
}

void ButtonMiniGame::ButtonPressedMiniGame() {
    UIPanel* page = object->GetComponentInParents<UIPanel>();
    if (!G::UI()->IsBlocked() && page) page->GotoPanel(PanelMenuType::miniGame);
}
