#pragma once

#include "core/records/save/LevelMenuChallengeSave.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"
#include "ui/widgets/ButtonExtension.h"

// The chest of a level. Once the level is done it opens by itself, as soon as its rewards can be shown.
class ButtonChestItem : public Component {
public:
    CLASS(ButtonChestItem, Component)
    FIELDS(imageChestClosed, imageChestOpen, buttonOpenChest, textLevel)

    void Init(std::shared_ptr<LevelMenuChallengeSave> save, std::string rewardTemplateId, bool unlocked,
              bool opened, std::string color);
    void ButtonPressedChest();

    std::shared_ptr<LevelMenuChallengeSave> mySave;
    std::string rewardTemplateId, color = "Bronze";
    bool isUnlocked = false;
    bool isOpened = false;
    Ref<Image> imageChestClosed, imageChestOpen;
    Ref<ButtonExtension> buttonOpenChest;
    Ref<Text> textLevel;  // which one it belongs to

protected:
    void Start() override;
    void Update() override;

private:
    bool IsWaiting() const { return isUnlocked && !isOpened; }
    void ShowState();
    void OpenByItself();

    double nextTryAt = 0;  // game time
};
