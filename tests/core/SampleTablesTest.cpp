/*
 * Checks the sample game tables against each other and against the enumerations of the code. All
 * gathers one column as a set, and ExpectKnown reports each value of it that is missing from a
 * second set, which comes from another column or from Names. The last test compares rows instead,
 * since it needs chapter, level and condition together.
 */
#include <gtest/gtest.h>

#include <set>

#include "backend/GameTables.h"
#include "core/records/BoosterType.h"
#include "core/records/db/GameDB.h"

namespace {

// The values of `member` in all rows; empty ones name nothing and are left out.
template <class Row, class Of, class Value>
std::set<Value> All(const Table<Row>& table, Value Of::*member) {
    // Row and Of are deduced apart, so a member declared in a base record can be read from a table
    // of derived rows, as AbilityLevelDB::AbilityType is from CommanderAbilityLevels.
    std::set<Value> values;
    for (const auto& row : table)
        if ((*row).*member != Value()) values.insert((*row).*member);
    return values;
}

// Works in one direction: a known value that nobody uses is fine, and an empty `used` passes. It
// goes on after a failure, so one run lists all unknown values. Both sets must hold the same type,
// which is why enumerations are compared by name.
template <class Value>
void ExpectKnown(const std::set<Value>& used, const std::set<Value>& known, const char* what) {
    for (const Value& value : used) EXPECT_TRUE(known.contains(value)) << "no " << what << " " << value;
}

// Gives the names under which the values of E are registered, so that they can be compared with
// the text columns of the tables.
template <NamedEnum E>
std::set<std::string> Names() {
    std::set<std::string> names;
    for (const EnumInfo::Entry& entry : EnumOf<E>().Entries()) names.insert(entry.name);
    return names;
}

}  // namespace

TEST(SampleTables, NameOnlyWhatExists) {
    auto db = ReadGameTables();

    auto rewards = All(db->RewardTemplates, &RewardTemplateDB::Id);
    // Generic because each table has its own row type; the set of templates is gathered once and
    // shared by all calls.
    auto expectRewards = [&](const auto& table, auto member) {
        ExpectKnown(All(table, member), rewards, "reward template");
    };
    expectRewards(db->PlayerLevels, &PlayerLevelDB::RewardTemplateId);
    expectRewards(db->GlobalRewards, &GlobalRewardDB::RewardTemplateId);
    expectRewards(db->GameItems, &GameItemDB::RewardTemplateID);
    expectRewards(db->GameItemBundles, &GameItemBundleDB::RewardTemplateId);
    expectRewards(db->GameItemBundlePacks, &GameItemBundlePackDB::RewardTemplateId);
    expectRewards(db->PlayerMissions, &PlayerMissionDB::RewardTemplateID);
    expectRewards(db->CommanderLevels, &CommanderLevelDB::CommanderUpgradeRewardTemplateId);
    expectRewards(db->Chapters, &ChapterDB::ChapterCompleteRewardTemplateId);
    // These four members have one type, so a plain list can hold them; a row may leave out some of
    // its rewards, since All skips empty names.
    for (auto member : {&LevelMenuChallengeDB::ChallengePassRewardTemplateId,
                        &LevelMenuChallengeDB::ChallengePerfectRewardTemplateId,
                        &LevelMenuChallengeDB::ChallengeBonusRewardTemplateId,
                        &LevelMenuChallengeDB::ChallengeChestRewardTemplateId})
        expectRewards(db->LevelMenuChallenges, member);

    auto rules = All(db->AvailabilityRules, &AvailabilityRuleDB::Id);
    // A row without a rule passes, as All leaves its empty value out.
    ExpectKnown(All(db->RewardTemplates, &RewardTemplateDB::AvailabilityRuleId), rules, "rule");
    ExpectKnown(All(db->VivuzivShopItems, &VivuzivShopItemDB::AvailabilityRuleId), rules, "rule");

    auto items = All(db->GameItems, &GameItemDB::Id);
    ExpectKnown(All(db->GameItemBundlePacks, &GameItemBundlePackDB::GameItemId), items, "item");
    ExpectKnown(All(db->GameItemDiscounts, &GameItemDiscountDB::GameItemId), items, "item");

    auto abilities = All(db->Abilities, &AbilityDB::AbilityType);
    ExpectKnown(All(db->AbilityLevels, &AbilityLevelDB::AbilityType), abilities, "ability");
    ExpectKnown(All(db->AbilityPrices, &AbilityPriceDB::AbilityType), abilities, "ability");
    // Rows of commanders and drones have two references each: the ability is checked here, the
    // owner's ID further down.
    ExpectKnown(All(db->CommanderAbilityLevels, &AbilityLevelDB::AbilityType), abilities, "ability");
    ExpectKnown(All(db->DroneAbilityLevels, &AbilityLevelDB::AbilityType), abilities, "ability");

    auto commanders = All(db->Commanders, &CommanderDB::ID);
    ExpectKnown(All(db->Chapters, &ChapterDB::DefaultCommanderId), commanders, "commander");
    ExpectKnown(All(db->CommanderAbilityLevels, &CharacterAbilityLevelDB::ID), commanders, "commander");
    auto drones = All(db->Drones, &DroneDB::ID);
    ExpectKnown(All(db->Chapters, &ChapterDB::DefaultDroneId), drones, "drone");
    ExpectKnown(All(db->DroneAbilityLevels, &CharacterAbilityLevelDB::ID), drones, "drone");

    auto albums = All(db->MusicAlbums, &MusicAlbumDB::Id);
    ExpectKnown(All(db->Commanders, &CommanderDB::MusicAlbumID), albums, "album");
    ExpectKnown(All(db->Musics, &MusicDB::MusicAlbumId), albums, "album");

    // The table is checked against itself: each follower must be the name of some tutorial. A
    // tutorial without a follower passes.
    ExpectKnown(All(db->Tutorials, &TutorialDB::NextTutorial), All(db->Tutorials, &TutorialDB::Name),
                "tutorial");
}

// The tables keep these values as text, so a misspelt name would still compile and load; comparing
// with the registered names brings it to light here.
TEST(SampleTables, SpellTheNamesOfEnumerations) {
    auto db = ReadGameTables();
    ExpectKnown(All(db->RewardTemplates, &RewardTemplateDB::RewardType), Names<RewardType>(), "reward");
    ExpectKnown(All(db->GameItems, &GameItemDB::RewardType), Names<RewardType>(), "reward");
    ExpectKnown(All(db->GameItems, &GameItemDB::CurrencyType), Names<CurrencyType>(), "currency");
    ExpectKnown(All(db->VivuzivShopItems, &VivuzivShopItemDB::Type), Names<RewardType>(), "reward");
    // This holds for shop items of all types: a SubType is either empty or the name of a booster.
    ExpectKnown(All(db->VivuzivShopItems, &VivuzivShopItemDB::SubType), Names<BoosterType>(), "booster");
    ExpectKnown(All(db->Boosters, &BoosterDB::BoosterType), Names<BoosterType>(), "booster");
    ExpectKnown(All(db->BoosterPrices, &BoosterPriceDB::BoosterType), Names<BoosterType>(), "booster");
    ExpectKnown(All(db->Abilities, &AbilityDB::ValueType), Names<ValueType>(), "value type");
    ExpectKnown(All(db->AvailabilityRules, &AvailabilityRuleDB::VisualBehavior), Names<VisualBehavior>(),
                "look");

    // Main conditions, pass conditions, bonus conditions and challenge objectives all draw on this
    // one enumeration, so its names are gathered once.
    auto conditions = Names<ConditionType>();
    ExpectKnown(All(db->LevelMenuChallenges, &LevelMenuChallengeDB::MainConditionType), conditions,
                "condition");
    // Both tables have the same row type, which lets them stand in one list.
    for (const auto& table :
         {db->LevelMenuChallengePassConditions, db->LevelMenuChallengeBonusRewardConditions})
        ExpectKnown(All(table, &LevelMenuChallengeConditionDB::ConditionType), conditions, "condition");
    ExpectKnown(All(db->ChallengeObjectiveSettings, &ChallengeObjectiveSettingDB::ChallengeType), conditions,
                "condition");
}

TEST(SampleTables, LetEachLevelBePassedByItsMainCondition) {
    auto db = ReadGameTables();
    for (const auto& level : db->LevelMenuChallenges) {
        // Counting catches both mistakes: 0 means that the main condition is not among the pass
        // conditions, 2 that it is listed twice. Conditions of other types may be added to a level
        // freely, as they do not count. Chapter and level are compared together because a level
        // number alone does not name one level.
        int found = 0;
        for (const auto& condition : db->LevelMenuChallengePassConditions)
            found += condition->ChapterId == level->ChapterId && condition->Level == level->Level &&
                     condition->ConditionType == level->MainConditionType;
        EXPECT_EQ(found, 1) << "chapter " << level->ChapterId << ", level " << level->Level;
    }
}
