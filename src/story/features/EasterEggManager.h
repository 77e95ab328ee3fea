#pragma once

#include "core/engine/AbstractEngine.h"
#include "story/features/EasterEgg.h"

// The easter eggs that the player has met in the dialogues.
class EasterEggManager : public AbstractEngine<EasterEggManager> {
public:
    CLASS(EasterEggManager, PlainEngine)

    std::vector<std::unique_ptr<::EasterEgg>> EasterEggs;

    ::EasterEgg* GetEasterEgg(const std::string& code, EasterEggType type);  // made when there is none
    std::vector<::EasterEgg*> GetEasterEggs(const std::string& chapterFormat) const;  // whose code holds it

    ::EasterEgg* CurrentEasterEgg() const { return currentEasterEgg; }  // unlocked by the next sharing
    void SetCurrentEasterEgg(::EasterEgg* egg);
    bool Unlock(::EasterEgg& egg, bool force);  // with its rewards, once
    Event<::EasterEgg&> OnUnlocked;

    Engines Dependencies() override;

protected:
    void SetUp() override;

private:
    Ref<::EasterEgg> currentEasterEgg;
};

namespace G {
EasterEggManager& EasterEgg();
}
