/*
 * Keeps all values in memory and sends only changed ones to the disk. Getters and setters work on
 * one Store, which notes the key of each change. A flush gathers the present values of these keys
 * and hands them to the Writer, whose thread passes them to the file. The Store loads the file
 * once, when it is made and holds the folder lock. The order of its members matters: at the end
 * the writer finishes first, and the lock is released last.
 */
#include "platform/data/Preferences.h"

#include <atomic>
#include <condition_variable>
#include <filesystem>
#include <mutex>
#include <set>
#include <thread>

#include "platform/base/Log.h"
#include "platform/base/PerGame.h"
#include "platform/data/FolderLock.h"
#include "platform/data/Folders.h"
#include "platform/data/PreferencesFile.h"

namespace {

// Writes changes on a thread of its own. Changes that come while it is busy are written together afterwards.
class Writer {
public:
    explicit Writer(PreferencesFile& file) : file(file) {}

    void Add(PreferenceValues changes) {
        std::lock_guard lock(mutex);
        // Newer values replace those still waiting, so a key is written once, with its latest
        // value.
        for (auto& [key, value] : changes) pending.insert_or_assign(key, std::move(value));
        // Tests what is pending, not what was given: a flush without new changes still retries
        // those that failed.
        if (pending.empty()) return;
        isDue = true;
        if (!thread.joinable()) thread = std::jthread([this](std::stop_token stop) { Run(stop); });
        changed.notify_all();
    }
    void Wait() {
        std::unique_lock lock(mutex);
        // Also returns after a failed write, since that clears both flags; the caller has to ask
        // IsFailing.
        changed.wait(lock, [this] { return !busy && !isDue; });
    }
    bool IsFailing() const { return isFailing; }

private:
    void Run(std::stop_token stop) {
        std::unique_lock lock(mutex);
        // A stop request does not cut off work: the wait still gives true while something is due,
        // and false only when nothing is. So the last flush is written before the thread ends.
        while (changed.wait(lock, stop, [this] { return isDue; })) {
            PreferenceValues changes = std::move(pending);
            // A map that was moved from may still hold anything.
            pending.clear();
            isDue = false;
            busy = true;
            // The disk may be slow; Add must not wait for it while the game runs.
            lock.unlock();
            Write(changes);
            lock.lock();
            busy = false;
            // Merging keeps the keys that pending already has. If coins=5 failed and coins=7 came
            // meanwhile, 7 stays. isDue is left alone, or a full disk would make this loop spin.
            if (isFailing) pending.merge(changes);  // the next flush retries them
            changed.notify_all();
        }
    }

    // A full disk fails at every flush and is reported once.
    void Write(const PreferenceValues& changes) {
        // An exception that left the thread's function would end the whole program.
        try {
            file.Write(changes);
            isFailing = false;
        } catch (const std::exception&) {
            if (!isFailing) Log::CurrentException("writing the preferences");
            isFailing = true;
        }
    }

    PreferencesFile& file;
    std::mutex mutex;
    std::condition_variable_any changed;
    PreferenceValues pending;
    bool isDue = false;  // not while failed changes wait for the next flush
    bool busy = false;
    std::atomic<bool> isFailing = false;
    std::jthread thread;  // last: it ends first, when all is written
};

// The values in memory and the keys that differ from what was last handed to the writer. With an
// obstacle it still works for this run, but nothing reaches the disk.
class Store {
public:
    Store() {
        if (lock.IsTaken()) {
            obstacle = Preferences::Obstacle::OtherRun;
            Log::Warning("Another run uses the preferences: this one keeps nothing");
        } else if (!TryRun("reading the preferences", [this] { values = file.Load(); })) {
            obstacle = Preferences::Obstacle::Unreadable;
        }
    }
    ~Store() { Flush(); }

    template <class T>
    const T* Find(std::string_view key) const {
        auto found = values.find(key);
        return found == values.end() ? nullptr : std::get_if<T>(&found->second);
    }
    bool Has(std::string_view key) const { return values.find(key) != values.end(); }

    template <class T>
    void Set(std::string_view key, T value) {
        // A value of another type is not found here, so changing 1 to 1.0f counts as a change.
        const T* present = Find<T>(key);
        if (present && *present == value) return;
        values.insert_or_assign(std::string(key), std::move(value));
        changedKeys.emplace(key);
    }
    std::vector<std::string> Keys() const {
        std::vector<std::string> keys;
        for (const auto& [key, value] : values) keys.push_back(key);
        return keys;
    }
    void Copy(std::string_view from, std::string_view to) {
        auto found = values.find(from);
        // An absent source deletes the target, so that afterwards both are alike.
        if (found == values.end()) return Delete(to);
        values.insert_or_assign(std::string(to), PreferenceValue(found->second));
        changedKeys.emplace(to);
    }
    void Delete(std::string_view key) {
        auto found = values.find(key);
        if (found == values.end()) return;
        values.erase(found);
        changedKeys.emplace(key);
    }
    void DeleteAll() {
        for (const auto& [key, value] : values) changedKeys.insert(key);
        values.clear();
    }
    const PreferenceValues& GetAll() const { return values; }
    void SetAll(PreferenceValues given) {
        // Marks the old keys first, so that those missing from the new values are deleted on the
        // disk too. Going from {a, b} to {b, c} marks a, b and c; the flush then removes a.
        DeleteAll();
        values = std::move(given);
        for (const auto& [key, value] : values) changedKeys.insert(key);
    }

    void Flush() {
        // Writing now could spoil the file of the other run, or one that could not be read.
        if (obstacle != Preferences::Obstacle::None) return;
        PreferenceValues changes;
        for (const std::string& key : changedKeys) {
            auto found = values.find(key);
            // An empty value tells the file to delete the key. Texts are shared, not copied; they
            // are const, so the writer's thread can read them without a lock.
            changes.emplace(key, found == values.end() ? PreferenceValue() : found->second);
        }
        changedKeys.clear();
        writer.Add(std::move(changes));
    }
    void Wait() { writer.Wait(); }
    bool IsFailing() const { return writer.IsFailing(); }
    bool WasDamaged() const { return file.WasDamaged(); }
    bool HasLostChanges() const { return file.HasLostChanges(); }

    Preferences::Obstacle obstacle = Preferences::Obstacle::None;

private:
    static const std::string& MakeFolder() {
        std::error_code refused;  // then there is nothing to read either, and each write says so
        std::filesystem::create_directories(Folders::Persistent(), refused);
        // What players save is for no other user of this computer.
        std::filesystem::permissions(Folders::Persistent(), std::filesystem::perms::owner_all, refused);
        return Folders::Persistent();
    }

    // Making the folder is part of this initializer, because the lock opens the folder and the
    // file lies in it.
    FolderLock lock{MakeFolder()};  // first: it is held until all is written
    PreferencesFile file{Folders::Persistent() + "/preferences.db"};
    PreferenceValues values;
    std::set<std::string, std::less<>> changedKeys;  // since the last flush
    Writer writer{file};
};

PerGame<Store> store;

}  // namespace

int Preferences::GetInt(std::string_view key, int otherwise) {
    const int* found = store->Find<int>(key);
    return found ? *found : otherwise;
}

float Preferences::GetFloat(std::string_view key, float otherwise) {
    const float* found = store->Find<float>(key);
    return found ? *found : otherwise;
}

std::string Preferences::GetText(std::string_view key, std::string_view otherwise) {
    const SharedText* found = store->Find<SharedText>(key);
    return found ? **found : std::string(otherwise);
}

void Preferences::SetInt(std::string_view key, int value) {
    store->Set(key, value);
}

void Preferences::SetFloat(std::string_view key, float value) {
    store->Set(key, value);
}

void Preferences::SetText(std::string_view key, std::string value) {
    const SharedText* present = store->Find<SharedText>(key);
    // Set would compare the pointers, not the texts, and take an equal text for a change.
    if (present && **present == value) return;
    store->Set(key, std::make_shared<const std::string>(std::move(value)));
}

bool Preferences::HasRecord(std::string_view key) {
    const SharedText* found = store->Find<SharedText>(key);
    return found && !(*found)->empty() && **found != "{}";
}

void Preferences::ReadRecord(std::string_view key, const TypeInfo& type, void* record) {
    // Call this only after HasRecord gave true: the pointer is not checked. The copy keeps the
    // text alive even if the key is set anew during the reading.
    SharedText text = *store->Find<SharedText>(key);
    try {
        ReadJson(std::string_view(*text), type, record);
    } catch (const JsonError& error) {
        throw JsonError("preference " + std::string(key) + ", " + error.what());
    }
}

bool Preferences::Has(std::string_view key) {
    return store->Has(key);
}

std::vector<std::string> Preferences::Keys() {
    return store->Keys();
}

void Preferences::Copy(std::string_view from, std::string_view to) {
    store->Copy(from, to);
}

void Preferences::Delete(std::string_view key) {
    store->Delete(key);
}

void Preferences::DeleteAll() {
    store->DeleteAll();
}

PreferenceValues Preferences::GetAll() {
    // A copy of the map that shares its texts, so a snapshot costs little even with large records.
    return store->GetAll();
}

void Preferences::SetAll(PreferenceValues values) {
    store->SetAll(std::move(values));
}

bool Preferences::HaveLostChanges() {
    return store->HasLostChanges();
}

bool Preferences::WereDamaged() {
    return store->WasDamaged();
}

void Preferences::Flush() {
    store->Flush();
}

bool Preferences::FlushAndWait() {
    store->Flush();
    store->Wait();
    return !store->IsFailing();
}

bool Preferences::IsDiskRefusing() {
    return store->IsFailing();
}

Preferences::Obstacle Preferences::FindObstacle() {
    return store->obstacle;
}
