#pragma once
#include <memory>
#include <vector>

#include "runtime/loop/Loop.hpp"
#include "runtime/net/Transport.hpp"

namespace rt::http {

// The transport that uses the real network. It runs on the loop's thread: between turns the loop calls sleep(), which
// waits for data and sends and receives it.
class Network final : public Transport, public Loop::Sleeper {
public:
    explicit Network(Loop& loop);
    ~Network() override;

    void send(const Ref<Load>& load, const Request& request) override;
    void cancel(Load& load) override;
    void forgetCookies() override;

    void sleep(Ms atMost) override;
    void wake() override;
    void wakeBy(int file) { _waking = file; }  // data to read in this descriptor also ends the sleep

private:
    struct Transfer;

    void finishTransfers();
    std::unique_ptr<Transfer> remove(void* easy);

    Loop& _loop;
    void* _multi;
    void* _cookies;
    int _waking = -1;
    std::vector<std::unique_ptr<Transfer>> _transfers;
};

}  // namespace rt::http
