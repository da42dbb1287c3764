#pragma once
#include <string>
#include <utility>
#include <vector>

#include "runtime/display/Geometry.hpp"

namespace kelo {

double random();                            // from 0 up to, but not including, 1
int randomRange(int minimum, int maximum);  // including both
double randomReal(double minimum, double maximum);
// Nothing in the app calls this yet. It places sparkles and the like, at whole coordinates.
rt::Point randomPointWithinBoundaries(const rt::Rect& area);

std::string generateUTT(bool withTime = false);  // a tracking token of 16 characters

// Nothing in the app calls these yet. They draw some items of a list, or all of them in another order.
namespace ArrayUtils {

template <class T>
void shuffle(std::vector<T>& items) {
    for (std::size_t i = items.size(); i > 1; --i)
        std::swap(items[i - 1], items[std::size_t(random() * double(i))]);
}

void checkSubset(std::size_t count, std::size_t length);

template <class T>
std::vector<T> getRandomSubset(std::vector<T> items, std::size_t count) {
    checkSubset(count, items.size());
    shuffle(items);
    items.resize(count);
    return items;
}

}  // namespace ArrayUtils

}  // namespace kelo
