#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <span>
#include <string>
#include <vector>

// The rules of the operator's games. A game's are a source of their own, which says whose they are, what can be staked
// and what a spin brings; rulesOf() lists them all. The answers are in the words of slots/engine/SpinProtocol.hpp.

namespace kelo::server {

enum class Count;
using Random = std::function<std::uint64_t(std::uint64_t below)>;
using Screen = std::vector<std::vector<std::string>>;  // the symbols, reel by reel from the top

int countOf(const Screen& screen, std::string_view symbol);

struct Bet {
    double stake = 0;  // hundredths of a coin, like all amounts here
    bool isFree = false;
    Random random = {};
};

struct Win {
    std::string type;
    double coins = 0;
    std::string more = {};  // elements, as the type has them
};

struct Spin {
    Screen screen;
    std::vector<Win> wins = {};  // in the order in which they are shown
    int multiplier = 1;          // of them all
    int spinsAdded = 0;
    std::vector<Count> feats = {};  // that only this game knows
    std::string more = {};          // elements that only this game reads

    double gross() const;
};

struct Round {  // of free spins, after the spin
    int remaining = 0;
    double won = 0;
};

struct Rules {
    std::string_view slot;                // whose they are; none: of every machine without any
    std::span<const char* const> strips;  // "J K T P1 P3", one for each reel
    std::size_t rows;
    Spin (*play)(const Screen& screen, const Bet& bet);
    std::vector<double> stakes = {4000, 8000, 20000, 40000, 100'000};

    Screen draw(const Random& random) const;  // one stop of each strip
    // Of rows as a tester wants them, "J K T P1 P3". None: the reels can't show them.
    std::optional<Screen> screenOf(const std::vector<std::string>& rows) const;

    std::string handshakeDocument(double stake, const Round& round) const;
};
std::string spinDocument(const Spin& spin, double stake, const Round& round);

// "[reels: [[J,K,T,P1,P3],[...],[...]]]", in which the debug tools write them.
std::vector<std::string> rowsOf(const std::string& reels);

extern const Rules CANYON_RUSH, CLASSIC;
const Rules& rulesOf(std::string_view slot);

std::string element(const char* name, const std::string& content);
std::string element(const char* name, double number);

}  // namespace kelo::server
