/*
 * Packs the present state of both fighters into one numbered snapshot and hands it to the session.
 * Each fighter is read afresh from the live fight objects: place, health, energy, flags, clip and
 * abilities. Only the abilities need a memory between snapshots: a listener notes when each one
 * fired, so that one which is already over can still be reported for a short time.
 */
#include "localmp/presenter/LocalMpSnapshotSender.h"

#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "fight/abilities/AbilityBase.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/events/NoticeEvents.h"
#include "fight/hands/Presses.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "localmp/session/LocalMpSessionService.h"
#include "roster/CharacterDetails.h"

#include <cmath>

namespace {

/// The angle of a turn, which must be about the vertical axis, as fighters' turns are.
float DegreesOf(const Quat& turn) { return glm::degrees(2.0f * std::atan2(turn.y, turn.w)); }

// True once a single state of one prop of the current move has been cast. The applier shows the
// move's props only while this flag is set.
bool CastsProps(const ControlsScript& fighter)
{
    if (!fighter.currentMove) return false;
    return std::ranges::any_of(fighter.currentMove->modifiers, [](const ModifierObject& prop) {
        return std::ranges::any_of(prop.m_state, &ModifierState::m_isCasted);
    });
}

uint16_t FlagsOf(const ControlsScript& fighter)
{
    using namespace LocalMpFighterFlags;
    unsigned flags = 0;
    const auto set = [&](bool isSet, unsigned flag) { flags |= isSet ? flag : 0u; };
    set(fighter.isBlocking, Blocking);
    set(fighter.stun.blockStunned, BlockStunned);
    set(fighter.isInSpecialMode(), SpecialMode);
    set(fighter.m_ChargeStarted, ChargeStarted);
    set(fighter.m_mirror > 0, MirrorPositive);
    set(fighter.m_healthManager->m_isCriticalDmg, LastHitCritical);
    set(CastsProps(fighter), PropsCast);
    set(Presses::ForbiddenBy(fighter, eButton::MOVE_1), DisableSuper);
    set(Presses::ForbiddenBy(fighter, eButton::MOVE_2), DisableSignature);
    set(Presses::ForbiddenBy(fighter, eButton::MOVE_3), DisableSpecial);
    // Only the lower 16 bits are sent, so each flag set above must lie within them.
    return static_cast<uint16_t>(flags);
}

}

LocalMpSnapshotSender::LocalMpSnapshotSender()
    : m_hears(NoticeEvents::OnUpdateAbilityEvent.Connect([this](int, eCharacterNames, Ptr<AbilityBase> ability, float) {
          if (ability) m_firedAt[ability.Get()] = Time::RealSinceStart();
      }))
{}

// An ability can begin and end between two snapshots and would then never be seen active. Several
// snapshots in a row may report the same firing; the applier starts it once, until a snapshot no
// longer names it.
bool LocalMpSnapshotSender::HasJustFired(const AbilityBase& ability) const
{
    const auto fired = m_firedAt.find(&ability);
    return fired != m_firedAt.end() && Time::RealSinceStart() - fired->second <= RecentFireSeconds;
}

LocalMpFighterState LocalMpSnapshotSender::ReadFighter(const ControlsScript& fighter) const
{
    const Vec3 place = fighter.Object().Position();
    const EnergySystem* energy = fighter.MyEnergySystem();
    // The combo count has one byte, so it is capped before the cast: 300 is sent as 255.
    LocalMpFighterState state{.PosX = place.x,
                              .PosY = place.y,
                              .PosZ = place.z,
                              .RotationY = DegreesOf(fighter.character->LocalRotation()),
                              .HpFraction = fighter.m_healthManager->FactorHealth(),
                              .EnergyFraction = energy ? energy->m_energy / energy->m_maxEnergy : 0.0f,
                              .ChargeLevel = fighter.m_ChargeStarted,
                              .Flags = FlagsOf(fighter),
                              .MaxHealth = static_cast<uint32_t>(fighter.m_healthManager->m_FullHealth),
                              .ComboCount = static_cast<uint8_t>(std::min(fighter.streak.comboCount, 255.0f))};
    if (const AnimatorControl* animator = fighter.myMoveSetScript->animatorControl.Get()) {
        state.AnimHash = LocalMpSnapshotCodec::HashClipName(animator->GetCurrentClipName());
        // A part of the clip's length, not seconds: at 0.5, the applier shows frame 20 of a move
        // with 40 frames.
        state.NormalizedTime = animator->GetCurrentClipPosition();
    }
    // Slots are filled from the front. Once they are full, further abilities are left out.
    size_t slot = 0;
    for (const Ptr<AbilityBase>& ability : CharacterAbilities::GetAllAbilities(*fighter.m_CharacterDetailsRef))
        if ((ability->IsActive() || HasJustFired(*ability)) && slot < state.Abilities.size())
            state.Abilities[slot++] = static_cast<uint8_t>(ability->m_eAbility);
    return state;
}

void LocalMpSnapshotSender::Send(LocalMpSessionService& session)
{
    // During a pause nothing is sent and the sequence number stands still. The joiner shows the
    // snapshots still waiting, then the picture stops.
    if (!KRN::p1ControlsScript || !KRN::p2ControlsScript || KRN::isPaused()) return;
    session.SendSnapshot({m_sequence++, static_cast<uint32_t>(session.LastReceivedInputSeq()),
                          ReadFighter(*KRN::p1ControlsScript), ReadFighter(*KRN::p2ControlsScript)});
}
