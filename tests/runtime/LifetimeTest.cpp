/*
 * Runs one empty test, which passes without checking anything here.
 */
#include <gtest/gtest.h>
TEST(X, Y) {}
