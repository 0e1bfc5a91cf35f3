/*
 * Builds text keys from the indexes and looks them up. A negative tour means the main story, whose
 * numbers are shown from 1, so season 0 reads as 1; the keys of tours keep the indexes from 0.
 */
#include "modes/story/StoryNames.h"

#include "engine/data/Text.h"
#include "engine/data/Texts.h"

std::string StoryNames::OfTour(int tour) { return Texts::Get(Text::Format("k_STORY_SEASON_EX_{0}", tour)); }

std::string StoryNames::OfSeason(int tour, int season)
{
    if (tour < 0) return Texts::Format("k_SEASON_NUM", season + 1);
    return Texts::Get(Text::Format("k_STORY_SEASON_EX_SEASON_{0}_{1}", tour, season));
}

std::string StoryNames::OfEpisode(int tour, int season, int episode)
{
    if (tour < 0) return Texts::Format("k_EPISODE_INDEX", episode + 1);
    return Texts::Get(Text::Format("k_STORY_SEASON_EX_EPISODE_{0}_{1}_{2}", tour, season, episode));
}
