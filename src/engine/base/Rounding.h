// Rounds products of whole numbers and factors. A float holds few factors exactly, but the results must be right: three
// of five are 60%, not 61%, and a third of 1,200 is 400, not 399.
#pragma once

#include <cstdint>

int32_t RoundDown(float value);
int32_t RoundUp(float value);

/// `amount` times `factor`, rounded down; exact for a factor of 1.
int32_t RoundDown(int32_t amount, float factor);
