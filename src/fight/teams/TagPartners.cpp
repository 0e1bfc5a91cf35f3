// The partner who comes in for the fighter in the ring, and the one who helps in a joint move.
#include "core/balancing/GameVariables.h"
#include "determinism/services/Det.h"
#include "engine/base/Contains.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/cards/Card.h"
#include "fight/cards/Deck.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/teams/TagPlayer.h"
#include "fight/teams/TagTeam.h"
#include "roster/CharacterDetails.h"

#include <algorithm>

/// Returns the health manager of a member. Members who haven't been in the ring yet have none; for them, returns that
/// of the active fighter.
static const HealthManager& HealthOf(const TagTeam& team, int index)
{
    const HealthManager* own = team.m_playerList.at(static_cast<size_t>(index))->HealthMgr();
    return own ? *own : *team.GetActivePlayer()->m_healthManager;
}

/// Returns the member who should come in for the active fighter; -1 if there is none. If the fighter could soon be
/// pinned, that is the healthiest member, otherwise one with clearly more health than the fighter. How much more grows
/// with `tagCount`, the number of changes so far.
int TagTeam::FindBetterPartner(int tagCount) const
{
    const GAMEPLAY_VARIABLES& v = GameVariables::Instance().GameplayVariables;
    const float pinned = v.PIN_HEALTH_QTE * v.m_TagPINFactor;
    const float lead = std::min(v.m_TagThreshIncrement * static_cast<float>(tagCount) + v.m_TagThreshold_DeltaHP, 1.0f);
    const HealthManager& active = HealthOf(*this, m_currentPlayerIndex);
    const bool isInDanger = active.FactorHealth() < pinned;
    int healthiest = -1, ahead = -1;
    for (int i = 0; i < static_cast<int>(m_playerList.size()); ++i) {
        const HealthManager& health = HealthOf(*this, i);
        if (health.FactorHealth() <= pinned) continue;
        if (healthiest < 0 || health.FactorHealth() > HealthOf(*this, healthiest).FactorHealth()) healthiest = i;
        const bool isFarAhead = health.m_CurrentHealth - active.m_CurrentHealth >= lead * health.m_CurrentHealth;
        if (isFarAhead && (ahead < 0 || health.m_CurrentHealth > HealthOf(*this, ahead).m_CurrentHealth)) ahead = i;
    }
    const int partner = isInDanger && healthiest >= 0 ? healthiest : ahead;
    return partner == m_currentPlayerIndex ? -1 : partner;
}

int TagTeam::FindPartner(int tagCount) const
{
    const int better = FindBetterPartner(tagCount);
    return better < 0 ? GetAnotherAlivePlayerIndex() : better;
}

int TagTeam::GetTagTandemMateIndexForGenericTandem() const
{
    if (GetSize() < 2) return -1;
    const int place = Det::Rng().Range(0, GetSize() - 1);
    return place < m_currentPlayerIndex ? place : place + 1;
}

int TagTeam::GetTagTandemMateIndexForCharSpecific(const std::vector<eCharacterNames>& names) const
{
    std::vector<int> mates;
    for (int i = 0; i < GetSize(); ++i)
        if (i != m_currentPlayerIndex && Contains(names, GetPlayerDetails(i)->m_eNames)) mates.push_back(i);
    return mates.empty() ? -1 : mates[static_cast<size_t>(Det::Rng().Range(0, static_cast<int>(mates.size())))];
}

void TagTeam::SetAbilityForStolenMove(const TagTeam& others) const
{
    for (const Ptr<TagPlayer>& member : m_playerList) {
        const Ptr<Card> stolen = member->m_currentDeck->GetStolenSignature();
        const Ptr<CharacterDetails> owner = others.GetPlayerDetailsByGender(member->m_charDetail->m_IsMale);
        if (stolen && owner)
            CharacterAbilities::SetStealSignatureAbility(
                *member->m_charDetail, CharacterAbilities::GetSignatureAbilityByButton(*owner, stolen->m_myButton));
    }
}
