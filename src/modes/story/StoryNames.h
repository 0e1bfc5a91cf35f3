// The names of tours, their seasons and their episodes, as the player reads them. Seasons and episodes of the main
// story only have numbers.
#pragma once

#include <string>

namespace StoryNames {

std::string OfTour(int tour);
std::string OfSeason(int tour, int season);
std::string OfEpisode(int tour, int season, int episode);

}
