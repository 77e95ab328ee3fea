#pragma once

#include <map>

#include "hidden_object/meta/Ability.h"

class Chapter;

// A commander or a drone. Its abilities belong to its level: when all that can be bought are at their
// maximum, it rises to the next one and gets new ones. Chapters limit how far.
class AbstractCharacter : public RefTarget {
public:
    virtual int ID() const = 0;
    virtual int UnlockAtGameLevel() const = 0;
    virtual int UnlockAtChapterID() const = 0;
    virtual int level() const = 0;                           // as far as the current chapter allows
    virtual int GetLevel(const Chapter* chapter) const = 0;  // as far as that one allows
    virtual int MaxLevel() const = 0;
    virtual std::string ImageName() const = 0;
    virtual std::string GetImageName(const Chapter* chapter) const = 0;
    virtual bool CanLevelUp() const = 0;
    virtual bool AbilitiesMaxed() const = 0;
    virtual void LevelUp() = 0;
    virtual void Reset() = 0;

    void Init();  // once; it makes the abilities
    void UpdateCurrentLevelAbilities(int overrideLevel = -1);
    void RegisterAbility(const std::string& type, int levelOverride = -1);
    // "commander-2-1-commander_extraTime": names an ability in AbilityManager
    std::string GetFullIdentifier(const std::string& type, int levelOverride = -1) const;
    bool HasAbility(const std::string& type) const { return abilities.count(type); }
    std::shared_ptr<AbilityLevelDB> GetAbilityLevel(const std::string& type) const;  // or none
    int TotalAbilityLevelMaxedOut() const;
    int GetAllActiveActivityMinimumLevel() const;
    void OnAbilityLevelUp(Ability& ability);

    const std::string characterType;            // "commander" or "drone"
    std::map<std::string, Ability*> abilities;  // of the present level, by type
    bool Initialized = false;

protected:
    explicit AbstractCharacter(std::string type) : characterType(std::move(type)) {}
    virtual const Table<AbilityLevelDB> AbilityLevels() const = 0;  // of all levels
    virtual bool IsSelected() const = 0;                            // by the current chapter
};
