/*
 * Gives both devices the same talents for a match. Install takes the texts exchanged in the
 * session, puts them in player order, hashes them and decodes them into
 * TalentTreeManager::ofMatch; Clear undoes this.
 */
#include "localmp/lockstep/LocalMpLockstepTalents.h"

#include "engine/base/Fnv1a.h"
#include "localmp/LocalMpMatchContext.h"
#include "localmp/session/LocalMpSessionService.h"
#include "roster/talents/TalentTreeManager.h"

static uint64_t hash = 0;

std::array<std::string, 2> LocalMpLockstepTalents::Install()
{
    Clear();
    const LocalMpSessionService* session = LocalMpMatchContext::Session;
    if (!session) return {};
    std::array<std::string, 2> told{session->LocalSentFighterTalents(), session->Remote().spec.talents};
    // The host is player 1. On the other device the local text belongs to player 2, so without the
    // swap seats and hash would differ.
    if (!session->IsHost()) std::swap(told[0], told[1]);
    hash = Fnv1a::Step64(Fnv1a::Hash64(told[0]), Fnv1a::Hash64(told[1]));
    auto& seats = TalentTreeManager::ofMatch.emplace();
    for (size_t i : {0u, 1u})
        for (const LocalMpProtocol::TalentSpec& talent : LocalMpProtocol::DecodeTalents(told[i]))
            seats[i].push_back({static_cast<eTalentType>(talent.type), talent.param, talent.duration});
    return told;
}

void LocalMpLockstepTalents::Clear()
{
    TalentTreeManager::ofMatch.reset();
    hash = 0;
}

uint64_t LocalMpLockstepTalents::Hash() { return hash; }
