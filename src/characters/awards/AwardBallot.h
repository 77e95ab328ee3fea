#pragma once

#include "characters/Character.h"
#include "characters/Vote.h"
#include "characters/awards/AwardResult.h"
#include "characters/awards/VotingCart.h"
#include "platform/ui/Button.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"

class UICharacterAward;

// Tickets go into the cart and are cast for one candidate; then it shows what came of them.
class AwardBallot : public Component {
public:
    CLASS(AwardBallot, Component)
    FIELDS(panelSetVoteOptions, panelSetVoteResult, containerBubbleSpeech, textBubbleSpeech, textTitleVote2,
           textWinnerBand, iamgeCharacterWinner, textCharacterName, imageCharacter, imageCharacterCircle,
           buttonsVoteItem, imagesVoteItem, textsVoteItem, textVoteRemaining, textTotalVote, cart, buttonVote,
           buttonVoteClose)
    METHODS(UI_PressedVoteReset, UI_PressedVote, UI_PressedVoteClose, UI_PressedBuyVote,
            UI_PressedCharacterAvatar)

    void RefreshMenuSetVote(Character& character, Vote& vote);  // with an empty cart
    void OnShown();                                             // faded in: the speech bubble follows

    bool IsRankChanged() const { return _isRankChanged; }  // the last cast moved the candidate up
    int RankBefore() const { return currentCharacterRank; }

    void UI_PressedVoteItem(int index);  // one ticket more of this kind
    void UI_PressedVoteReset();
    void UI_PressedVote();
    void UI_PressedVoteClose();
    void UI_PressedBuyVote();
    void UI_PressedCharacterAvatar();

    Ref<CanvasGroup> panelSetVoteOptions;  // choosing tickets
    Ref<AwardResult> panelSetVoteResult;   // takes its place
    Ref<CanvasGroup> containerBubbleSpeech;
    Ref<Text> textBubbleSpeech, textTitleVote2, textWinnerBand, textCharacterName;
    Ref<Image> iamgeCharacterWinner, imageCharacter, imageCharacterCircle;
    // One of each for the four kinds of tickets, whose IDs are 1 to 4
    std::vector<Ref<Button>> buttonsVoteItem;
    std::vector<Ref<Image>> imagesVoteItem;
    std::vector<Ref<Text>> textsVoteItem, textVoteRemaining;
    Ref<Text> textTotalVote;
    Ref<SceneObject> cart;  // tickets fly there
    Ref<Button> buttonVote, buttonVoteClose;

protected:
    void Awake() override;
    void Update() override;
    void OnDisable() override;

private:
    bool AcceptsInput() const;
    void ShowCandidate();
    void ShowPortrait();
    void ShowTicketPictures();
    void ShowTickets();
    void FlyIntoCart(const Image& ticket);
    int CastCart();
    Routine ShowResult(int votesBefore, int votesAdded);
    void StopShowingResult();
    void Say(const char* entry, Variants arguments = {});

    Ref<UICharacterAward> screen;
    Ref<Character> currentCharacter;
    Ref<Vote> _vote;
    ::VotingCart VotingCart;
    std::vector<int> shownRemaining;
    bool isShowingResult = false;
    bool _isRankChanged = false;
    int currentCharacterRank = 0;  // when it was chosen
};
