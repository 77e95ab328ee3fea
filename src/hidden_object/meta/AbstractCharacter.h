#pragma once

#include <map>

#include "core/engine/Logger.h"
#include "hidden_object/meta/Ability.h"

class Chapter;

// A commander or a drone. Its abilities belong to its level: when all that can be bought are at their
// maximum, it rises to the next one and gets new ones. Chapters limit how far.
class AbstractCharacter : public RefTarget {
public:
    virtual int ID() const = 0;
    virtual int UnlockAtGameLevel() const = 0;
    virtual int UnlockAtChapterID() const = 0;
    // Without a chapter: of the current one.
    bool IsSelected(const Chapter* chapter = nullptr) const;  // by this chapter
    int level() const;                                        // as far as the current chapter allows
    int GetLevel(const Chapter* chapter) const;               // as far as that one allows
    int MaxLevel() const;
    std::string ImageName() const { return GetImageName(nullptr); }
    virtual std::string GetImageName(const Chapter* chapter) const = 0;  // without a chapter: the current one
    bool CanLevelUp() const;
    bool AbilitiesMaxed() const;
    void LevelUp();
    virtual void Reset() = 0;

    void Init();  // once; it makes the abilities
    void UpdateCurrentLevelAbilities(int overrideLevel = -1);
    void FollowLevel();  // the same, if it was left behind by a change of the chapter or of the whole game
    void RegisterAbility(const std::string& type, int levelOverride = -1);
    // "commander-2-1-commander_extraTime": names an ability in AbilityManager
    std::string GetFullIdentifier(const std::string& type, int levelOverride = -1) const;
    bool HasAbility(const std::string& type) const { return abilities.count(type); }
    std::shared_ptr<AbilityLevelDB> GetAbilityLevel(const std::string& type) const;  // or null
    double GetAbilityValue(const std::string& type, double otherwise) const;         // as a number
    int TotalAbilityLevelMaxedOut() const;
    int GetAllActiveActivityMinimumLevel() const;
    void OnAbilityLevelUp(Ability& ability);

    const std::string characterType;            // "commander" or "drone"
    std::map<std::string, Ability*> abilities;  // of the present level, by type
    bool Initialized = false;

protected:
    AbstractCharacter(std::string type, Logger log) : characterType(std::move(type)), Log(log) {}
    virtual Table<AbilityLevelDB> AbilityLevels() const = 0;   // of all levels
    virtual int SelectedID(const Chapter& chapter) const = 0;  // whom this chapter has
    virtual int& SavedLevel() const = 0;
    virtual int LevelCount() const = 0;
    virtual int ChapterCap(const Chapter& chapter) const = 0;
    virtual void OnLevelReached() = 0;  // gives what the new level brings

    const Logger Log;

private:
    int abilitiesLevel = 0;  // the level of the present abilities
};
