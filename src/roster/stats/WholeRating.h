// Ratings as players read them: the same on cards, in sums of them and in profiles.
#pragma once

int WholeRating(float rating);
