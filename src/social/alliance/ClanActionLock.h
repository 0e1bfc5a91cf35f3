// Two leaders of an alliance might change the same member at the same time. Therefore a player who accepts, promotes,
// demotes or expels a member, leaves, or hands over the leadership takes this lock first, and keeps it until the
// servers have done it:
//
//     m_actionLock.AcquireActionLock(RestrictedClanAction::Promote, [=, this] { Ask(...); }, TellThatItFailed);
#pragma once

#include "backend/clans/HeldClanLock.h"
#include "backend/client/PastMoment.h"
#include "engine/base/NamedEnum.h"
#include "engine/base/Ref.h"

#include <functional>

NAMED_ENUM(RestrictedClanAction, None, AcceptJoinRequest, Promote, Demote, Kick, Leave, TransferOwnership, Max)

class ClanActionLock : public Tracked
{
public:
    bool IsRCAEnabled = true; // a remote variable can turn the lock off; all actions then run at once

    /// Calls `act` as soon as the player holds the lock, which is at once if they hold it already or the lock is off.
    /// Otherwise tells the player and calls `refuse`. While one action waits for the lock, others are ignored.
    void AcquireActionLock(RestrictedClanAction action, std::function<void()> act, std::function<void()> refuse);
    /// Whether the player holds the lock and the servers have confirmed it.
    bool IsActionLockAcquired() const
    {
        return CurrentAction() != RestrictedClanAction::None && !m_lock.IsAsked() && m_lock.IsHeld();
    }
    RestrictedClanAction CurrentAction() const { return m_action; }
    /// Releases the lock. Call this when the action has succeeded or failed.
    void ReleaseActionLock();

    /// To be called regularly: releases the lock once the player has held it for a minute.
    void Update();

private:
    static void PerformErrorPopUp();

    RestrictedClanAction m_action = RestrictedClanAction::None;
    PastMoment m_heldSince;
    HeldClanLock m_lock;
};
