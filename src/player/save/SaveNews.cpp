#include "player/save/SaveNews.h"

#include "engine/input/Input.h"
#include "player/save/SyncInfo.h"
#include "services/utilities/PlayerPrefsManager.h"

#include <algorithm>

static constexpr const char* AT_SERVER = "SaveAtServer";    // whose, and how far, is what the servers are known to have
static constexpr const char* GAINED = "SaveGainedWithTime"; // since it was sent there
static constexpr double LEAST = 0.00001; // finer than any prize, and coarser than what the record's text leaves out

/// What he has begun may take a moment to be answered. A program without devices is played by other means.
bool SaveNews::IsInHands() const
{
    constexpr double moment = 60.0;
    const InputDevice* device = Input::Current<InputDevice>();
    return !device || device->LastUsedSeconds() > std::max(m_begunAt, Time::UnscaledNow() - moment);
}

void SaveNews::Change(bool isForServers) { m_isThere |= isForServers || IsInHands(); }

void SaveNews::Pack(const std::optional<SyncInfo>& before, double progression)
{
    m_isThere |= !before || progression - m_gained > before->progression + LEAST;
}

void SaveNews::Write()
{
    m_isWaiting |= std::exchange(m_isThere, false);
    if (const double gained = std::exchange(m_gained, 0.0); gained > 0.0)
        PlayerPrefsManager::SetFloat(GAINED, PlayerPrefsManager::GetFloat(GAINED) + static_cast<float>(gained));
}

void SaveNews::Clear()
{
    m_isWaiting = false;
    PlayerPrefsManager::DeleteKey(GAINED);
}

void SaveNews::Arrive(const SyncInfo& sent) { PlayerPrefsManager::SetString(AT_SERVER, sent.Pack()); }

/// He may have touched this one before he heard that he had played on: that alone is nothing to keep it for.
bool SaveNews::IsMoreThan(const SyncInfo& ours, const SyncInfo& servers) const
{
    SyncInfo known;
    (void)known.Load(PlayerPrefsManager::GetString(AT_SERVER));
    if (!known.IsOutdatedBy(servers)) return true; // it is this device's, or the servers go on from an earlier copy
    const double before = known.IsMatched(ours) ? known.progression : 0.0;
    return ours.progression - PlayerPrefsManager::GetFloat(GAINED) > std::max(servers.progression, before) + LEAST;
}
