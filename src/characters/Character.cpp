/*
 * Builds a character from its database row and its save entry, sorts its portraits by outfit, and
 * answers which one it currently wears. Progress goes straight into the save, while the team's
 * colour and image names are derived from the character's type through one table.
 */
#include "characters/Character.h"

#include "backend/AssetBundleManager.h"
#include "characters/CharacterManager.h"
#include "core/util/ListUtil.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/RewardFactory.h"
#include "platform/text/Utf8.h"
#include "ui/localization/LocalizationManager.h"

// ---- The portraits of one outfit

void CharAppearance::AddExpression(std::unique_ptr<CharExpression> expression) {
    // The first portrait with an ID stays; a later duplicate is destroyed with its pointer.
    if (!GetExpression(expression->ID())) Expressions.push_back(std::move(expression));
}

CharExpression* CharAppearance::GetExpression(const std::string& id) const {
    return ListUtil::FindByID(Expressions, id);
}

// ---- The character

Character::Character(std::shared_ptr<const CharacterDB> given)
    : row(std::move(given)), save(G::Data().UserData->GetCharacterSave(row->Id)) {
    // The amounts are fixed here: a later change of the player's vote rewards does not reach a
    // character that already exists.
    auto add = [this](RewardType type, double amount) {
        VotingRewards.push_back(RewardFactory::CreateReward(type, amount));
    };
    add(RewardType::Exp, G::Player().VoteExpReward());
    add(RewardType::Money, G::Player().VoteCashReward());
}

Character::~Character() = default;

std::string Character::Description() const {
    return G::Localization().GetValue(row->Description);
}

void Character::AddExpression(std::unique_ptr<CharExpression> expression) {
    if (expression->ID().find('-') == std::string::npos)
        return CDebug::LogError("Invalid ExpressionID '", expression->ID(), "'");
    // Done before the portrait is moved into its outfit below, since the pointer is empty after
    // that.
    if (expression->IsDefault()) {
        expression->ExpressionType = ExpressionType::Default;
        // Only fills a gap: if "3-1-0" is added before "3-1-1", it stays chosen, and a player's
        // own choice is never overwritten.
        if (ExpressionID().empty()) save->ExpressionId = expression->ID();
    }
    int outfit = expression->AppearanceID();
    auto found = std::ranges::find(Appearances, outfit, [](const auto& each) { return each->ID; });
    // Outfits are created when their first portrait arrives. The insertion returns the new
    // element, so the iterator is valid either way.
    if (found == Appearances.end())
        found = Appearances.insert(found, std::make_unique<CharAppearance>(outfit));
    (*found)->AddExpression(std::move(expression));
}

// Takes the first default in the order in which outfits and portraits were added.
static CharExpression* FindDefault(const Character& character) {
    for (const auto& appearance : character.Appearances)
        for (const auto& expression : appearance->Expressions)
            if (expression->IsDefault()) return expression.get();
    return nullptr;
}

// An update may have taken away the chosen one. It is back in use as soon as it is there again.
CharExpression* Character::Expression() const {
    // The saved ID is left alone when it is not found. The result is null if there is no default
    // either.
    CharExpression* chosen = G::Character().GetExpression(ExpressionID());
    return chosen ? chosen : FindDefault(*this);
}

void Character::Unlock(int chapterID) {
    CDebug::Log("trying to unlock character '", ID(), "' on chapter '", chapterID, "'");
    // A second unlock changes nothing, so the save keeps the chapter that came first.
    if (Unlocked())
        return CDebug::LogError("Character '", Name(), "' already unlocked on chapter '",
                                UnlockedOnChapterID(), "'");
    save->UnlockedOnChapterId = chapterID;
    save->IsNew = true;
    JustUnlocked = true;
}

std::string Character::ToString() const {
    return "Character ###########\nCharacterDB : " + ::ToString(*row) +
           "\nCharacterSave : " + ::ToString(*save);
}

// ---- The team

namespace {

struct Team {
    const char* hexagon;
    Color color;
    bool hasBackground;
};

const Team& TeamOf(CharType type) {
    // Made once, at the first call. The f suffix keeps the divisions from being whole-number ones:
    // 150 / 255.f is about 0.59, where 150 / 255 would be 0.
    static const std::map<CharType, Team> teams = {
        {CharType::Helob, {"red", {1, 0, 0}, true}},
        {CharType::Neutral, {"green", {0, 1, 0}, false}},
        {CharType::Purple, {"purple", {150 / 255.f, 12 / 255.f, 186 / 255.f}, false}},
        {CharType::Draco, {"orange", {195 / 255.f, 95 / 255.f, 0}, true}},
        {CharType::Voly, {"blue", {0, 0, 1}, true}},
    };
    // Types without an entry get white, no background, and the bare prefix "commander_panel_" as
    // their image name.
    static const Team none{"", {1, 1, 1}, false};
    auto found = teams.find(type);
    return found == teams.end() ? none : found->second;
}

}  // namespace

std::string Character::GetCharacterHexagonImageString() const {
    return std::string("commander_panel_") + TeamOf(Type()).hexagon;
}

std::shared_ptr<Sprite> Character::GetCharacterHexagon() const {
    return G::AssetBundle()->GetSprite(GetCharacterHexagonImageString());
}

Color Character::GetCharacterColor() const {
    return TeamOf(Type()).color;
}

std::string Character::GetBackgroundFileName() const {
    // Empty tells the caller that this team has no background; Draco gives
    // "panel_background_team_draco".
    if (!TeamOf(Type()).hasBackground) return "";
    return "panel_background_team_" + Utf8::ToLower(EnumName(Type()));
}
