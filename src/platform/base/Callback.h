#pragma once

#include <array>
#include <cstring>
#include <functional>
#include <memory>
#include <string>

#include "platform/base/Log.h"
#include "platform/base/Ref.h"

// What a Callback can be made from: a callable that takes all its arguments, or none.
template <class F, class... Args>
concept CallableFor =
    !std::is_member_function_pointer_v<F> && (std::is_invocable_v<F&, Args...> || std::is_invocable_v<F&>);

// A delegate: a callable that can be compared, stored and called at any time.
//
//     Action(this, &UIMenu::Close)           equal to every other Action of the same object and method
//     Action(this, [this] { Close(); })      equal to its own copies only
//     Action([] { ... })                     the same, without an owner
//     Action::Named("close", [] { ... })     equal to every other one of this name
//
// Calling one that is null, or whose owner is destroyed, does nothing. An error inside is logged, never
// passed on. A callable takes all arguments that the callback gives, or none.
template <class... Args>
class Callback {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}

    template <CallableFor<Args...> F>
    Callback(F function) : body(std::make_shared<Body>()) {
        body->call = Adapt(std::move(function));
    }

    template <class Owner, CallableFor<Args...> F>
    Callback(Owner* owner, F function) : Callback(std::move(function)) {
        SetOwner(owner);
    }

    template <class Owner, class Result, class Class, class... Params>
    Callback(Owner* owner, Result (Class::*method)(Params...)) : body(std::make_shared<Body>()) {
        Class* target = owner;
        BindMethod(target, method);
        if constexpr (sizeof...(Params) == 0)
            body->call = [target, method](Args...) { (target->*method)(); };
        else
            body->call = [target, method](Args... args) { (target->*method)(std::forward<Args>(args)...); };
    }

    static Callback Named(std::string name, Callback callback) {
        if (!callback) return callback;
        callback.body = std::make_shared<Body>(*callback.body);  // other copies keep their own identity
        callback.body->name = std::move(name);
        return callback;
    }

    // Callable in const code, as a button press does not change the button.
    void operator()(Args... args) const {
        if (!IsCallable()) return;
        std::shared_ptr<Body> running = body;  // the callback may replace itself
        try {
            running->call(std::forward<Args>(args)...);
        } catch (...) {
            Log::CurrentException(running->ToString());
        }
    }

    explicit operator bool() const { return body != nullptr; }
    bool IsCallable() const { return body && (!body->hasOwner || body->owner); }

    bool operator==(const Callback& other) const {
        if (body == other.body) return true;
        if (!body || !other.body) return false;
        if (!body->name.empty()) return body->name == other.body->name;
        // A new object may lie where a destroyed one was, so the owner counts as well.
        return body->target && body->target == other.body->target && body->method == other.body->method &&
               body->owner == other.body->owner;
    }

    // For log lines: its name, or whose callback it is.
    std::string ToString() const { return body ? body->ToString() : ""; }

private:
    struct Body {
        std::function<void(Args...)> call;
        Ref<RefTarget> owner;
        bool hasOwner = false;
        const void* target = nullptr;  // with `method`: the identity of a bound method
        std::array<char, 16> method{};
        std::string name;

        std::string ToString() const {
            if (!name.empty()) return name;
            std::string whose = owner ? owner->ToString() : "";
            return whose.empty() ? "callback" : "callback of " + whose;
        }
    };

    template <class F>
    static std::function<void(Args...)> Adapt(F function) {
        if constexpr (std::is_invocable_v<F&, Args...>)
            return function;
        else
            return [function = std::move(function)](Args...) mutable { function(); };
    }

    template <class Owner>
    void SetOwner(Owner* owner) {
        if constexpr (std::is_convertible_v<Owner*, const RefTarget*>) {
            body->owner = const_cast<std::remove_const_t<Owner>*>(owner);
            body->hasOwner = true;
        }
    }

    template <class Owner, class Method>
    void BindMethod(Owner* owner, Method method) {
        SetOwner(owner);
        body->target = owner;
        static_assert(sizeof(method) <= sizeof(body->method));
        std::memcpy(body->method.data(), &method, sizeof(method));
    }

    std::shared_ptr<Body> body;
};

using Action = Callback<>;
