#pragma once

#include "characters/CharacterManager.h"
#include "characters/VotingManager.h"
#include "support/PlayerGame.h"
#include "ui/framework/UIManager.h"

// The whole game, in the scene of the awards. The readers' votes are what a test says.
class AwardGame : public PlayerGame {
public:
    explicit AwardGame(Options options = {}) : PlayerGame(options) { StartAtHome(); }

    // In the first category. Characters without votes have none.
    void SetVotes(const std::map<int, int>& votesOfCharacters) {
        for (const std::unique_ptr<Character>& character : G::Character().Characters) {
            auto votes = votesOfCharacters.find(character->ID());
            auto row = character->GetCharacterVoteSave(G::Voting().Votes.front()->ID());
            row->NumOfVote = votes == votesOfCharacters.end() ? 0 : votes->second;
        }
    }
    void OpenAwards() {
        G::UI()->ChangeState(StateMenu::characterAward);
        if (!RunUntil([this] { return IsShown("panelVoteList") && !IsShown("PanelLoading"); }))
            throw std::runtime_error("the awards do not open");
        Run(1_s);
    }
};
