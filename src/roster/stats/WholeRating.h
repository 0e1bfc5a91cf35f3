// Rounds a rating as players see it: on cards, in sums and in profiles alike. Unlike RoundUp, this tolerates the small
// errors that add up while a rating is computed.
#pragma once

int WholeRating(float rating);
