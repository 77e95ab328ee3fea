#pragma once

#include "hidden_object/meta/Ability.h"

class Chapter;

// The warehouse or the conveyor belt: one level in the whole game, and abilities in each chapter. When all
// abilities of a chapter are at their maximum, the level rises.
class TechUnit {
public:
    int Level() const;  // as far as the current chapter allows
    void SetLevel(int level) { Save().Level = level; }
    std::shared_ptr<TechUpgradeLevelDB> _db() const;  // of this level, or null
    std::string sprite() const;

    Ability* GetAbility(const std::string& type) const;  // of the current chapter
    std::vector<Ability*> GetAllAbility() const;
    float GetProgress() const;  // 0 to 1
    void LevelUp();             // if all are at their maximum

    int maxLevels = 3;

protected:
    TechUnit(std::string techUpgradeType, std::string idPrefix, std::vector<std::string> abilityTypes);
    void Create(const char* name);  // its abilities in all chapters; the name is for the log
    std::string AbilityID(const Chapter& chapter, const std::string& type) const;
    virtual int ChapterCap(const Chapter& chapter) const = 0;
    virtual int NextLevel() const = 0;
    TechUpgradeTypeSave& Save() const { return *G::Data().UserData->GetTechUpgrade(techUpgradeType); }

    const std::string techUpgradeType, idPrefix;
    const std::vector<std::string> _listAbilityType;
};
