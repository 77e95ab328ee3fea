#pragma once

#include <algorithm>
#include <memory>
#include <vector>

#include "platform/base/Callback.h"

// What others subscribe to: a list of callbacks, called in the order they were added.
//
//     G::UI()->OnChangeStateFinished += {this, &UIMenu::OnStateChanged};
//     G::UI()->OnChangeStateFinished -= {this, &UIMenu::OnStateChanged};
//
// The same callback may be added twice and is then called twice; one removal removes one. Raising works on
// the list as it was when the raise began. Callbacks of destroyed owners drop out by themselves.
template <class... Args>
class Event {
public:
    using Handler = Callback<Args...>;

    void operator+=(Handler handler) { Add(std::move(handler)); }
    void operator-=(const Handler& handler) { Remove(handler); }

    void Add(Handler handler) {
        if (!handler) return;
        Editable().push_back(std::move(handler));
    }
    void Remove(const Handler& handler) {
        if (!handlers) return;
        List& list = Editable();
        auto found = std::find(list.begin(), list.end(), handler);
        if (found != list.end()) list.erase(found);
    }
    void Clear() { handlers = nullptr; }

    bool HasSubscribers() const {
        return handlers &&
               std::any_of(handlers->begin(), handlers->end(), [](auto& h) { return h.IsCallable(); });
    }

    void Raise(Args... args) const {
        if (!handlers) return;
        std::shared_ptr<List> asItWas = handlers;
        for (const Handler& handler : *asItWas) handler(args...);
    }
    void operator()(Args... args) const { Raise(args...); }

private:
    using List = std::vector<Handler>;

    // The list that may be changed: a running raise keeps the former one.
    List& Editable() {
        if (!handlers)
            handlers = std::make_shared<List>();
        else if (handlers.use_count() > 1)
            handlers = std::make_shared<List>(*handlers);
        std::erase_if(*handlers, [](auto& handler) { return !handler.IsCallable(); });
        return *handlers;
    }

    std::shared_ptr<List> handlers;
};
