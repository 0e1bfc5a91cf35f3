#include "player/save/SaveNews.h"

#include "engine/data/Text.h"
#include "engine/input/Input.h"
#include "player/save/TwoSaves.h"
#include "services/utilities/PlayerPrefsManager.h"

#include <algorithm>

// Keys of preferences that the device keeps when the game ends. This one contains the common save: the last one that
// both the device and the servers had.
static constexpr const char* COMMON = "SaveAtServer";
// all saves that were sent since this device and the servers last had the same one, one in each line
static constexpr const char* SENT = "SaveSent";
static constexpr const char* TURNED_DOWN = "SaveTurnedDown";
// progress that was gained by mere waiting since this device and the servers last had the same save
static constexpr const char* GAINED = "SaveGainedWithTime";

/// Whether the player has used an input device in the last minute. If the save changes within that time, the player is
/// taken for the cause. Tests have no input device; for them it is always true.
bool SaveNews::IsDeviceInUse() const
{
    constexpr double moment = 60.0;
    const InputDevice* device = Input::Current<InputDevice>();
    return !device || device->LastUsedSeconds() > std::max(m_begunAt, Time::UnscaledNow() - moment);
}

void SaveNews::OnSaveChanged(bool isForServers) { m_isThere |= isForServers || IsDeviceInUse(); }

void SaveNews::Pack(const std::optional<SyncInfo>& before, double progression)
{
    m_isThere |= !before || progression - m_gained > before->progression + SyncInfo::leastProgress;
}

void SaveNews::OnSaveWritten()
{
    m_isWaiting |= std::exchange(m_isThere, false);
    if (const double gained = std::exchange(m_gained, 0.0); gained > 0.0)
        PlayerPrefsManager::SetFloat(GAINED, PlayerPrefsManager::GetFloat(GAINED) + static_cast<float>(gained));
}

void SaveNews::OnSending(const SyncInfo& sent)
{
    constexpr size_t most = 20;
    m_isWaiting = false;
    std::vector<std::string> all = Text::SplitWithoutEmpty(PlayerPrefsManager::GetString(SENT), "\n");
    all.push_back(sent.Pack());
    if (all.size() > most) all.erase(all.begin());
    PlayerPrefsManager::SetString(SENT, Text::Join(all, "\n"));
}

void SaveNews::OnSameSave(const SyncInfo& common)
{
    PlayerPrefsManager::SetString(COMMON, common.Pack());
    for (const char* key : {SENT, TURNED_DOWN, GAINED}) PlayerPrefsManager::DeleteKey(key);
}

void SaveNews::OnServersSaveRefused(const SyncInfo& theirs)
{
    PlayerPrefsManager::SetString(TURNED_DOWN, theirs.Pack());
    MarkUnsent();
}

/// Adds to `saves` what this device remembers about saves that it has sent. If the servers' save is one of them, the
/// servers have received it, even if their answer got lost.
void SaveNews::RecallSentSaves(TwoSaves& saves)
{
    for (const std::string& line : Text::SplitWithoutEmpty(PlayerPrefsManager::GetString(SENT), "\n")) {
        SyncInfo sent;
        (void)sent.Load(line);
        if (sent.IsSameAs(saves.theirs.info)) saves.sent = sent;
    }
    (void)saves.common.Load(PlayerPrefsManager::GetString(COMMON));
    (void)saves.turnedDown.Load(PlayerPrefsManager::GetString(TURNED_DOWN));
    saves.gained = PlayerPrefsManager::GetFloat(GAINED);
}
