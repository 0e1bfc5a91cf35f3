/*
 * Maps an episode's arena type to a scene through a table, except for cage matches, whose scene
 * depends on the fight and the teams.
 */
#include "fight/flow/EpisodeArena.h"

#include "fight/episodes/EpisodeData.h"
#include "fight/episodes/FightBase.h"
#include "fight/teams/TagManager.h"
#include "game/GameManager.h"

static eScene CageArena()
{
    const FightBase* fight = GameManager::CurrentFight();
    if (fight && fight->m_matchType == eMatchType::EVENT_B) return eScene::ARENA_8;
    return TagManager::Current().HasStars() ? eScene::ARENA_10 : eScene::ARENA_7;
}

eScene EpisodeArena::Of(const EpisodeData& episode)
{
    constexpr eScene arenas[] = {eScene::ARENA_1,  eScene::ARENA_2,  eScene::ARENA_3, eScene::ARENA_4,
                                 eScene::ARENA_5,  eScene::ARENA_6,  eScene::ARENA_7, eScene::ARENA_9,
                                 eScene::ARENA_11, eScene::ARENA_12, eScene::ARENA_13};
    // Must come before the table, whose entry 6 only keeps the later indices in place: type 7
    // gives ARENA_9.
    if (episode.m_arenaType == EpisodeData::cageArena) return CageArena();
    const auto type = static_cast<size_t>(episode.m_arenaType);
    // A negative type becomes a huge size_t, so it gives ARENA_1, as 11 and above do.
    return type < std::size(arenas) ? arenas[type] : eScene::ARENA_1;
}
