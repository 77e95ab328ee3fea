#pragma once

#include "backend/GameDBEngine.h"
#include "core/engine/AbstractEngine.h"
#include "core/records/db/GameDB.h"
#include "core/util/ListUtil.h"
#include "hidden_object/meta/AbilityManager.h"

// Owns all commanders, or all drones, and knows the one of the current chapter.
template <class Manager, class Character>
class AbstractCharacterManager : public AbstractEngine<Manager> {
public:
    Engines Dependencies() override { return {&G::AbilityManager()}; }

protected:
    void SetUp() override { characters.clear(); }

    // At each start; those that are there already stay. The texts are for the log.
    template <class Row>
    void Create(const Table<Row>& rows, const char* creates, const char* registers) {
        const std::string name = "[" + this->ClassName() + "].";
        CDebug::Log(name, *G::GameDB().DB);
        for (const auto& row : rows) {
            if (Get(row->ID)) continue;
            CDebug::Log(name, creates, row->ID);
            auto character = std::make_unique<Character>(row);
            character->Init();
            CDebug::Log(name, registers, row->ID);
            characters.push_back(std::move(character));
        }
    }

    Character* Get(int id) const { return ListUtil::FindByID(characters, id); }

    Character* GetSelected() const {
        for (const auto& character : characters) {
            if (!character->IsSelected()) continue;
            character->FollowLevel();
            return character.get();
        }
        return nullptr;
    }

    std::vector<std::unique_ptr<Character>> characters;
};
