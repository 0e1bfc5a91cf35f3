// Rounds a rating as players see it: on cards, in sums and in profiles alike. The ratings are computed in so many steps
// that their error is larger than RoundUp tolerates.
#pragma once

int WholeRating(float rating);
