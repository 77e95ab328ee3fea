/*
 * Builds the cast from the database tables and then finds, filters, sorts and sells from it. SetUp
 * creates the characters, hangs the portraits on them and indexes these by ID and picture name.
 * The characters own their portraits; the indexes and the sorted and filtered lists hold plain
 * pointers into them, so they must be emptied whenever the cast is rebuilt. Searches refill
 * FilteredCharacters in place, and sorting reorders it together with SortedCharacters by one
 * remembered comparer.
 */
#include "characters/CharacterManager.h"

#include "accounts/TrackingManager.h"
#include "accounts/UserManager.h"
#include "backend/GameDBEngine.h"
#include "characters/VotingManager.h"
#include "core/records/db/GameDB.h"
#include "core/util/ListUtil.h"
#include "economy/player/PlayerManager.h"
#include "platform/text/Utf8.h"
#include "story/managers/ChapterManager.h"
#include "story/managers/EpisodeManager.h"
#include "story/managers/StoryManager.h"

REGISTER_CLASS(CharacterManager)

CharacterManager& G::Character() {
    return CharacterManager::Instance();
}

// ---- Creating the cast

Engines CharacterManager::Dependencies() {
    // SetUp needs both: ListInChapters writes into the chapters, and sorting by votes asks for the
    // voting period.
    return {&G::Chapter(), &G::Voting()};
}

// The pending votes are loaded before the log-on handler is attached, because the fetch it starts
// ends by casting them again.
void CharacterManager::PreInit() {
    Super::PreInit();
    pendingVotes.Load();
    G::Data().OnSaving += {this, [this] { pendingVotes.Save(); }};
    G::User().OnLoggedOn += {this, &CharacterManager::FetchAllVotes};
}

// In the order of the table. Of rows with the same ID the first one counts.
template <class Row>
static void Fill(std::map<int, std::shared_ptr<Row>>& rows, const Table<Row>& table, int Row::*id) {
    // emplace leaves an existing entry alone, so a second row with the same ID is logged and
    // dropped. The member pointer lets one template serve tables whose ID fields have different
    // names.
    rows.clear();
    for (const std::shared_ptr<Row>& row : table)
        if (!rows.emplace((*row).*id, row).second)
            CDebug::LogError("[CharacterManager].Two rows have the Id ", (*row).*id, " : ", *row);
}

// The order matters: portraits need their characters, and ranks need the finished cast. Sort uses
// the comparer as it was last set, so a repeated set-up keeps the chosen order.
void CharacterManager::SetUp() {
    ExpressionPrices = G::GameDB().DB->ExpressionPrices;
    CreateCharacters();
    Fill(CharacterCircles, G::GameDB().DB->CharacterCircles, &CharacterCircleDB::Id);
    Fill(CharacterAuras, G::GameDB().DB->Auras, &AuraDB::ID);
    CreateExpressions();
    RenewVoteIDs();
    Sort();
}

void CharacterManager::CreateCharacters() {
    // What holds plain pointers is emptied before Characters, which destroys the characters and
    // their portraits.
    expressions.clear();
    expressionsByAsset.clear();
    SortedCharacters.clear();
    FilteredCharacters.clear();
    Characters.clear();
    for (const std::shared_ptr<CharacterDB>& row : G::GameDB().DB->Characters) {
        // Checked before the character is made, so the first row with an ID stays and portraits
        // cannot attach to a second one.
        if (GetCharacter(row->Id)) {
            CDebug::LogError("[CharacterManager].Two characters have the Id ", row->Id);
            continue;
        }
        ::Character& character = *Characters.emplace_back(std::make_unique<::Character>(row));
        SortedCharacters.push_back(&character);
    }
    // Until somebody searches, the filtered list is the whole cast.
    FilteredCharacters = SortedCharacters;
    ListInChapters();
}

// Chapters know whom they have unlocked, and reward it when they end.
void CharacterManager::ListInChapters() {
    // Emptied first, so that nobody from an earlier cast stays listed or is listed twice.
    for (const auto& chapter : G::Chapter().Chapters) chapter->Characters.clear();
    for (const auto& character : Characters) {
        if (!character->Unlocked()) continue;
        // A character whose chapter does not exist stays unlocked but is listed nowhere.
        if (Chapter* chapter = G::Chapter().GetChapter(character->UnlockedOnChapterID()))
            chapter->AddCharacter(*character);
    }
}

void CharacterManager::CreateExpressions() {
    for (const std::shared_ptr<ExpressionDB>& row : G::GameDB().DB->Expressions) {
        if (::Character* character = GetCharacter(row->CharId))
            character->AddExpression(std::make_unique<CharExpression>(row));
        else
            CDebug::LogError("No Char found for Id '", row->CharId, "'");
    }
    // Indexes what the characters have kept, not the rows: an outfit refuses a second portrait
    // with the same ID, and a pointer to that one would dangle. When two share a picture name, the
    // first stays in the index.
    for (CharExpression* expression : GetExpressions(0, 0)) {
        expressions.emplace(expression->ID(), expression);
        expressionsByAsset.emplace(Utf8::ToLower(expression->AssetName()), expression);
    }
}

// ---- Finding

::Character* CharacterManager::GetCharacter(int id) const {
    return ListUtil::FindByID(Characters, id);
}

::Character* CharacterManager::GetCharacterByFirstName(const std::string& firstName) const {
    for (const auto& character : Characters)
        if (Utf8::EqualsIgnoreCase(character->FirstName(), firstName)) return character.get();
    return nullptr;
}

CharExpression* CharacterManager::GetExpression(const std::string& id) const {
    return ListUtil::SafeGet(expressions, id);
}

CharExpression* CharacterManager::GetExpressionByAssetName(const std::string& assetName) const {
    if (assetName.empty()) {
        CDebug::LogWarning("GetExpressionByAssetName with null argument for assetName!");
        return nullptr;
    }
    // The keys were stored in lower case, so the name asked for must be lowered in the same way.
    return ListUtil::SafeGet(expressionsByAsset, Utf8::ToLower(assetName));
}

std::vector<CharExpression*> CharacterManager::GetExpressions(int charID, int appearanceID) const {
    std::vector<CharExpression*> found;
    for (const auto& character : Characters) {
        if (charID != 0 && character->ID() != charID) continue;
        for (const auto& appearance : character->Appearances) {
            // The outfit counts only together with a character, since outfit IDs are compared
            // within one: (5, 3) gives outfit 3 of character 5, (5, 0) all outfits of 5, and (0,
            // 3) the portraits of the whole cast.
            if (charID != 0 && appearanceID != 0 && appearance->ID != appearanceID) continue;
            for (const auto& expression : appearance->Expressions) found.push_back(expression.get());
        }
    }
    return found;
}

std::shared_ptr<ExpressionPriceDB> CharacterManager::GetExpressionPriceDB(ExpressionType type) const {
    return FindRow(ExpressionPrices, &ExpressionPriceDB::ExpressionType, type);
}

std::shared_ptr<AuraDB> CharacterManager::GetAura(int id) const {
    return ListUtil::SafeGet(CharacterAuras, id);
}

Color CharacterManager::GetAuraColor(int id) const {
    std::shared_ptr<AuraDB> aura = GetAura(id);
    // An unknown ID gives black instead of an error.
    return aura ? aura->AuraColor() : Color::Black;
}

// ---- Searching

const std::vector<::Character*>& CharacterManager::Find(const std::string& partOfName) {
    // The result is in the order of the cast, not in the last sorted order; call Sort afterwards
    // for that. The returned reference is the shared list itself, so the next search changes it
    // under whoever kept it.
    FilteredCharacters.clear();
    for (const auto& character : Characters)
        if (Utf8::ContainsIgnoreCase(character->Name(), partOfName))
            FilteredCharacters.push_back(character.get());
    return FilteredCharacters;
}

const std::vector<::Character*>& CharacterManager::FindByEpisode(const std::string& partOfName) {
    const Episode* episode = G::Episode().CurrentEpisode();
    return FindByEpisode(episode ? episode->ID() : 0, partOfName);
}

const std::vector<::Character*>& CharacterManager::FindByEpisode(int episodeID,
                                                                 const std::string& partOfName) {
    const Episode* episode = G::Episode().GetEpisode(episodeID);
    // Without such an episode the search covers the whole cast, locked characters included.
    return episode ? FindByChapters(episode->Chapters(), partOfName) : Find(partOfName);
}

const std::vector<::Character*>& CharacterManager::FindByStory(const std::string& partOfName) {
    const Story* story = G::Story().CurrentStory();
    return FindByStory(story ? story->ID() : 0, partOfName);
}

const std::vector<::Character*>& CharacterManager::FindByStory(int storyID, const std::string& partOfName) {
    const Story* story = G::Story().GetStory(storyID);
    return story ? FindByChapters(story->Chapters(), partOfName) : Find(partOfName);
}

const std::vector<::Character*>& CharacterManager::FindByChapters(const std::vector<Chapter*>& chapters,
                                                                  const std::string& partOfName) {
    // Goes chapter by chapter, so the result is grouped in the order of `chapters`, with the order
    // of the cast inside each group. Locked characters have chapter 0 and so match no chapter with
    // a positive ID.
    FilteredCharacters.clear();
    for (const Chapter* chapter : chapters)
        for (const auto& character : Characters)
            if (character->UnlockedOnChapterID() == chapter->ID() &&
                Utf8::ContainsIgnoreCase(character->Name(), partOfName))
                FilteredCharacters.push_back(character.get());
    return FilteredCharacters;
}

// ---- Sorting

const std::vector<::Character*>& CharacterManager::Sort() {
    _comparer.Sort(SortedCharacters);
    _comparer.Sort(FilteredCharacters);
    int rank = 0;
    // Ranks come from the whole cast, so a character found by a search may show rank 12 though it
    // is first in the filtered list. Ties still get different ranks.
    for (::Character* character : SortedCharacters) character->Rank = ++rank;
    if (CDebug::IsUsingDebugLog()) LogRanks();
    return FilteredCharacters;
}

const std::vector<::Character*>& CharacterManager::Sort(CharacterField field, SortType sortType) {
    // The choice stays in the comparer, so a later Sort() without arguments repeats it.
    _comparer.Field = field;
    _comparer.SortType = sortType;
    return Sort();
}

const std::vector<::Character*>& CharacterManager::Sort(::Vote* vote, SortType sortType) {
    // Must be set before sorting, as the comparer reads the votes of this one. It stays set when
    // another field is chosen later, and LogRanks goes on showing its counts.
    _comparer.Vote = vote;
    return Sort(CharacterField::NumOfVote, sortType);
}

void CharacterManager::LogRanks() const {
    std::string line = "Sorted : ";
    for (const ::Character* character : SortedCharacters) {
        std::shared_ptr<CharacterVoteSave> votes = character->GetCharacterVoteSave(_comparer.Vote);
        if (character != SortedCharacters.front()) line += "\n";
        // VoteTime holds ticks as a double, hence the cast before it becomes a date.
        line += CDebug::Join(
            character->ID(), "[", character->Name(), "]:", character->Rank, ",", votes ? votes->NumOfVote : 0,
            ",", votes ? DateTime(int64_t(votes->VoteTime)).ToString("yyyyMMdd HH:mm:ss") : "null");
    }
    CDebug::Log(line);
}

// ---- Portraits

void CharacterManager::UpdateCharExpressionFoundStatus(const std::string& assetName) {
    CharExpression* expression = GetExpressionByAssetName(assetName);
    if (!expression) return;
    // Seeing one portrait marks both the portrait and its character as found. An unknown picture
    // name changes nothing.
    expression->Save().IsFound = true;
    expression->Character()->Save().IsFound = true;
}

bool CharacterManager::BuyExpression(const std::string& id) {
    CharExpression* expression = GetExpression(id);
    if (!expression) {
        CDebug::LogError("CharExpression[", id, "] not found !!!");
        return false;
    }
    // Nothing is announced or tracked unless the purchase went through. Subscribers hear of it
    // before the tracking call.
    if (!G::Player().Purchase(*expression, false)) return false;
    OnBuyExpression(*expression);
    G::Tracking()->DoTrack("BuyAvatarTapped",
                           {{"CurrencyType", expression->CurrencyType()}, {"Price", expression->Price()}});
    return true;
}
