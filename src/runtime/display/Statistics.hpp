#pragma once
#include "runtime/display/Text.hpp"

namespace rt {

// Shows the frame time and the number of draws, for debugging. Add it to stage().top().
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
