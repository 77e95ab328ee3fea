#pragma once

#include "menus/popups/UIPopup.h"
#include "platform/ui/LayoutGroup.h"
#include "story/screens/ChapterShardItem.h"

class Chapter;

// The side stories of the current chapter. Those that the player has not found are sold in their order.
class UIPopupChapterShards : public UIPopup {
public:
    CLASS(UIPopupChapterShards, UIPopup)
    FIELDS(textTitle, textChapter, textVivuziv, textNone, vivuzivShopButton, layoutGroup, frame,
           chapterShards)
    static void DescribeMethods(MethodList& list);

    using UIPopup::Show;
    void Show(Action callback);  // when it has closed
    void HideFinish() override;
    void OnClickVivuzivButton();

    Ref<Text> textTitle, textChapter, textVivuziv;
    Ref<Text> textNone;  // says that there are none
    Ref<Button> vivuzivShopButton;
    Ref<RowGroup> layoutGroup;
    Ref<SceneObject> frame;
    std::vector<Ref<ChapterShardItem>> chapterShards;  // as many as a chapter may have

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void ShowShards(const Chapter& chapter);
    void UpdateBuyable();
    void UpdateVivuziv();

    Action callback;
};
