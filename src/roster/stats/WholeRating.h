// Rounds a rating as players see it: on cards, in sums and in profiles alike. Unlike RoundUp, this tolerates the errors
// of the many steps in which ratings are computed.
#pragma once

int WholeRating(float rating);
