/*
 * Runs an action on the alliance's members only while this player holds a lock shared through the
 * servers. AcquireActionLock runs the action at once or asks for the lock and decides when the
 * answer comes. The caller releases the lock afterwards, and Update does so if that takes too
 * long.
 */
#include "social/alliance/ClanActionLock.h"

#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/ClanLockKey.h"
#include "backend/clans/QV_ClanLocks.h"
#include "engine/base/Bind.h"
#include "engine/data/Texts.h"
#include "ui/framework/PanelConnecting.h"
#include "ui/framework/popups/PanelPopupOk.h"

static void ShowReason(const char* title, const char* text)
{
    PanelPopupOk::OpenOverOthers(Texts::Get(title), Texts::Get(text));
}

void ClanActionLock::AcquireActionLock(RestrictedClanAction action, std::function<void()> act,
                                       std::function<void()> refuse)
{
    if (!IsRCAEnabled || IsActionLockAcquired()) return act();
    if (m_lock.IsAsked()) return;
    constexpr int64_t seconds = 120;
    m_action = action;
    const auto end = [this, act = std::move(act), refuse = std::move(refuse)](const HeldClanLock::Answer& answer) {
        // Set before `act` runs, so that Update measures from the grant and not from an earlier
        // lock.
        m_heldSince = QV_AsyncMultiplayer::TimeInSeconds();
        if (answer.result == HeldClanLock::Result::Held) return act();
        // Also resets `m_action`, which was set before the answer came.
        ReleaseActionLock();
        if (answer.result == HeldClanLock::Result::Refused) PerformErrorPopUp();
        if (answer.result == HeldClanLock::Result::Failed)
            ShowReason("k_NAV_ALLIANCE",
                       answer.message == "NO_ANSWER" ? "k_NOT_AT_SERVERS" : "k_ALLIANCE_SERVER_ERROR");
        refuse();
    };
    m_lock = HeldClanLock(ClanLockKey::membership, seconds, PanelConnecting::WithOverlay(Bind(this, end)));
}

void ClanActionLock::ReleaseActionLock()
{
    m_action = RestrictedClanAction::None;
    m_lock.Release();
}

void ClanActionLock::Update()
{
    // Half of the 120 seconds requested above, so this game lets go well before that time is over.
    constexpr int64_t longest = 60;
    // a lock that was requested, but not granted yet, stays: the servers will soon grant or refuse it
    const bool isUsed = m_lock.Lock() && !m_lock.IsAsked();
    if (isUsed && QV_AsyncMultiplayer::TimeInSeconds() - m_heldSince > longest) ReleaseActionLock();
}

void ClanActionLock::PerformErrorPopUp() { ShowReason("k_POP_RCA_TITLE", "k_POP_RCA_DESC"); }
