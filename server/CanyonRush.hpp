#pragma once
#include <array>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

// The rules of the slot "canyonrush": what a screen of five reels pays over 1024 ways.

namespace kelo::server::canyonrush {

enum Symbol : std::uint8_t { P1, P2, P3, P4, A, K, Q, J, T, N, S, W };  // S: scatter, W: wild

using Screen = std::array<std::array<Symbol, 4>, 5>;  // reel by reel, each from the top
struct Cell {
    int reel, row;
};

struct Win {
    Symbol symbol;
    double coins;             // without the multiplier
    std::vector<Cell> cells;  // none: the scatter's
    int count = 0;            // of scatters
};

struct Wild {
    int multiplier;
    Cell cell;
};

struct Spin {
    Screen screen = {};
    std::vector<Wild> wilds;  // of free spins
    std::vector<Win> wins;
    int multiplier = 1, spinsAdded = 0;
    double gross = 0;
};

struct Round {  // of free spins, after the spin
    int remaining = 0;
    double won = 0;
};

inline constexpr std::array STAKES{4000, 8000, 20000, 40000, 100'000};

using Random = std::function<std::uint64_t(std::uint64_t below)>;
Screen drawScreen(const Random& random);
std::optional<Screen> screenOf(const std::vector<std::string>& rows);  // "J K T P1 P3"; none: no such screen
std::vector<std::string> rowsOf(const std::string& reels);  // "[reels: [[J,K,T,P1,P3],[...],[...],[...]]]"
Spin evaluate(const Screen& screen, double stake, bool isFree, const std::function<int()>& drawMultiplier);

std::string spinDocument(const Spin& spin, double stake, const Round& round);
std::string handshakeDocument(double stake, const Round& round);

}  // namespace kelo::server::canyonrush
