/*
 * Keeps one egg object for each saved egg and adds others when they are first asked for. Unlocking
 * goes through the player's purchase, and listeners hear of it only after that has succeeded.
 */
#include "story/features/EasterEggManager.h"

#include "economy/player/PlayerManager.h"
#include "platform/text/Utf8.h"

REGISTER_CLASS(EasterEggManager)

EasterEggManager& G::EasterEgg() {
    return EasterEggManager::Instance();
}

Engines EasterEggManager::Dependencies() {
    return {&G::Player()};
}

void EasterEggManager::SetUp() {
    // Destroys the former eggs, so pointers handed out earlier end here.
    EasterEggs.clear();
    for (const auto& row : G::Data().UserData->EasterEggs)
        EasterEggs.push_back(std::make_unique<::EasterEgg>(row->Code, row->Type));
    std::string list;
    for (const auto& egg : EasterEggs) list += egg->ToString() + "\n";
    CDebug::Log("[EasterEggManager].EasterEggList[", EasterEggs.size(), "] : ##########\n", list);
}

::EasterEgg* EasterEggManager::GetEasterEgg(const std::string& code, EasterEggType type) {
    for (const auto& egg : EasterEggs)
        if (Utf8::EqualsIgnoreCase(egg->Code(), code) && egg->Type() == type) return egg.get();
    // The vector holds owning pointers, so the eggs themselves stay where they are when it grows
    // and pointers given out before remain valid.
    EasterEggs.push_back(std::make_unique<::EasterEgg>(code, type));
    return EasterEggs.back().get();
}

std::vector<::EasterEgg*> EasterEggManager::GetEasterEggs(const std::string& chapterFormat) const {
    std::vector<::EasterEgg*> found;
    for (const auto& egg : EasterEggs)
        if (egg->Code().find(chapterFormat) != std::string::npos) found.push_back(egg.get());
    return found;
}

void EasterEggManager::SetCurrentEasterEgg(::EasterEgg* egg) {
    CDebug::Log("[EasterEggManager].SetCurrentEasterEgg : ", Ref<::EasterEgg>(egg));
    currentEasterEgg = egg;
}

// On a refused purchase nothing is announced and the caller gets false.
bool EasterEggManager::Unlock(::EasterEgg& egg, bool force) {
    if (!G::Player().Purchase(egg, force)) return false;
    CDebug::Log("[EasterEggManager].Unlock success ...");
    OnUnlocked(egg);
    return true;
}
