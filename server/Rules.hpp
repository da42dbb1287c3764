#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <source_location>
#include <span>
#include <string>
#include <vector>

// The rules of the slot games. Each game has a source of its own, which defines its Rules: the machine, the possible
// stakes and the result of a spin. rulesOf() lists all of them. The answers are XML as described in
// slots/engine/SpinProtocol.hpp.

namespace kelo::server {

enum class Count;
using Random = std::function<std::uint64_t(std::uint64_t below)>;

std::size_t checked(std::size_t index, std::size_t size);

// A list that throws when rules look for a reel or a row that isn't there.
template <class T>
struct Checked : std::vector<T> {
    using std::vector<T>::vector;
    T& operator[](std::size_t index) { return this->data()[checked(index, this->size())]; }
    const T& operator[](std::size_t index) const { return this->data()[checked(index, this->size())]; }
};
using Screen = Checked<Checked<std::string>>;  // the symbols, reel by reel from the top

int countOf(const Screen& screen, std::string_view symbol);

struct Cell {
    int reel, row;  // from 0
};

struct Win {
    std::string type;
    double coins = 0;
    std::string symbol = {};
    int count = 0;                 // of this symbol, for the types PayLine and Scatter
    int line = 0;                  // for a PayLine, from 1
    std::vector<Cell> cells = {};  // for AllPays
    std::string more = {};         // elements that only this game reads
};

struct Spin {
    Screen screen;
    std::vector<Win> wins = {};  // in the order in which they are shown
    int multiplier = 1;          // of all wins
    int spinsAdded = 0;
    std::vector<Count> feats = {};  // those that only this game knows
    std::vector<int> kept = {};     // for the next free spin, such as where wilds stay
    std::string more = {};          // elements that only this game reads

    double gross() const;
};

struct Round {  // of free spins
    int remaining = 0;
    double won = 0;
    int played = 0;
    int multiplier = 1;          // of the last free spin
    std::vector<int> kept = {};  // what the last spin has kept

    Round after(const Spin& spin) const;
};

struct Bet {
    double stake = 0;  // hundredths of a coin, like all amounts here
    Round round = {};  // as it stands before this spin
    Random random = {};

    bool isFree() const { return round.remaining > 0; }
};

struct Rules {
    std::string_view slot;  // the machine's id; empty: for all machines without rules of their own
    std::span<const char* const> strips;  // the symbols of each reel, such as "J K T P1 P3"
    std::size_t rows;
    Spin (*play)(const Screen& screen, const Bet& bet);
    int lines = 0;  // bet lines
    std::vector<double> stakes = {4000, 8000, 20000, 40000, 100'000};
    std::source_location source = std::source_location::current();  // names the game's file in errors

    // Plays a spin and checks its result. Throws if the game's own code fails, or if the result has an amount that
    // can't be paid, or rows, lines or symbols that the game doesn't have.
    Spin spin(const Screen& screen, const Bet& bet) const;

    Screen draw(const Random& random) const;  // stops each reel at a random place
    // The screen with the rows that a tester wants, such as "J K T P1 P3". Nullopt if the reels can't show them.
    std::optional<Screen> screenOf(const std::vector<std::string>& rows) const;

    // The game begins with `stake`, or with the next lower one that it offers.
    std::string handshakeDocument(double stake, const Round& round, double purse = 0) const;
};

struct Returns {          // averages over the paid spins
    double paid, free;    // what comes back, in stakes: by the paid spins themselves and by free spins
    double wins, rounds;  // how many spins win, and how many start free spins
};
Returns measure(const Rules& rules, int spins);

// Plays some spins before anybody bets, and throws if the rules break. Many mistakes show only in rare spins.
void tryOut(const Rules& rules);

std::string spinDocument(const Spin& spin, double stake, const Round& round);

// Reads rows as the debug tools write them: "[reels: [[J,K,T,P1,P3],[...],[...]]]".
std::vector<std::string> rowsOf(const std::string& reels);

extern const Rules CANYON_RUSH, CLASSIC, HIGH_LIMIT;
const Rules& rulesOf(std::string_view slot);  // throws if a game with a folder in slots/ has no rules

std::string element(const char* name, const std::string& content);
std::string element(const char* name, double number);

}  // namespace kelo::server
