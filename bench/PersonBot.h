#pragma once

#include <cmath>

#include "LevelBot.h"
#include "platform/ui/EventSystem.h"

// Plays as people do: one find takes long, the next one doesn't, some taps miss, and nobody saves up birds or
// gives them other colours.
class PersonBot : public LevelBot {
public:
    explicit PersonBot(double pace) : LevelBot(pace, 0) {}

protected:
    double NextFind() const override;
    double Search(double seconds) override;
    void Recolour() override {}
    void FindOne() override;
    void SendBirds() override;

private:
    static bool Happens(float chance) { return Random::Shared().Range(0.0f, 1.0f) < chance; }
    static void TapBeside();
};

inline double PersonBot::NextFind() const {
    double seconds = pace * std::exp(Random::Shared().Range(-0.9f, 0.9f));
    return Happens(0.05f) ? seconds + 15 : seconds;  // stuck
}

// While there is nothing to find, the birds are sent on.
inline double PersonBot::Search(double seconds) {
    if (ChooseThing()) return seconds;
    SendBirds();
    return 0;
}

inline void PersonBot::FindOne() {
    if (Happens(0.1f)) TapBeside();
    if (!IsAsked(ConditionType::ColorsInRow)) lastColor = ObjectColorType::None;  // takes what comes first
    LevelBot::FindOne();
}

inline void PersonBot::TapBeside() {
    for (int i = 0; i < 100; ++i) {
        Vector2 point{float(Screen::Width()) * Random::Shared().Range(0.15f, 0.85f),
                      float(Screen::Height()) * Random::Shared().Range(0.25f, 0.85f)};
        const SceneObject* hit = EventSystem::HitTest(point);
        bool isPicture = hit && hit->IsChildOf(G::GameHiddenObject()->containerHiddenObjects);
        if (isPicture && !hit->GetComponent<HiddenObject>()) return TapAt(point, 1.0 / 30);
    }
}

// Each find goes to a bird at once, of its own colour if one is free; full birds go to the shelf.
inline void PersonBot::SendBirds() {
    auto waiting = HiddenObject::currentSelectedHiddenObjects();
    bool isDone = !ChooseThing();
    std::vector<Ref<Drone>> birds = G::GameHiddenObject()->droneList;
    std::erase_if(birds, [](Drone* bird) { return bird->isLocked || bird->isBusy; });
    auto matches = [&](Drone* bird) {
        return std::ranges::find(waiting, bird->colorType, &HiddenObject::colorType) != waiting.end();
    };
    std::ranges::stable_partition(birds, matches);
    auto free = std::ranges::find_if(birds, &Drone::HasCapacity);
    bool mustMatch = IsAsked(ConditionType::ObjectsCorrectColor) && !isDone;
    if (!waiting.empty() && free != birds.end() && (!mustMatch || matches(*free))) TapAt(*(*free)->object);
    if (isDone || !std::ranges::all_of(birds, &Drone::HasCapacity)) TapAt(*Warehouse::myInstance()->object);
}
