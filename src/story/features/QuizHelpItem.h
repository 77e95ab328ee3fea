#pragma once

#include "core/records/save/PlayerSaves.h"
#include "saves/DataManager.h"

class ChapterQuestion;

ENUM(ConsumableItemType, None, QuizHelp)

// Something that the player holds a number of and uses up.
class ConsumableItem : public RefTarget {
public:
    explicit ConsumableItem(ConsumableItemType type);

    virtual int Num() const = 0;
    virtual void SetNum(int num) = 0;
    bool Use(int num = 1);  // false, and none is taken, when there are too few or it has no effect now

    const ConsumableItemType Type;
    const std::string Name, ImageName;

protected:
    virtual bool useItem(int num) = 0;
};

// Helps with the question that is shown.
class QuizHelpItem : public ConsumableItem {
public:
    QuizHelpItem(std::string id, HelpItemType subType, int num);

    int Num() const override { return save->Num; }
    void SetNum(int num) override { save->Num = num; }
    std::string ToString() const override;

    const std::string ID;
    const HelpItemType SubType;

private:
    std::shared_ptr<QuizHelpItemSave> save;
};

// Takes half of the answers away, all of them wrong ones.
class FiftyQuizHelpItem : public QuizHelpItem {
public:
    FiftyQuizHelpItem(std::string id, int num) : QuizHelpItem(std::move(id), HelpItemType::FiftyFifty, num) {}

protected:
    bool useItem(int num) override;
};

// Says how sure a friend is of the right answer.
class AskFriendQuizHelpItem : public QuizHelpItem {
public:
    AskFriendQuizHelpItem(std::string id, int num)
        : QuizHelpItem(std::move(id), HelpItemType::AskFriend, num) {}

protected:
    bool useItem(int num) override;
};
