#pragma once

#include "core/engine/AbstractEngine.h"

// The quizzes.
class QuestionManager : public AbstractEngine<QuestionManager> {
public:
    CLASS(QuestionManager, PlainEngine)

    bool UseUpdate() const override { return true; }

protected:
    double UpdateInterval() const override { return 0.1; }
};

namespace G {
QuestionManager& Question();
}
