#include "online/IngameAccess.h"

#include "backend/QV_Player.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/clans/ClanLockKey.h"
#include "backend/clans/HeldClanLock.h"
#include "backend/clans/QV_ClanLocks.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "game/GameManager.h"
#include "services/analytics/Reports.h"
#include "services/remotedata/PluginsManager.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "ui/framework/PanelConnecting.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"

#include <cstdlib>

using Backend = QV_AsyncMultiplayer;

static auto& held = *new HeldClanLock;

/// Returns the key of the preference that says until when this device has the lock for the account's fights. It is
/// saved, so that it is still known if the game ends during a fight.
static std::string KeyOfLockEnd() { return ClanLockKey::ownFights + Backend::userName; }

static bool IsEnabled()
{
    const std::string isOn = PluginsManager::GetVariableValue("INGAME_ACCESS_CHECK");
    return (isOn.empty() || isOn == "1") && Backend::PlayersClan();
}

static int64_t LockSeconds()
{
    constexpr int usual = 10, minute = 60;
    const int minutes = Text::ToInt(PluginsManager::GetVariableValue("INGAME_ACCESS_LOCK_MIN")).value_or(usual);
    return int64_t{minutes < 1 ? usual : minutes} * minute;
}

/// Whether an existing lock was taken by this device before the game ended.
static bool IsOfThisDevice(const QV_ClanLock& lock)
{
    // seconds by which the lock's end, as the servers tell it, may differ from the one that this device has noted
    constexpr int64_t apart = 10;
    const int64_t own = Text::ToInt64(PlayerPrefsManager::GetString(KeyOfLockEnd())).value_or(0);
    const bool hasTimes = lock.duration > 0 && lock.expiryTimeStamp > 0 && lock.startTimeStamp > 0;
    return !Backend::HasMultipleDevices() || !hasTimes || std::abs(own - lock.expiryTimeStamp) < apart;
}

static bool MayFight(const HeldClanLock::Answer& answer)
{
    using enum HeldClanLock::Result;
    switch (answer.result) {
    case Held:
        return !answer.lock || answer.lock->IsNew || IsOfThisDevice(*answer.lock);
    case Failed:
        return true; // lets the player fight: a failure of the servers isn't the player's fault
    default:
        return false;
    }
}

static void TellWhy()
{
    Popups::Open<PanelPopupOk>(Texts::Get("k_POP_OTHER_DEVICE_TITLE"), Texts::Get("k_POP_OTHER_DEVICE_DESC"), false);
}

void IngameAccess::GetAccess(std::function<void(bool mayFight)> callback)
{
    if (!IsEnabled()) return callback(true);
    if (held.IsAsked()) return; // ignores further requests until the first one is answered
    constexpr double longestWait = 10.0;
    const auto decide = [callback = std::move(callback)](const HeldClanLock::Answer& answer) {
        const bool mayFight = MayFight(answer);
        if (!mayFight)
            Reports::Record("AccessFailureQVA",
                            {{"lock", answer.lock}, {"code", answer.code}, {"error", answer.message}});
        if (mayFight && answer.lock) {
            PlayerPrefsManager::SetString(KeyOfLockEnd(), std::to_string(answer.lock->expiryTimeStamp));
            PlayerPrefsManager::Save();
        }
        if (!mayFight) held.Forget(); // forgets the lock without releasing it, since it belongs to the other device
        if (!mayFight && GameManager::IsNetworkConnected()) TellWhy();
        callback(mayFight);
    };
    held = HeldClanLock(KeyOfLockEnd(), LockSeconds(), longestWait, PanelConnecting::WithOverlay(decide));
}

/// Releases the lock at the servers. Until they have confirmed that, the device still remembers the lock as its own.
void IngameAccess::ReleaseAccess()
{
    if (held.IsAsked()) held.Release(); // gives up the request, since the player has left before the lock was granted
    const std::string key = KeyOfLockEnd(), until = PlayerPrefsManager::GetString(key);
    if (until.empty() || !Backend::IsInitialized()) return;
    held.Forget();
    const auto forget = [key, until](const auto&...) {
        if (PlayerPrefsManager::GetString(key) == until) PlayerPrefsManager::DeleteKey(key);
    };
    if (Text::ToInt64(until).value_or(0) < GameManager::TimeInSeconds()) return forget();
    Backend::Instance()->clanData.ReleaseLock(
        key, true,
        ReplyTag(key)
            .When(Backend::OnReleaseClanLockSuccessEvent, forget)
            // a refusal also ends the lock, since it means that the lock has expired
            .When(Backend::OnReleaseClanLockFailureEvent, forget));
}
