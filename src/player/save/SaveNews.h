// Whether a save has news for the servers: something that the player has done or won on this device since they last got
// it. Changes while nobody touches the game don't count, since they follow from the date or from the servers, and other
// devices find them out themselves. Neither do gains from waiting.
//
//     m_news.Change();
//     m_news.Write();
//     if (m_news.IsWaiting()) ...
#pragma once

#include "engine/scene/Time.h"

#include <optional>

struct SyncInfo;
struct TwoSaves;

class SaveNews
{
public:
    // --- Called when something happens to the save

    /// Notes that the save has changed. This counts as news while somebody touches the game, or if the servers must get
    /// the change at once (`isForServers`).
    void OnSaveChanged(bool isForServers = false);
    void GainWithTime(double progression) { m_gained += progression; }
    /// Called when the save is about to be packed. If the player's progression has grown since the save `before`, there
    /// is news for the servers, even if nobody touches the game now. Progression that was gained by waiting doesn't
    /// count.
    void Pack(const std::optional<SyncInfo>& before, double progression);
    void OnSaveWritten();
    /// Notes that this save is being sent to the servers.
    void OnSending(const SyncInfo& sent);
    /// Notes that the servers don't have this device's save.
    void MarkUnsent() { m_isWaiting = true; }
    /// Notes that the servers and this device have the same save.
    void OnSameSave(const SyncInfo& common);
    /// Notes that the player continues with this device's save instead of the servers' (`theirs`).
    void OnServersSaveRefused(const SyncInfo& theirs);

    // --- Queries

    /// Whether the save has had news for the servers since it was last written on this device.
    bool IsThere() const { return m_isThere; }
    /// Whether a save with news was written on this device, but not sent to the servers yet.
    bool IsWaiting() const { return m_isWaiting; }
    /// Restores what this device remembers of its save and the servers'.
    static void RecallSentSaves(TwoSaves& saves);

private:
    bool IsDeviceInUse() const;

    double m_begunAt = Time::UnscaledNow();
    double m_gained = 0.0; // progress that was gained by mere waiting since the save was last written
    bool m_isThere = false;
    bool m_isWaiting = false;
};
