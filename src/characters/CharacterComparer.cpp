#include "backend/records/RateRequests.h"
#include "characters/CharacterManager.h"
#include "platform/text/CompareNames.h"

namespace {

// What two characters are compared by. It is read once for each before sorting: asking for votes can add to
// the save.
struct Key {
    int id;
    std::string text;
    double number = 0;
    double voteTime = 0;
};

Key KeyOf(const CharacterComparer& comparer, const Character& character) {
    Key key{character.ID()};
    switch (comparer.Field) {
        case CharacterField::ID: key.number = key.id; break;
        case CharacterField::Name: key.text = character.Name(); break;
        case CharacterField::Desc: key.text = character.Description(); break;
        case CharacterField::Type: key.number = int(character.Type()); break;
        case CharacterField::NumOfRate:
            if (character.CharacterRate) key.number = character.CharacterRate->TotalRate;
            break;
        case CharacterField::NumOfVote:
            if (auto votes = character.GetCharacterVoteSave(comparer.Vote)) {
                key.number = votes->NumOfVote;
                key.voteTime = votes->VoteTime;
            }
            break;
        case CharacterField::Count: break;
    }
    return key;
}

int Order(double first, double second) {
    return (first > second) - (first < second);
}

int Compare(const CharacterComparer& comparer, const Key& first, const Key& second) {
    int order = CompareNames(first.text, second.text);
    if (order == 0) order = Order(first.number, second.number);
    if (comparer.Field == CharacterField::NumOfVote) {
        // With the most votes first, the earlier vote and then the lower ID win.
        if (order == 0) order = Order(second.voteTime, first.voteTime);
        if (order == 0) order = Order(second.id, first.id);
    }
    return comparer.SortType == SortType::Descending ? -order : order;
}

}  // namespace

int CharacterComparer::Compare(const Character& first, const Character& second) const {
    return ::Compare(*this, KeyOf(*this, first), KeyOf(*this, second));
}

void CharacterComparer::Sort(std::vector<Character*>& characters) const {
    using Entry = std::pair<Key, Character*>;
    std::vector<Entry> entries;
    for (Character* character : characters) entries.emplace_back(KeyOf(*this, *character), character);
    auto comesFirst = [this](const Key& a, const Key& b) { return ::Compare(*this, a, b) < 0; };
    std::ranges::stable_sort(entries, comesFirst, &Entry::first);
    std::ranges::transform(entries, characters.begin(), &Entry::second);
}
