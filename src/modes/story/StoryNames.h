// The names of the tours, their seasons and episodes, as the player reads them. Those of the main story,
// which is no tour, have only numbers.
#pragma once

#include <string>

namespace StoryNames {

std::string OfTour(int tour);
std::string OfSeason(int tour, int season);
std::string OfEpisode(int tour, int season, int episode);

}
