/*
 * Puts characters into an order by one chosen field. Compare gives a signed result for a pair and
 * Sort hands it to a stable sort, so characters that tie keep the order they had before.
 */
#include <tuple>

#include "backend/records/RateRequests.h"
#include "characters/CharacterManager.h"
#include "platform/text/CompareNames.h"

template <class Value>
static int Order(const Value& first, const Value& second) {
    // Gives -1, 0 or 1 without subtracting the values, so large numbers cannot overflow, and
    // tuples work too.
    return (first > second) - (first < second);
}

static double RateOf(const Character& character) {
    return character.CharacterRate ? character.CharacterRate->TotalRate : 0;
}

// With the most votes first, the earlier vote and then the lower ID win.
static std::tuple<int, double, int> VotesOf(const Character& character, const Vote* vote) {
    // Null without a vote or a shown period. Then votes and times tie, and the ID decides.
    std::shared_ptr<CharacterVoteSave> votes = character.GetCharacterVoteSave(vote);
    return {votes ? votes->NumOfVote : 0, votes ? -votes->VoteTime : 0, -character.ID()};
}

int CharacterComparer::Compare(const Character& first, const Character& second) const {
    int order = 0;
    switch (Field) {
        case CharacterField::ID: order = Order(first.ID(), second.ID()); break;
        case CharacterField::Name: order = CompareNames(first.Name(), second.Name()); break;
        case CharacterField::Desc: order = CompareNames(first.Description(), second.Description()); break;
        case CharacterField::Type: order = Order(first.Type(), second.Type()); break;
        case CharacterField::NumOfVote: order = Order(VotesOf(first, Vote), VotesOf(second, Vote)); break;
        case CharacterField::NumOfRate: order = Order(RateOf(first), RateOf(second)); break;
        case CharacterField::Count: break;
    }
    // Negating turns the tie-breakers round as well: with 5 votes against 3, Order gives 1, and
    // descending makes it -1, so 5 comes first.
    return SortType == ::SortType::Descending ? -order : order;
}

void CharacterComparer::Sort(std::vector<Character*>& characters) const {
    std::ranges::stable_sort(characters,
                             [this](auto* first, auto* second) { return Compare(*first, *second) < 0; });
}
