// Ratings as players read them: the same on cards, in sums of them and in profiles. Each is made of so many parts that
// it misses its whole number by more than RoundUp forgives.
#pragma once

int WholeRating(float rating);
