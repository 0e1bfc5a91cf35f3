// When the computer opponent tags a partner: the longer its fighter has fought and the less health is left, the sooner.
#include "core/balancing/GameVariables.h"
#include "fight/ai/TindraRandomAI.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/Decisions.h"
#include "fight/kinds/eButton.h"
#include "fight/teams/TagManager.h"
#include "game/GameManager.h"

#include <algorithm>
#include <cmath>

namespace {

// seconds until the computer presses the button for a tag again, if the fighter hasn't left the ring
constexpr float untilPressedAgain = 0.1f;

const GAMEPLAY_VARIABLES& Variables() { return GameVariables::Instance().GameplayVariables; }

TagTeam& TeamOf(int player) { return *TagManager::Current().TeamOf(player); }

}

void TindraRandomAI::ValidateTagPossibility()
{
    if (IsAwake() && OwnHands().m_tagStage != Hands::TagStage::Init1) m_shouldTag = ShouldTag();
}

bool TindraRandomAI::ShouldTag()
{
    const FightBase* fight = GameManager::CurrentFight();
    if (!fight || !FightBase::GetFightTagAny(fight->m_fightType) || TeamOf(GetPlayer()).GetSize() < 2) return false;
    m_TagInIndex = TeamOf(GetPlayer()).FindBetterPartner(OwnHands().m_TagCount);
    return m_TagInIndex >= 0;
}

bool TindraRandomAI::CanTagNow() const
{
    return IsFree() && !KRN::IsInSpecial() && Self().IsTagAllowed() && Opponent().IsTagAllowed() &&
           !Self().isBlocking && !m_isInBlock && OwnHands().m_tagStage != Hands::TagStage::FlowSuccess &&
           !OwnHands().HasJustTagged() && !Hands::OfOther(GetPlayer()).IsChangingPlaces();
}

/// Decides whether the fighter tags a partner now. Called whenever the fighter becomes idle.
void TindraRandomAI::ConsiderTag()
{
    // if no tag is possible now, m_shouldTag stays set, so that the computer tries again later
    if (!m_shouldTag || !CanTagNow()) return;
    m_shouldTag = false;
    const GAMEPLAY_VARIABLES& v = Variables();
    const float health = std::clamp(Self().m_healthManager->FactorHealth(), 0.0f, 1.0f);
    if (Chance() > currTagProb && health > v.PIN_HEALTH_QTE * v.m_TagPINFactor) {
        currTagProb += std::lerp(v.tagProbIncrMax, v.tagProbIncrMin, health);
        return;
    }
    startTagProb += v.startTagProbIncr;
    currTagProb = startTagProb;
    TagOut();
}

void TindraRandomAI::ForceAITagOut()
{
    m_TagInIndex = TeamOf(GetPlayer()).FindPartner(OwnHands().m_TagCount);
    if (m_TagInIndex >= 0) TagOut();
}

void TindraRandomAI::TagOut()
{
    const int partner = std::exchange(m_TagInIndex, -1);
    ForgetDecisions();
    DecideTo(Hands::Act::TagOut, partner);
    PressTag();
}

/// Plays by the settings of the partner who has come into the ring. Partners also come in without a decision of the
/// computer.
void TindraRandomAI::AdaptToTaggedMember()
{
    if (m_partners.size() < 2) return;
    const int inRing = TeamOf(GetPlayer()).m_currentPlayerIndex;
    if (inRing != TagOppNum) UpdateAI(inRing);
}

void TindraRandomAI::PressTag(int)
{
    Decisions::AddPress(GetPlayer(), eButton::TAG);
    PlanLater(untilPressedAgain, &TindraRandomAI::PressTagAgain);
}

void TindraRandomAI::PressTagAgain(int)
{
    if (OwnHands().m_tagStage == Hands::TagStage::InputGiven) PressTag();
}
