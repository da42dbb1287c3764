#pragma once
#include <string>

#include "runtime/display/Geometry.hpp"

namespace kelo {

double random();                            // from 0 up to, but not including, 1
int randomRange(int minimum, int maximum);  // both can be drawn
double randomReal(double minimum, double maximum);
rt::Point randomPointWithinBoundaries(const rt::Rect& area);

std::string generateUTT(bool withTime = false);  // a tracking token of 16 characters

}  // namespace kelo
