// Whole numbers out of parts, percents and factors, of which a float holds few exactly: three of five are 60%, not 61%,
// and a third of 1,200 is 400, not 399.
#pragma once

#include <cstdint>

int32_t RoundDown(float value);
int32_t RoundUp(float value);

/// Of an amount, so many times; exact where that is once.
int32_t RoundDown(int32_t amount, float factor);
