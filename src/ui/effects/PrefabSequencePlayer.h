#pragma once

#include "platform/object/Component.h"

// Shows objects one after another, together or in random order. Entries that have a player of their own are
// sequences within this one; everything ends when the outermost player is hidden.
class PrefabSequencePlayer : public Component {
public:
    MEMBER_ENUM(SequenceType, sequential, allAtOnce, random, randomLoop)
    CLASS(PrefabSequencePlayer, Component)
    FIELDS(sequenceType, isNestedSequence, delay, duration, prefabSequences, turnOff, loops)

    // One run from its delay to its end. `root` is the outermost player, on which inner ones run beside it.
    Routine SequenceCoroutine(Ref<PrefabSequencePlayer> root);

    SequenceType sequenceType = SequenceType::sequential;
    bool isNestedSequence = false;                  // starts only when the sequence around it comes to it
    float delay = 0;                                // seconds before it shows itself
    float duration = 1;                             // seconds that each entry is shown, or all together
    std::vector<Ref<SceneObject>> prefabSequences;  // random orders stay: the next one starts from the last
    bool turnOff = true;                            // entries are hidden when their time is over
    int loops = -1;                                 // passes of randomLoop; -1: without end

protected:
    void OnEnable() override;

private:
    Routine PlayInOrder(Ref<PrefabSequencePlayer> root);
    Routine PlayAllAtOnce(Ref<PrefabSequencePlayer> root);
    Routine PlayShuffled(Ref<PrefabSequencePlayer> root);
    Routine ShowEntry(Ref<SceneObject> entry);
    bool HasPlainEntry() const;
};
