// The headers that nearly every source needs, compiled once for each library.
#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "runtime/core/Core.hpp"
#include "runtime/loop/Loop.hpp"
#include "runtime/object/Object.hpp"
#include "runtime/object/Result.hpp"
#include "runtime/signal/Events.hpp"
#include "runtime/signal/Signal.hpp"
