#pragma once

#include "core/engine/AbstractEngine.h"
#include "hidden_object/meta/ActiveItem.h"
#include "hidden_object/meta/TimeTravelHandler.h"

// Items that work for a while once they are switched on.
class ActiveItemManager : public AbstractEngine<ActiveItemManager> {
public:
    CLASS(ActiveItemManager, PlainEngine)

    std::vector<std::unique_ptr<::ActiveItem>> ActiveItems;  // in the order of the database
    TimeTravelHandler TimeTravel;

    // Null, with an error in the log, when there is no such item.
    ::ActiveItem* GetActiveItem(int id) const;
    ::ActiveItem* GetActiveItemByName(const std::string& name) const;  // in the player's language
    ::ActiveItem* GetActiveItemByEventHandler(const std::string& eventHandler) const;

    bool Activate(::ActiveItem* item);  // false when the player has none
    bool Activate(int id) { return Activate(GetActiveItem(id)); }
    bool Activate(const std::string& eventHandler) {
        return Activate(GetActiveItemByEventHandler(eventHandler));
    }
    bool Buy(::ActiveItem* item, bool force);  // force: for nothing
    bool Buy(int id, bool force) { return Buy(GetActiveItem(id), force); }
    bool Stop(int id);
    bool Reset(int id);

    Event<::ActiveItem&> OnActiveItemActivated, OnActiveItemStopped, OnActiveItemUpdated;

    bool UseUpdate() const override { return true; }
    Engines Dependencies() override;
    void PreInit() override;

protected:
    void SetUp() override;
    void UpdateEngine() override;
    double UpdateInterval() const override { return 0.5; }

private:
    void OnStatisticStarted();
    void RaiseActivated(::ActiveItem& item);
    void RaiseStopped(::ActiveItem& item);
};

namespace G {
ActiveItemManager& ActiveItem();
}
