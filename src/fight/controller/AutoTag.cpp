// A partner who comes in by himself, for a fighter whose health is gone.
#include "determinism/services/Det.h"
#include "engine/base/Fields.h"
#include "engine/scene/StepRoutine.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/input/PanelGameInput.h"
#include "fight/teams/TagManager.h"
#include "fight/teams/TagPlayer.h"

namespace {

constexpr const char* tagKey = "AutoTag";

/// The next one in the team's order who can still fight; -1: nobody.
int NextPartner(const TagTeam& team)
{
    const int size = static_cast<int>(team.m_playerList.size());
    for (int i = 1; i < size; ++i) {
        const int index = (team.m_currentPlayerIndex + i) % size;
        if (!team.m_playerList[static_cast<size_t>(index)]->IsDefeated) return index;
    }
    return -1;
}

void Calm(ControlsScript& fighter)
{
    fighter.KillCurrentMove(false);
    fighter.KillCurrentCard();
    fighter.isCinematic = fighter.isInSpecialMoveFlow = false;
}

// At rest: the way out of the ring and into it.
void HandOver(ControlsScript& fighter)
{
    TagManager& teams = TagManager::Current();
    const bool isFirst = fighter.playerNum == 1;
    const Ptr<TagTeam>& team = isFirst ? teams.m_playerTagTeam : teams.m_opponentTagTeam;
    const int partner = NextPartner(*team);
    Calm(*fighter.opControlsScript);
    Calm(fighter);
    ControlsScript::ForgetInputs();
    if (partner < 0) return;
    team->m_playerToBeTaggedIn = partner;
    if (isFirst) PanelGameInput::OnNewTagOutTransitionEvent();
    teams.OnTag(isFirst);
}

/// Once both stand.
struct AutoTagRoutine : StepRoutine
{
    Ref<ControlsScript> fighter;

    Wait Step() override
    {
        ROUTINE_BEGIN;
        ROUTINE_WAIT_UNTIL(fighter->currentState == PossibleStates::Stand);
        ROUTINE_WAIT_UNTIL(fighter->opControlsScript->currentState == PossibleStates::Stand);
        HandOver(*fighter);
        ROUTINE_END;
    }
    void Describe(Fields& f) override
    {
        StepRoutine::Describe(f);
        MEMBERS(f, fighter);
    }
};

}

void ControlsScript::AutoTag()
{
    const Ptr<AutoTagRoutine> routine = KRN::Objects().Make<AutoTagRoutine>();
    routine->fighter = this;
    Det::StartCoroutine(this, routine, tagKey);
}
