#pragma once

#include <chrono>
#include <cstddef>

// The limits of requests and of what is saved: what the game itself needs, and some room.
namespace Limits {

// In bytes
constexpr size_t Head = 16 << 10, Request = 64 << 10, Save = 16 << 20;
constexpr int Records = 100'000;        // in a request: five years of 25 levels a day make 46'000
constexpr size_t Text = 1'000;          // a name or the like, everywhere but in saves
constexpr size_t Buffered = 64 << 20;   // all requests and responses that are in memory
constexpr size_t Long = 1 << 20;        // of these: compressed ones are hardly ever as large
constexpr size_t Compressed = 1 << 20;  // larger files are sent as they are

constexpr auto IdleTimeout = std::chrono::seconds(60);  // on a connection

constexpr size_t Devices = 20;     // that may act for a player; others can sign in again
constexpr size_t Friends = 1'000;  // whom a player has invited
constexpr size_t Packages = 100;   // in an inbox
constexpr int Votes = 10'000;      // in a request: all that a player casts while no response comes
constexpr int Reads = 10;          // of the online database, in a request
constexpr int Entries = 1'000;     // of a leaderboard, in a read
constexpr size_t Players = 2;      // whose entries there a request may write: a guest, and its new account

}  // namespace Limits
