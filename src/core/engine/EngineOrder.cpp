/*
 * Walks depth first through the engines that wait for each other, once for initialization and once
 * for starting, and logs what would keep the game from coming up. Search keeps the current chain
 * in path and whatever it has visited in known. WhoIsLate uses the same two relations to tell what
 * a late engine still waits for.
 */
#include "core/engine/EngineOrder.h"

#include <algorithm>

#include "core/engine/CDebug.h"

namespace {

// One of the two ways in which engines wait for each other.
struct Relation {
    const char* verb;
    Engines (IEngine::*others)();
    bool (IEngine::*isThere)() const;
};
constexpr Relation initialization{" needs ", &IEngine::Needs, &IEngine::Initialized};
constexpr Relation start{" starts after ", &IEngine::StartsAfter, &IEngine::Started};

bool Contains(const Engines& engines, const IEngine* engine) {
    return std::ranges::find(engines, engine) != engines.end();
}

// Follows every engine to those that it waits for, and these to theirs.
class Search {
public:
    Search(const Engines& all, const Relation& relation) : all(all), relation(relation) {}

    void Follow(IEngine* engine) {
        // Has to come before the check of known, which holds the engines on path as well: the
        // other way round no circle would be found.
        if (Contains(path, engine)) return NameCircle(engine);
        if (Contains(known, engine)) return;
        known.push_back(engine);
        path.push_back(engine);
        for (IEngine* other : (engine->*relation.others)()) {
            // An engine outside the list is no error if it is already there.
            if (Contains(all, other))
                Follow(other);
            else if (!(other->*relation.isThere)())
                Fail(engine->ToText() + relation.verb + other->ToText() + ", which is not in the list");
        }
        path.pop_back();
    }

private:
    void NameCircle(const IEngine* engine) const {
        std::string circle;
        // Begins at the repeated engine: if path is c, a, b and a comes again, the text is "a
        // needs b needs a".
        for (auto next = std::ranges::find(path, engine); next != path.end(); ++next)
            circle += (*next)->ToText() + relation.verb;
        Fail(circle + engine->ToText());
    }
    static void Fail(const std::string& reason) {
        CDebug::LogError("[GameEngine].The game cannot start: ", reason);
    }

    const Engines& all;
    const Relation& relation;
    Engines path, known;
};

}  // namespace

void CheckEngineOrder(const Engines& engines) {
    for (const Relation& relation : {initialization, start}) {
        Search search(engines, relation);
        for (IEngine* engine : engines) search.Follow(engine);
    }
}

std::string WhoIsLate(const Engines& late, bool isStart) {
    const Relation& relation = isStart ? start : initialization;
    std::string text;
    for (IEngine* engine : late) {
        std::string others;
        for (IEngine* other : (engine->*relation.others)())
            if (!(other->*relation.isThere)()) others += (others.empty() ? "" : ", ") + other->ToText();
        text += " " + engine->ToText();
        // Without brackets, the engine waits for nobody and is itself the late one.
        if (!others.empty()) text += " (waits for " + others + ")";
    }
    return text;
}
