/*
 * Help items are counted goods whose effect is tried first and paid for afterwards. Use checks the
 * stock and calls useItem of the derived class, which works on the question that QuestionManager
 * reports as current and writes its effect into the saves of the answers.
 */
#include "story/features/QuizHelpItem.h"

#include "core/engine/CDebug.h"
#include "platform/text/Random.h"
#include "platform/text/Utf8.h"
#include "story/features/QuestionManager.h"

ConsumableItem::ConsumableItem(ConsumableItemType type)
    : Type(type), Name(EnumName(type)), ImageName(Utf8::ToLower(Name) + "-image") {}

// The stock falls only after useItem has returned true, so an implementation must return false
// whenever it changed nothing.
bool ConsumableItem::Use(int num) {
    if (Num() <= 0)
        CDebug::LogNotice("Item '", Name, "' out of stock !!!");
    else if (Num() < num)
        CDebug::LogNotice("Not enough stock '", Num(), "' to be used '", num, "'");
    else if (!useItem(num))
        CDebug::LogNotice("failed to use item '", Name, "' !!!");
    else
        return SetNum(Num() - num), true;
    return false;
}

QuizHelpItem::QuizHelpItem(std::string id, HelpItemType subType, int num)
    : ConsumableItem(ConsumableItemType::QuizHelp),
      ID(std::move(id)),
      SubType(subType),
      save(G::Data().UserData->Question.GetQuizHelpItemSave(subType)) {
    // Overwrites the number in the save, so each construction fills the stock up to num.
    SetNum(num);
}

std::string QuizHelpItem::ToString() const {
    return CDebug::Join(ID, "-", SubType, " ", *save);
}

bool FiftyQuizHelpItem::useItem(int) {
    const ChapterQuestion* question = G::Question().CurrentQuestion();
    if (!question) return false;
    std::vector<ChapterQuestionAnswer*> wrong;
    for (const auto& answer : question->Answers)
        if (!answer->CorrectAnswer() && answer->Visible()) wrong.push_back(answer.get());
    if (wrong.size() < 2) {
        CDebug::LogNotice("Available answer is less then 3 !!!");
        return false;
    }
    // Half is taken of all answers, hidden ones included. With four answers and one of them right,
    // 4 / 2 = 2 wrong ones go, leaving the right one and one wrong. The loop stops early when no
    // wrong ones are left.
    for (size_t left = question->Answers.size() / 2; left > 0 && !wrong.empty(); --left) {
        int drawn = Random::Shared().Range(0, int(wrong.size()));
        CDebug::LogNotice(drawn);
        CDebug::LogNotice("Idx : ", drawn, ", ", *wrong[size_t(drawn)]);
        wrong[size_t(drawn)]->Save().Visible = false;
        // Taken out of the candidates so that it cannot be drawn again.
        wrong.erase(wrong.begin() + drawn);
    }
    return true;
}

bool AskFriendQuizHelpItem::useItem(int) {
    const ChapterQuestion* question = G::Question().CurrentQuestion();
    if (!question) return false;
    for (const auto& answer : question->Answers) {
        if (!answer->CorrectAnswer()) continue;
        // Only the first right answer gets a new figure; the others keep theirs.
        answer->Save().Percentage = Random::Shared().Range(10, 100);
        return true;
    }
    return false;
}
