#pragma once

#include "characters/Vote.h"
#include "characters/awards/ButtonAwardCategory.h"
#include "characters/awards/ButtonAwardCharacterItem.h"
#include "characters/awards/ClimbingList.h"
#include "platform/ui/InputField.h"

class UICharacterAward;

ENUM(UISortType, rank, alphabetically)

// The candidates of a category. After a vote the favourite climbs past the others.
class AwardRanking : public Component {
public:
    CLASS(AwardRanking, Component)
    FIELDS(prefabButtonAwardCategory, prefabButtonAwardCharacterItem, containerAwardCategory,
           containerAwardCharacterItem, textDay, textHour, textMinute, textNotification, textTitleVote1,
           textVoteDescription, textSortBy, inputTextFind, imagePrize)
    METHODS(UI_PressedSort, UI_PressedFind, UI_PressedPreviousPeriod, FindCharacter, SortVoteList)

    void UpdateCharacterList();
    void FindCharacter() { UpdateCharacterList(); }  // these two also while something moves
    void SortVoteList() { UpdateCharacterList(); }
    // Begins with the order before the vote; ShowClimb moves `character` to its new rank.
    void UpdateVoteListAfterResult(Character& character, int formerRank);
    Routine ShowClimb();  // nothing when nobody has risen

    void UI_PressedSort();
    void UI_PressedFind();
    void UI_PressedPreviousPeriod() {}  // former seasons cannot be seen yet

    Ref<Vote> vote;  // the chosen category

    Ref<ButtonAwardCategory> prefabButtonAwardCategory;
    Ref<ButtonAwardCharacterItem> prefabButtonAwardCharacterItem;
    Ref<SceneObject> containerAwardCategory;
    Ref<ClimbingList> containerAwardCharacterItem;
    Ref<Text> textDay, textHour, textMinute;  // until the season ends
    Ref<Text> textNotification, textTitleVote1, textVoteDescription, textSortBy;
    Ref<InputField> inputTextFind;
    Ref<Image> imagePrize;

protected:
    void Awake() override;
    void Start() override;
    void OnEnable() override;
    void OnDisable() override;
    void Update() override;

private:
    void OnAwardCategorySelected(ButtonAwardCategory& button);
    void OnCharacterToVoteSelected(ButtonAwardCharacterItem& row);
    void SortBy(UISortType order);
    std::vector<Ref<Character>> FindCandidates(UISortType order);
    void LogCandidates() const;
    void FillRow(ButtonAwardCharacterItem& row, int place);
    bool HasOnlyClimbed(int from, int to) const;
    ButtonAwardCharacterItem* ClimbingRow() const;

    Ref<UICharacterAward> screen;
    Ref<VotingPeriode> season;  // the one that is shown
    UISortType _uiSortType = UISortType::rank;
    std::vector<Ref<ButtonAwardCategory>> categories;
    std::vector<Ref<Character>> listed;  // other screens change the manager's list
    std::vector<Ref<Character>> listCharacterBeforeVote;
    int placesToClimb = 0;
};
