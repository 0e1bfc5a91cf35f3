/*
 * Turns two names and rarities into a running one-on-one match. Both characters come from the
 * roster, the opponent goes into the first node of the episode PvP_1v1, and MatchSetUp takes over
 * from there. IsGameReadyForFight should hold beforehand, because the later steps use the roster
 * and the game manager without checking them.
 */
#include "fight/flow/LocalMpDualFightBootstrap.h"

#include "engine/base/Random.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/episodes/EpisodeNode.h"
#include "fight/flow/MatchSetUp.h"
#include "game/GameManager.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "services/logging/GameLog.h"

bool LocalMpDualFightBootstrap::IsGameReadyForFight()
{
    const bool isPlaying = GameManager::m_state == eGameState::MENU || GameManager::m_state == eGameState::GAME;
    return GameManager::m_instance && isPlaying && PlayerData::Current().m_teamSystem &&
           Warehouse::Current().m_CharMasterCollection.IsInitialized();
}

std::shared_ptr<CharacterDetails> LocalMpDualFightBootstrap::MakeFighter(eCharacterNames name, eRarity rarity,
                                                                         const CharMasterCollection* given)
{
    const CharMasterCollection& roster = given ? *given : Warehouse::Current().m_CharMasterCollection;
    const std::shared_ptr<CharacterDetails> fighter = roster.MakeCharacter(name, rarity);
    return fighter ? fighter : roster.MakeCharacter(name, roster.GetLowestRarityForID(name));
}

Result<LocalMpDualFightBootstrap::Stage>
LocalMpDualFightBootstrap::StageFor(const std::shared_ptr<CharacterDetails>& opponent)
{
    Stage stage{.episode = EpisodeData::LoadFromFile("PvP_1v1")};
    // If the episode didn't load, the node stays null, so the next check covers both cases.
    if (stage.episode) stage.node = EpisodeData::ShareNode(stage.episode, 0, 0);
    if (!stage.node || stage.node->m_nodeFightList.empty()) return Failure{"Missing episode PvP_1v1"};
    if (!opponent) return Failure{"Nobody is met"};
    NodeFight& fight = stage.node->m_nodeFightList.front();
    fight.m_opponentList = {OpponentData::Of(opponent, 0)};
    fight.SetFightType(0, 0);
    return stage;
}

void LocalMpDualFightBootstrap::StartSinglesExhibition(eCharacterNames localName, eRarity localRarity,
                                                       eCharacterNames oppName, eRarity oppRarity, int seed)
{
    const std::shared_ptr<CharacterDetails> fighters[] = {MakeFighter(localName, localRarity),
                                                          MakeFighter(oppName, oppRarity)};
    const Result<Stage> stage = StageFor(fighters[1]);
    // StageFor fails for a null opponent, so past this line both fighters can be dereferenced.
    if (!stage || !fighters[0]) return GameLog::Error("The fight can't start: " + stage.Error());
    for (const auto& fighter : fighters) {
        fighter->InitCharacterDetailsForRankAndLevel(0, 0);
        // Follows the call for rank and level, so that the fighter starts with the full health of
        // these values.
        fighter->SetCurrentHealth(fighter->m_Health);
    }
    // Comes before Begin, so that numbers drawn from there on follow from the seed. Negative seeds
    // work too: -1 wraps to the largest 64-bit value.
    if (seed != 0) Random::Start(static_cast<uint64_t>(seed));
    MatchSetUp{.mode = eGameMode::PVP_EVENT, .episode = stage->episode, .node = stage->node, .players = {fighters[0]}}
        .Begin();
}
