#pragma once
#include "runtime/display/Text.hpp"

namespace rt {

// How the drawing fares, for debug tools: add it to the stage's top.
class Statistics : public Text {
public:
    Statistics();
    void init() override;

private:
    void count(Ms elapsed);

    Ms _time{};
    int _frames = 0;
};

}  // namespace rt
