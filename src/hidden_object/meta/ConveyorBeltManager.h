#pragma once

#include "core/engine/AbstractEngine.h"
#include "hidden_object/meta/TechUnit.h"

// The conveyor belt that shows what to look for, and its upgrades.
class ConveyorBeltManager : public AbstractEngine<ConveyorBeltManager>, public TechUnit {
public:
    CLASS(ConveyorBeltManager, PlainEngine)

    ConveyorBeltManager();
    Engines Dependencies() override;

protected:
    void SetUp() override { Create("[ConveyorBeltManager]."); }
    int ChapterCap(const Chapter& chapter) const override;
    int NextLevel() const override;
};

namespace G {
::ConveyorBeltManager& ConveyorBeltManager();
}
