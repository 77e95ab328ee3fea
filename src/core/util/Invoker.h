#pragma once

#include "platform/reflect/ValuePath.h"

// Reads the values of the game that content names by a path from G: "Player.GetReward(3).Amount".
//
// Only what a class lists in its own .cpp can be reached, and nothing that changes it (ValuePath.h):
//
//     READABLE(PlayerReward, Amount)
//     READABLE_FROM_G(Player, PlayerManager, Exp, GetReward)  // the name of its accessor in G comes first
class Invoker {
public:
    // None when the path leads to nothing. What is not listed also leaves an error in the log.
    static Variant Invoke(std::string_view path);
    // `owner` gets what the last step was read from; none when there is only one step.
    static Variant Invoke(std::string_view path, Variant& owner);
    // One step of a path; from G when `object` is none.
    static Variant processExpression(std::string_view segment, const Variant& object = {});

    static bool AddAccessor(std::string name, std::function<Variant()> read);  // called by the macro only
};

#define READABLE_FROM_G(Accessor, Type, ...)         \
    READABLE(Type, __VA_ARGS__)                      \
    [[maybe_unused]] static const bool isInG##Type = \
        Invoker::AddAccessor(#Accessor, [] { return ReadableType::Result(G::Accessor()); });
