#pragma once

#include <memory>
#include <utility>

#include "core/records/db/CharacterRows.h"
#include "platform/base/Ref.h"
#include "platform/text/DateTime.h"

// An award that the cast competes for; players vote for who gets it.
class Vote : public RefTarget {
public:
    explicit Vote(std::shared_ptr<const VoteDB> row) : row(std::move(row)) {}

    int ID() const { return row->Id; }
    std::string Name() const;  // these three in the player's language
    std::string Title() const;
    std::string Description() const;
    std::string ToString() const override;

private:
    std::shared_ptr<const VoteDB> row;
};

// A voting period: the votes in it are counted together.
class VotingPeriode : public RefTarget {
public:
    static constexpr int AllTime = 0;  // the ID of the one for votes outside of all others

    explicit VotingPeriode(std::shared_ptr<const VotingPeriodeDB> row) : row(std::move(row)) {}

    int ID() const { return row->Id; }
    std::string Name() const;  // in the player's language
    DateTime StartTime() const;
    DateTime EndTime() const;
    bool IsReadable() const;
    bool IsActive(DateTime time) const;  // both ends belong to it; never when they cannot be read
    std::string ToString() const override;

private:
    std::shared_ptr<const VotingPeriodeDB> row;
};
