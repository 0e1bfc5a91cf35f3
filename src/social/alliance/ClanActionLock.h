// Two leaders of an alliance may want to change the same member at the same moment. So whoever lets somebody in,
// promotes, demotes, expels, leaves or hands over takes a lock first, and keeps it until the servers have done it:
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
    bool IsRCAEnabled = true; // a remote variable turns it off: everybody then acts at once

    /// Calls the first as soon as he may act: at once where he holds it already or nobody needs it. The second where he
    /// may not, which he is told. While he waits for one action, all others are left out.
    void AcquireActionLock(RestrictedClanAction action, std::function<void()> act, std::function<void()> refuse);
    /// He has it, and knows it.
    bool IsActionLockAcquired() const
    {
        return CurrentAction() != RestrictedClanAction::None && !m_lock.IsAsked() && m_lock.IsHeld();
    }
    RestrictedClanAction CurrentAction() const { return m_action; }
    /// The action is done, or it has failed.
    void ReleaseActionLock();

    /// Nobody keeps it for longer than a minute.
    void Update();

private:
    static void PerformErrorPopUp();

    RestrictedClanAction m_action = RestrictedClanAction::None;
    PastMoment m_heldSince;
    HeldClanLock m_lock;
};
