// Measures what a spin costs a server with a hundred thousand players, compared with a server with ten.
#include <unistd.h>

#include <filesystem>

#include "Compare.hpp"
#include "server/Client.hpp"
#include "server/Crowd.hpp"

using namespace kelo;

namespace {

constexpr int FEW = 10;
const int MANY = bench::times(100'000);

// A server with `size` players. Up to a thousand of them, from all over the file, spin by turns.
class Crowd {
public:
    Crowd(const rt::Path& file, int size) {
        {
            auto first = rt::make<server::Operator>(server::Operator::Options{.state = file});
            server::Client(*first).signIn();
        }
        rt::Object::freeClosed();
        server::addCrowd(file, size);
        _rules = rt::make<server::Operator>(server::Operator::Options{.state = file});
        for (int i = 0, players = std::min(size, 1000); i < players; ++i) {
            _names.push_back("crowd-" + std::to_string(1 + i * (size / players)));
            _players.emplace_back(*_rules, _names.back().c_str()).signIn();
        }
    }
    void spin() {
        _rules->forceScreen({"P1 P1 P1 K J", "A K Q J T", "K Q J T N", "Q J T N P1"});  // a win
        ++_spins;
        _players[_spins % _players.size()].play("Spin", 4000, std::to_string(_spins));
        rt::Object::freeClosed();
    }

private:
    Ref<server::Operator> _rules;
    std::deque<std::string> _names;
    std::vector<server::Client> _players;
    std::size_t _spins = 0;
};

}  // namespace

int main() {
    const std::string temporary = std::filesystem::temp_directory_path();
    const rt::Path folder(temporary + "/spins-" + std::to_string(getpid()));
    {
        Crowd many(folder / "many.db", MANY), few(folder / "few.db", FEW);
        const double spin = bench::compare<bench::ThreadClock>(
            "spin among many", [&] { many.spin(); }, [&] { few.spin(); }, 500, 20);
        bench::judge("server spin", spin, 1000, "us");
    }
    rt::Object::freeClosed();
    const auto begin = std::chrono::steady_clock::now();
    rt::make<server::Operator>(server::Operator::Options{.state = folder / "many.db"});
    const std::chrono::duration<double, std::milli> start = std::chrono::steady_clock::now() - begin;
    bench::judge("server start", start.count(), 1000, "ms");
    std::filesystem::remove_all(folder.text());
}
