#include "story/features/QuestionManager.h"

REGISTER_CLASS(QuestionManager)

QuestionManager& G::Question() {
    return QuestionManager::Instance();
}
