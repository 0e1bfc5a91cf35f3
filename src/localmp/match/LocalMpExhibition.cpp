/*
 * Turns the start message into a running fight. The coordinator first has missing picks filled in,
 * then calls Start, which builds both fighters, looks up the stage, seeds the random numbers and
 * begins the match. Both devices take these steps in the same order, and being the host only
 * decides which player is the local one. A failure comes back as a reason, with which the
 * coordinator gives the match up.
 */
#include "localmp/match/LocalMpExhibition.h"

#include "engine/base/Random.h"
#include "fight/flow/LocalMpDualFightBootstrap.h"
#include "fight/flow/MatchSetUp.h"
#include "localmp/LocalMpMatchContext.h"
#include "localmp/lockstep/LocalMpLockstepTalents.h"
#include "localmp/match/LocalMpAccountGateWire.h"
#include "localmp/match/LocalMpPeerOutfit.h"
#include "localmp/match/LocalMpPeerStatBoost.h"
#include "localmp/match/LocalMpSharedTables.h"
#include "localmp/protocol/LobbyMessages.h"
#include "localmp/session/FighterLimits.h"
#include "localmp/session/LocalMpSessionService.h"
#include "roster/CharacterDetails.h"
#include "services/remotedata/GameBalancingPlugin.h"

#include <fmt/format.h>

using LocalMpProtocol::FighterSpec;
using LocalMpProtocol::StartMatchPayload;

// Only negative values count as unset: a character of -1 becomes the default for that side, while
// 0 is a real pick and stays.
void LocalMpExhibition::FillDefaultCharacters(StartMatchPayload& start)
{
    const auto fill = [](int& value, int usual) {
        if (value < 0) value = usual;
    };
    fill(start.p1Character, static_cast<int>(LocalMpAccountGateWire::DefaultHostCharacter));
    fill(start.p2Character, static_cast<int>(LocalMpAccountGateWire::DefaultJoinerCharacter));
    for (int* rarity : {&start.p1Rarity, &start.p2Rarity}) fill(*rarity, DefaultRarity);
}

std::shared_ptr<CharacterDetails> LocalMpExhibition::BuildSpecFighter(int character, int rarity,
                                                                      const FighterSpec& told)
{
    const std::shared_ptr<CharacterDetails> fighter =
        LocalMpSharedTables::MakeFighter(static_cast<eCharacterNames>(character), static_cast<eRarity>(rarity));
    if (!fighter) return nullptr;
    // The told numbers come from a device, so they are held to this fighter's limits before
    // anything below uses them.
    const FighterSpec spec = HeldToLimits(told, fighter.get());
    fighter->InitCharacterDetailsForRankAndLevel(std::max(spec.rank, 0), std::max(spec.level, 0), spec.overDriveLevel);
    LocalMpPeerStatBoost::Apply(*fighter, spec);
    LocalMpPeerOutfit::Apply(*fighter, spec);
    // Has to follow the boosts and the outfit, so that the fighter starts with the m_Health they
    // leave behind.
    fighter->SetCurrentHealth(fighter->m_Health);
    return fighter;
}

void LocalMpExhibition::BeginNextMatch()
{
    // This only asks. The next fight starts once the session reports the rematch lobby to the
    // coordinator.
    if (LocalMpSessionService* session = LocalMpMatchContext::Session) session->RequestRematch();
}

Result<void> LocalMpExhibition::Start(const StartMatchPayload& start, bool isHost)
{
    LocalMpSharedTables::BeginMatch();
    const std::array<std::string, 2> talents = LocalMpLockstepTalents::Install();
    FighterSpec specs[] = {start.p1Spec, start.p2Spec};
    // The installed talents replace those in the message, but only in these copies: index 0 is
    // player 1, index 1 is player 2.
    for (size_t i : {0u, 1u}) specs[i].talents = talents[i];
    const auto first = BuildSpecFighter(start.p1Character, start.p1Rarity, specs[0]);
    const auto second = BuildSpecFighter(start.p2Character, start.p2Rarity, specs[1]);
    if (!first || !second)
        return Failure{fmt::format("[LocalMP][lockstep] Unresolvable fighter p1={}/{} p2={}/{}", start.p1Character,
                                   start.p1Rarity, start.p2Character, start.p2Rarity)};
    const auto stage = [&] {
        // Lives until the lambda returns, so it covers the stage look-up and nothing after it.
        const GameBalancingPlugin::PackagedOnly whatBothHave;
        return LocalMpDualFightBootstrap::StageFor(second);
    }();
    if (!stage) return stage.Why();
    // Seeded from the message just before the match begins, so that both devices draw the same
    // numbers from here on.
    Random::Start(static_cast<uint64_t>(start.seed));
    MatchSetUp{.mode = eGameMode::PVP_EVENT,
               .progression = std::make_shared<LocalMpExhibition>(),
               .episode = stage->episode,
               .node = stage->node,
               .players = {first},
               .isBetweenDevices = true,
               .localPlayer = isHost ? 1 : 2}
        .Begin();
    return {};
}
