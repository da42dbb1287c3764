#pragma once
#include "slots/engine/Symbols.hpp"

namespace classic {

// All symbols, in the order of their pictures.
inline constexpr const char* SYMBOLS = "HERO BELL CHARM A K Q J 10 WILD";

// The symbols on each reel, in their order. The server draws its results from these strips, and the game shows them
// while the reels roll.
inline constexpr const char* STRIPS[] = {
    "10 HERO K Q A 10 HERO Q CHARM J A CHARM K 10 Q K BELL A HERO BELL J HERO Q J 10 A CHARM Q 10 BELL Q A",
    "J CHARM BELL K J HERO CHARM 10 Q J 10 Q K 10 J BELL K CHARM BELL K J 10 HERO J A HERO Q A J BELL A K",
    "Q HERO 10 J CHARM HERO 10 J CHARM K A Q CHARM A K BELL Q 10 BELL HERO A J Q BELL A K CHARM 10 Q K A "
    "WILD",
    "CHARM HERO Q BELL K J 10 Q A J BELL 10 A K CHARM A 10 Q HERO 10 K J CHARM WILD K BELL HERO J A Q J A",
    "A Q K HERO J 10 A BELL CHARM K HERO A J BELL CHARM A K Q CHARM J Q CHARM K 10 Q HERO WILD 10 J K BELL "
    "10"};

inline constexpr int ROWS = 3;  // the visible symbols of each reel

// The bet lines: for each line, its row on every reel, counted from the top. All lines are always played.
inline constexpr int LINES[][std::size(STRIPS)] = {
    {1, 1, 1, 1, 1}, {0, 0, 0, 0, 0}, {2, 2, 2, 2, 2}, {0, 1, 2, 1, 0}, {2, 1, 0, 1, 2},
    {1, 0, 0, 0, 1}, {1, 2, 2, 2, 1}, {0, 0, 1, 2, 2}, {2, 2, 1, 0, 0}, {1, 2, 1, 0, 1},
    {1, 0, 1, 2, 1}, {0, 1, 1, 1, 0}, {2, 1, 1, 1, 2}, {0, 1, 0, 1, 0}, {2, 1, 2, 1, 2},
    {1, 1, 0, 1, 1}, {1, 1, 2, 1, 1}, {0, 0, 2, 0, 0}, {2, 2, 0, 2, 2}, {0, 2, 2, 2, 0}};

// What a line pays for three, four and five equal symbols from the left, in bets of the line.
struct Pays {
    slots::PaidSymbol<STRIPS> symbol;
    int pays[3];
};
inline constexpr Pays PAYS[] = {
    {"HERO", {60, 250, 1000}}, {"BELL", {40, 200, 800}}, {"CHARM", {40, 150, 500}}, {"A", {30, 125, 400}},
    {"K", {30, 125, 400}},     {"Q", {25, 100, 300}},    {"J", {25, 100, 300}},     {"10", {20, 80, 200}}};

}  // namespace classic
