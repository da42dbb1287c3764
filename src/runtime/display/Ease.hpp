#pragma once
#include <string_view>

#include "runtime/value/Ms.hpp"

namespace rt {

// An easing curve. It tells for each part of the time, from 0 to 1, which part of the way is done.
class Ease {
public:
    using Curve = double (*)(double part);
    using Swing = double (*)(double part, double amplitude, double swings);

    Ease(Curve curve) : _curve(curve) {}
    Ease(Swing swing, double amplitude, Ms period) : _swing(swing), _amplitude(amplitude), _period(period) {}

    // Gives exactly 0 and 1 at the ends, where the curves may have rounding errors.
    double operator()(double part, Ms length) const {
        if (part <= 0) return 0;
        if (part >= 1) return 1;
        return _curve ? _curve(part) : _swing(part, _amplitude, length / _period);
    }

private:
    Curve _curve = nullptr;
    Swing _swing = nullptr;
    double _amplitude = 0;
    Ms _period{};
};

namespace ease {

double linear(double part);
double quadIn(double part);
double quadOut(double part);
double cubicIn(double part);
double cubicOut(double part);
double sineIn(double part);
double sineOut(double part);
double strongInOut(double part);
double backIn(double part);
double backOut(double part);
double bounceIn(double part);
double bounceOut(double part);
Ease elasticIn(double amplitude, Ms period);  // period of one swing; an amplitude below 1 counts as 1
Ease elasticOut(double amplitude, Ms period);

Ease named(std::string_view name);  // by the names that games use; an unknown one gives cubicOut

}  // namespace ease

}  // namespace rt
