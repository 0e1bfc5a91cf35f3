// The events that moves call on their frames, except for those of specials and pins.
#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/cards/Card.h"
#include "fight/combat/GameplayQVA.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/events/ArenaEvents.h"
#include "fight/events/NoticeEvents.h"
#include "fight/hands/IComputerOpponent.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/presentation/QuickCharacterController.h"
#include "fight/presentation/TagAnimController.h"
#include "fight/teams/TagManager.h"
#include "fight/teams/TagPlayer.h"
#include "fight/teams/TagTeam.h"
#include "roster/CharacterDetails.h"
#include "roster/kinds/eAbilityTriggerType.h"

#include <cmath>

namespace {

// Turns the events on a move's frames into effects on the fighter that performs the move. Each
// handler runs on that fighter's own MoveSetScript, reaches the fighter through controlsScript
// and, where needed, the other one through opControlsScript, then hands the work to the abilities,
// notices, looks, tag, arena or audio code. Values set on the frame arrive in a CustomEventParam.
// DescribeEvents lists the handlers as members, along with those for reversals, holds and pins.
constexpr float tauntNoticeSeconds = 1.5f;

// Maps a card's tier to the trigger for abilities that wait for just that tier. NONE means that
// the tier has no such trigger, and OnTriggerAbility then skips the call.
eAbilityTriggerType StartTriggerOf(eCardTier tier)
{
    switch (tier) {
    case eCardTier::SP_CHARGE:
        return eAbilityTriggerType::INIT_CHARGE;
    case eCardTier::SP_SHARED:
        return eAbilityTriggerType::INIT_SHARED_SP;
    case eCardTier::SP_SIGNATURE:
        return eAbilityTriggerType::INIT_SIGNATURE;
    case eCardTier::SP_SUPER:
        return eAbilityTriggerType::INIT_SUPER;
    default:
        return eAbilityTriggerType::NONE;
    }
}

/// The time that the move still lasts, in whole seconds.
float SecondsLeft(const MoveInfo& move) { return std::floor(KRN::SecondsOf(move.totalFrames - move.currentFrame)); }

}

/// Starts the abilities of both fighters that begin with a special. They last until the special's current move ends.
void MoveSetScript::OnTriggerAbility()
{
    const ControlsScript& fighter = *controlsScript;
    const Ptr<Card> card = fighter.GetCurrentCard();
    // The move is needed for the remaining time and the card for the choice of triggers, so
    // without either nothing starts. Cards that aren't specials start nothing here.
    if (!fighter.currentMove || !card || !card->isSpecial()) return;
    // Rounded down once and shared by all the triggers below: with 2.9 seconds left the abilities
    // get 2, and with less than one second left they get 0.
    const float seconds = SecondsLeft(*fighter.currentMove);
    const auto begin = [&](eAbilityTriggerType trigger) {
        // Each trigger goes to the fighter first and then to the opponent. The details and player
        // number are those of the one being checked, while isOpponent says that the special
        // belongs to the other.
        for (const bool isOpponent : {false, true}) {
            const ControlsScript& each = isOpponent ? *fighter.opControlsScript : fighter;
            CharacterAbilities::CheckForAbilityTriggers(*each.m_CharacterDetailsRef, each.playerNum, trigger,
                                                        isOpponent, seconds);
        }
    };
    // Triggers run from general to specific. A signature card that is also a submission causes
    // INIT_ALL, INIT_SUBMISSION and INIT_SIGNATURE, each for both fighters, so six checks in all.
    begin(eAbilityTriggerType::INIT_ALL);
    if (card->m_isSubmission) begin(eAbilityTriggerType::INIT_SUBMISSION);
    if (const eAbilityTriggerType own = StartTriggerOf(card->m_specialTier); own != eAbilityTriggerType::NONE)
        begin(own);
    // The last check goes by the card's button and is made for signatures and supers alone. Unlike
    // the triggers above, it concerns only the fighter who performs the special.
    if (card->m_specialTier != eCardTier::SP_SIGNATURE && card->m_specialTier != eCardTier::SP_SUPER) return;
    constexpr bool isAtStart = true, isAtReversalWindow = false;
    CharacterAbilities::CheckSignatureMoveAbilityTrigger(*fighter.m_CharacterDetailsRef, fighter.playerNum,
                                                         card->m_myButton, isAtStart, isAtReversalWindow, seconds);
}

void MoveSetScript::OnTauntStart()
{
    NoticeEvents::Show(controlsScript->playerNum, "k_GAMEPLAY_NOTIFICATION_TAUNT_START", tauntNoticeSeconds);
}

void MoveSetScript::OnTauntEnd()
{
    const ControlsScript& opponent = *controlsScript->opControlsScript;
    // An opponent with this ability running takes the energy of the taunt in place of the fighter
    // who taunted. Only the energy moves over: the success trigger, the modifier count and the
    // taunt count below stay with the taunter.
    const bool isOpponents = CharacterAbilities::HasRunningAbility(*opponent.m_CharacterDetailsRef,
                                                                   eAbilityCategoryType::ENERGY_GAIN_OPPTAUNT);
    const ControlsScript& gains = isOpponents ? opponent : *controlsScript;
    CharacterAbilities::TriggerTauntEnergyGainAbility(*gains.m_CharacterDetailsRef, gains.playerNum);
    controlsScript->TriggerAbilities(eAbilityTriggerType::TAUNT_SUCCESS);
    CharacterAbilities::updateActiveModifierMoveCount(eMoveType::TAUNT, controlsScript->playerNum);
    ++controlsScript->m_GameplayQVA->tauntCount;
    // The taunt may already have left no current move, hence the check.
    if (controlsScript->currentMove) controlsScript->currentMove->isForced = false;
    // Only a taunt by player 1 lets the computer respond, and the computer is looked up as player
    // 2. If none controls that player, nothing happens.
    if (controlsScript->playerNum != 1) return;
    if (IComputerOpponent* ai = IComputerOpponent::Of(2)) ai->TakeDecisionForOpponentTauntAbility();
}

void MoveSetScript::SetRendererVisibility(Ptr<CustomEventParam> param)
{
    controlsScript->SetSkinnedMeshRenderer(param->m_EnableAllRenderers);
}

void MoveSetScript::ApplyCustomStun(Ptr<CustomEventParam> param) { controlsScript->ApplyComboEndStun(param); }

// --- The fighter's looks and weapons

static QuickCharacterController& LooksOf(const MoveSetScript& moves)
{
    // Dereferences both pointers unchecked, so the fighter's info and its character controller
    // must exist before an event of this group fires.
    return *moves.controlsScript->myInfo->m_charController;
}

void MoveSetScript::OnWeaponON(Ptr<CustomEventParam> param) { LooksOf(*this).EnableWeapon(*controlsScript, *param); }
void MoveSetScript::OnWeaponOFF(Ptr<CustomEventParam> param) { LooksOf(*this).DisableWeapon(param->m_strValue); }
void MoveSetScript::OnWeaponOFF_ALL() { LooksOf(*this).DisableAllWeapons(); }
void MoveSetScript::OnMenuOutfitOn() { LooksOf(*this).ManageAccessoriesMenu(); }
void MoveSetScript::OnMenuOutfitOff() { LooksOf(*this).ManageAccessories(); }
void MoveSetScript::OnCharacterFadeIn(Ptr<CustomEventParam> param)
{
    LooksOf(*this).CharacterFadeIn(param->m_floatValue);
}
void MoveSetScript::OnCharacterFadeOut(Ptr<CustomEventParam> param)
{
    LooksOf(*this).CharacterFadeOut(param->m_floatValue);
}
void MoveSetScript::OnCharacterFlatten() { LooksOf(*this).CharacterFlatten(); }
void MoveSetScript::OnCharacterUnflatten() { LooksOf(*this).CharacterUnflatten(); }
// The three scale events differ only in the fixed second argument; the scale itself comes from the
// frame's parameter.
void MoveSetScript::OnCharacterScale1(Ptr<CustomEventParam> param)
{
    LooksOf(*this).CharacterScale(param->m_floatValue, 0.2333f);
}
void MoveSetScript::OnCharacterScale2(Ptr<CustomEventParam> param)
{
    LooksOf(*this).CharacterScale(param->m_floatValue, 0.6666f);
}
void MoveSetScript::OnCharacterScale3(Ptr<CustomEventParam> param)
{
    LooksOf(*this).CharacterScale(param->m_floatValue, 2.1666f);
}

/// Lowers the floor for a fighter outside the ring, since it is a metre below the mat.
void MoveSetScript::OnCharacterOutsideRing() { LooksOf(*this).SetFloorHeight(-1.0f); }
// The height is absolute, not an offset: 0 brings the floor back up to the mat after
// OnCharacterOutsideRing has set it to -1.
void MoveSetScript::OnCharacterInsideRing() { LooksOf(*this).SetFloorHeight(0.0f); }

// --- Partners who join a move

void MoveSetScript::OnForceTagTandem(Ptr<CustomEventParam> param)
{
    // The tag fight is tested first because the tag player and team are read only in such a fight.
    // A team of one has no partner to call in.
    if (TagManager::IsTagFight() && controlsScript->m_myTagPlayer->m_myTeam->GetSize() > 1)
        TagAnimController::StartTandemAction(param->m_strValue, *controlsScript);
}

void MoveSetScript::OnTagJumbotron()
{
    using Screen = ArenaEvents::BigScreenState;
    const Screen first = controlsScript->playerNum == 1 ? Screen::PLAYER1_0 : Screen::PLAYER2_0;
    // A negative index counts as 0, so the screen falls back to the player's first state.
    const int mate = std::max(TagAnimController::TandemMateIndex(*controlsScript), 0);
    // Adding the index relies on each player's states being consecutive in the enum. For player 2,
    // index 1 gives the state right after PLAYER2_0, and -1 gives PLAYER2_0 itself.
    ArenaEvents::OnSetBigScreenEvent(static_cast<Screen>(static_cast<int>(first) + mate), false);
}

void MoveSetScript::OnBigScreenShatter() { ArenaEvents::OnBigScreenShatterEvent(); }

// --- Sounds

void MoveSetScript::PlayCrowdSound() { AudioManager::Instance().PlayAudio(eAudioSource::AMBIENT, "Crowd", true); }
void MoveSetScript::OnSlowMotionStart() { AudioManager::Instance().SlowMotionAudio(true); }
void MoveSetScript::OnSlowMotionEnd() { AudioManager::Instance().SlowMotionAudio(false); }

void MoveSetScript::DescribeEvents(Fields& f)
{
    // The handlers are listed by member pointer, so renaming or removing one means changing this
    // list as well.
    MEMBERS(f, &MoveSetScript::ReversalResponseWindow_Start, &MoveSetScript::ReversalWindow_Reverse_Start,
            &MoveSetScript::OnReverseEnd, &MoveSetScript::OnPossibleLoopBypass, &MoveSetScript::OnForceConnectSP,
            &MoveSetScript::OnChargeLoop, &MoveSetScript::OnPinCheck, &MoveSetScript::PinDownQTE_Start,
            &MoveSetScript::CheckGameEnd, &MoveSetScript::OnForceGameEnd, &MoveSetScript::OnTriggerAbility,
            &MoveSetScript::OnTauntStart, &MoveSetScript::OnTauntEnd, &MoveSetScript::SetRendererVisibility,
            &MoveSetScript::ApplyCustomStun, &MoveSetScript::OnWeaponON, &MoveSetScript::OnWeaponOFF,
            &MoveSetScript::OnWeaponOFF_ALL, &MoveSetScript::OnMenuOutfitOn, &MoveSetScript::OnMenuOutfitOff,
            &MoveSetScript::OnCharacterFadeIn, &MoveSetScript::OnCharacterFadeOut, &MoveSetScript::OnCharacterFlatten,
            &MoveSetScript::OnCharacterUnflatten);
    MEMBERS(f, &MoveSetScript::OnCharacterScale1, &MoveSetScript::OnCharacterScale2, &MoveSetScript::OnCharacterScale3,
            &MoveSetScript::OnCharacterOutsideRing, &MoveSetScript::OnCharacterInsideRing,
            &MoveSetScript::PlayCrowdSound, &MoveSetScript::OnForceTagTandem, &MoveSetScript::OnTagJumbotron,
            &MoveSetScript::OnBigScreenShatter, &MoveSetScript::OnSlowMotionStart, &MoveSetScript::OnSlowMotionEnd);
}
