// The names of the tours, their seasons and episodes, as the player reads them.
#pragma once

#include <string>

namespace StoryNames {

std::string OfTour(int tour);
std::string OfSeason(int tour, int season);
std::string OfEpisode(int tour, int season, int episode);

}
