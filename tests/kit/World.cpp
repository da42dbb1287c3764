#include "runtime/object/Object.hpp"
