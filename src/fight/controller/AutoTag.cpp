// How a partner comes in without a call, for a fighter whose health is gone.
#include "determinism/services/Det.h"
#include "engine/base/Fields.h"
#include "engine/scene/StepRoutine.h"
#include "fight/abilities/RunningAbilities.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/hands/Presses.h"
#include "fight/teams/TagPlayer.h"
#include "fight/teams/TagTeam.h"

namespace {

constexpr const char* tagKey = "AutoTag";

void EndMoveAndCard(ControlsScript& fighter)
{
    fighter.KillCurrentMove(false);
    fighter.KillCurrentCard();
    fighter.isCinematic = fighter.special.isInSpecialMoveFlow = false;
}

void FlashAutoTag(const CharacterDetails& character)
{
    ForEachRunning(character, eAbilityCategoryType::AUTO_TAG, [](AbilityBase& ability) {
        if (ability.isPassive) ability.FlashFor(1.0f);
    });
}

/// Sends the fighter to the corner, as if the player had called for the partner.
void TagPartnerIn(ControlsScript& fighter)
{
    TagTeam& team = *fighter.m_myTagPlayer->m_myTeam;
    const int partner = team.FindPartner(1);
    EndMoveAndCard(*fighter.opControlsScript);
    EndMoveAndCard(fighter);
    ControlsScript::ForgetInputs();
    if (partner < 0) return;
    team.m_playerToBeTaggedIn = partner;
    Presses::Play(fighter.playerNum, eButton::TAG);
    FlashAutoTag(*fighter.m_CharacterDetailsRef);
}

/// Brings in the partner once both fighters stand.
struct AutoTagRoutine : StepRoutine
{
    Ref<ControlsScript> fighter;

    Wait Step() override
    {
        ROUTINE_BEGIN;
        ROUTINE_WAIT_UNTIL(fighter->currentState == PossibleStates::Stand);
        ROUTINE_WAIT_UNTIL(fighter->opControlsScript->currentState == PossibleStates::Stand);
        TagPartnerIn(*fighter);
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
