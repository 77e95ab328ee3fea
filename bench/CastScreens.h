/*
 * Fills the game with a large cast and offers the steps that a benchmark plays on its screens.
 * FillCast enlarges the tables and saves and then restarts the character engine. The Open
 * functions bring up a screen, while Press, Scroll and Search only build a Deed, which looks for
 * its target when it is called. So a Deed can be made before its screen is open, but must run
 * after.
 */
#pragma once

#include <functional>
#include <stdexcept>
#include <string>
#include <vector>

#include "backend/GameDBEngine.h"
#include "characters/CharacterManager.h"
#include "characters/VotingManager.h"
#include "characters/awards/UICharacterAward.h"
#include "characters/inventory/UIPanelInventoryNew.h"
#include "characters/inventory/profile/PanelInventoryChooseAvatar.h"
#include "core/records/db/GameDB.h"
#include "economy/rewards/RewardFactory.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/tween/Tween.h"
#include "platform/ui/InputField.h"
#include "platform/ui/ScrollView.h"
#include "story/managers/ChapterManager.h"

// A large cast, and what players do on its screens.

// A hundred people whom the player has met, with 60 portraits each. All were seen, and one of each worn.
inline void FillCast() {
    GameDB& db = *G::GameDB().DB;
    std::vector<std::string> pictures;
    // The names are copied before rows are added below, so new portraits reuse just the pictures
    // that were there at first. At least one must exist, as their number is the divisor further
    // down.
    for (const auto& row : db.Expressions) pictures.push_back(row->AssetName);
    // New ids go on from the number of rows, which relies on the present ids running from 1
    // without gaps. With 30 rows, 31 to 100 are added; with 100 or more, none.
    for (int id = int(db.Characters.size()) + 1; id <= 100; ++id)
        db.Characters.push_back(std::make_shared<CharacterDB>(
            CharacterDB{.Id = id, .FirstName = "Reader", .LastName = std::to_string(id)}));
    for (const auto& row : db.Characters) {
        auto save = G::Data().UserData->GetCharacterSave(row->Id);
        save->UnlockedOnChapterId = ChapterManager::ChapterOneID;
        save->IsFound = true;
        for (int i = 1; i <= 60; ++i) {
            std::string id = std::to_string(row->Id) + "-1-" + std::to_string(i);
            auto seen = G::Data().UserData->GetExpressionSave(id);
            seen->IsFound = true;
            seen->Used = i == 1;
            // The save is marked in either case, but a portrait that already has a row keeps it,
            // so no id comes twice.
            if (FindRow(db.Expressions, &ExpressionDB::Id, id)) continue;
            db.Expressions.push_back(std::make_shared<ExpressionDB>(
                ExpressionDB{.Id = id,
                             .CharId = row->Id,
                             .AppearanceId = 1,
                             .AssetName = pictures[size_t(row->Id + i) % pictures.size()]}));
        }
    }
    // The engine starts anew only when rows and saves are complete, so that it sees the whole
    // cast.
    G::Character().ResetEngine();
    G::Character().StartInitializeEngine();
    for (const auto& ticket : G::Voting().VotingTickets) ticket->AddTickets(100);
}

// ---- What players do

using Deed = std::function<void()>;

template <class T>
T& Shown(const char* name) {
    // A missing object ends the benchmark with its name in the message. One that is found must
    // hold a T, as the result is dereferenced at once.
    SceneObject* object = SceneObject::FindActive(name);
    if (!object) throw std::runtime_error(std::string(name) + " is not shown");
    return *object->GetComponentInChildren<T>();
}

inline Deed Press(const char* button) {
    // The pointer is captured, not the text, so the name must outlive the Deed, as a literal does.
    return [=] { Shown<Button>(button).OnPointerClick(nullptr); };
}

// From the top to the end, in 2 seconds.
inline Deed Scroll(const char* view) {
    return [=] {
        auto& list = Shown<ScrollView>(view);
        // The Deed returns as soon as the tween is set up. The list is held by reference, so the
        // view must stay alive while the tween runs.
        TweenTo(
            &list, [&list] { return double(list.NormalizedPosition().y); },
            [&list](double y) { list.SetVerticalPosition(float(y)); }, 0, 2_s)
            .SetEase(Ease::Linear);
    };
}

inline Deed Search(const char* text) {
    return [=] {
        auto& field = Shown<InputField>("inputTextFind");
        field.SetText(text);
        // Setting the text is followed by the event for the end of typing, raised by hand because
        // no keyboard is involved.
        field.OnEndEdit(text);
    };
}

// ---- Where they do it

inline Character& Somebody() {
    return *G::Character().GetCharacter(7);
}

inline void OpenGallery() {
    G::UI()->ChangeState(StateMenu::characterGallery);
}
inline void OpenAwards() {
    G::UI()->ChangeState(StateMenu::characterAward);
}
inline void OpenInventory() {
    G::Popup()->ShowInventoryNewPanel();
}
inline void OpenPortraits() {
    SceneObject::FindAll("avatarPanel")
        .front()
        ->GetComponent<PanelInventoryChooseAvatar>()
        ->Show(Somebody(), false);
}
inline void OpenCustomize() {
    G::Popup()->ShowCharacterCustomize(&Somebody());
}

// Somebody from the end of the list, who gets more votes than anybody.
inline void ChooseLast() {
    Shown<UICharacterAward>("screen").ShowCandidate(*G::Character().SortedCharacters.back());
}
inline void Vote() {
    // These Deeds run at once, one after the other, so the award screen must be open with its
    // buttons active.
    for (int i = 0; i < 3; ++i) Press("ticket4")();
    Press("buttonVote")();
}

inline void ShowNewFaces() {
    std::vector<Ref<Character>> cast;
    for (const auto& character : G::Character().Characters) cast.push_back(character.get());
    G::Popup()->ShowUnlockedChar(cast, ChapterManager::ChapterOneID,
                                 {RewardFactory::CreateReward(RewardType::Money, "150")});
}
