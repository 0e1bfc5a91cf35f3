// When the computer opponent changes places with a partner.
#include "fight/ai/TindraRandomAI.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/flow/Decisions.h"
#include "fight/teams/TagManager.h"
#include "fight/teams/TagPlayer.h"

#include <algorithm>

namespace {

constexpr float tired = 0.45f;  // of his health
constexpr float worthIt = 0.2f; // that a partner has more

}

// At rest: chances that grow with time, and abilities that count.
void TindraRandomAI::ValidateTagPossibility()
{
    const TagManager& teams = TagManager::Current();
    const Ptr<TagTeam>& team = GetPlayer() == 1 ? teams.m_playerTagTeam : teams.m_opponentTagTeam;
    m_shouldTag = false;
    if (!team || team->GetSize() < 2 || !team->GetActiveTagPlayer()) return;
    const float own = team->GetActiveTagPlayer()->HealthMgr()->FactorHealth();
    m_shouldTag =
        own < tired && std::ranges::any_of(
                           team->m_playerList,
                           [&](const Ptr<TagPlayer>& member) {
                               return !member->IsDefeated && member->HealthMgr()->FactorHealth() > own + worthIt;
                           });
}

void TindraRandomAI::ConsiderTag()
{
    ValidateTagPossibility();
    if (m_shouldTag && IsFree()) Decisions::Press(GetPlayer(), eButton::TAG);
}

void TindraRandomAI::ForceAITagOut()
{
    if (!IsTagging()) Decisions::Press(GetPlayer(), eButton::TAG);
}
