/*
 * Plays a tree of sequences with routines. The outermost player starts SequenceCoroutine when it
 * is enabled; this waits, shows its object and passes control to the method for its type. Plain
 * entries go through ShowEntry, nested players through their own SequenceCoroutine. Played in
 * order, a nested run is awaited; in the other types it runs beside the caller, which does not
 * wait for its end.
 */
#include "ui/effects/PrefabSequencePlayer.h"

#include "core/util/Extensions.h"

REGISTER_CLASS(PrefabSequencePlayer)

namespace {

// Null for an empty entry too, which is then treated like a plain one.
PrefabSequencePlayer* PlayerOf(const Ref<SceneObject>& entry) {
    return entry ? entry->GetComponent<PrefabSequencePlayer>() : nullptr;
}

void SetShown(const Ref<SceneObject>& entry, bool isShown) {
    if (entry) entry->SetActive(isShown);
}

}  // namespace

void PrefabSequencePlayer::OnEnable() {
    // SequenceCoroutine enables a nested object itself, so without this check that would start a
    // second run.
    if (!isNestedSequence) StartRoutine(SequenceCoroutine(this));
}

Routine PrefabSequencePlayer::SequenceCoroutine(Ref<PrefabSequencePlayer> root) {
    co_await Wait(Seconds(delay));
    object->SetActive(true);
    if (prefabSequences.empty()) {
        co_await Wait(Seconds(duration));
    } else if (sequenceType == SequenceType::sequential) {
        co_await PlayInOrder(root);
    } else if (sequenceType == SequenceType::allAtOnce) {
        co_await PlayAllAtOnce(root);
    } else if (sequenceType == SequenceType::random) {
        co_await PlayShuffled(root);
    } else {
        // With 3 there are three passes, with 0 none. Nested runs are only started here, so an
        // endless loop over them alone would never give up control without the wait below.
        for (int pass = 0; loops == -1 || pass < loops; ++pass) {
            co_await PlayShuffled(root);
            // Only plain entries take time.
            if (!HasPlainEntry()) co_await Wait(Seconds(duration));
        }
    }
    // The outermost player stays shown after its last entry.
    if (isNestedSequence) object->SetActive(!turnOff);
}

Routine PrefabSequencePlayer::PlayInOrder(Ref<PrefabSequencePlayer> root) {
    for (size_t i = 0; i < prefabSequences.size(); ++i) {
        if (PrefabSequencePlayer* nested = PlayerOf(prefabSequences[i]))
            co_await nested->SequenceCoroutine(root);
        else
            co_await ShowEntry(prefabSequences[i]);
        // Comes after the nested run, so here the turnOff of this player overrides that of the
        // nested one.
        SetShown(prefabSequences[i], !turnOff);
    }
}

Routine PrefabSequencePlayer::PlayAllAtOnce(Ref<PrefabSequencePlayer> root) {
    for (const Ref<SceneObject>& entry : prefabSequences) {
        if (PrefabSequencePlayer* nested = PlayerOf(entry))
            root->StartRoutine(nested->SequenceCoroutine(root));
        else
            SetShown(entry, true);
    }
    // Counts for nested entries as well: they are hidden after this time, whether their runs have
    // ended or not.
    co_await Wait(Seconds(duration));
    for (const Ref<SceneObject>& entry : prefabSequences) SetShown(entry, !turnOff);
}

Routine PrefabSequencePlayer::PlayShuffled(Ref<PrefabSequencePlayer> root) {
    IListExtensions::Shuffle(prefabSequences);
    for (size_t i = 0; i < prefabSequences.size(); ++i) {
        if (PrefabSequencePlayer* nested = PlayerOf(prefabSequences[i])) {
            root->StartRoutine(nested->SequenceCoroutine(root));
            continue;
        }
        co_await ShowEntry(prefabSequences[i]);
        SetShown(prefabSequences[i], !turnOff);
    }
}

// An empty entry shows nothing but still takes its time, and so makes a pause.
Routine PrefabSequencePlayer::ShowEntry(Ref<SceneObject> entry) {
    SetShown(entry, true);
    co_await Wait(Seconds(duration));
}

bool PrefabSequencePlayer::HasPlainEntry() const {
    return std::any_of(prefabSequences.begin(), prefabSequences.end(),
                       [](const Ref<SceneObject>& entry) { return entry && !PlayerOf(entry); });
}
