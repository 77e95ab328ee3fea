#pragma once

#include <chrono>
#include <cstddef>

// How much anybody may ask of the server: what the game itself needs, and some room.
namespace Limits {

// In bytes
constexpr size_t Head = 16 << 10, Request = 64 << 10, SavedGame = 4 << 20;
constexpr size_t Text = 1'000;         // a name or the like, everywhere but in saved games
constexpr size_t UnderWay = 64 << 20;  // all requests and answers that are not through yet
constexpr size_t File = 16 << 20;      // what is saved of one thing, such as the boards of best scores

constexpr auto IdleTimeout = std::chrono::seconds(60);  // on a connection

constexpr size_t Devices = 20;     // that speak for a player; others can sign in again
constexpr size_t Friends = 1'000;  // whom a player has invited
constexpr size_t Packages = 100;   // in an inbox
constexpr int Votes = 10'000;      // in a request: all that a player casts while no answer comes
constexpr int Places = 10;         // of the online database that are read at once
constexpr size_t Players = 2;      // who write there at once: a guest, and whom that guest has become

}  // namespace Limits
