// Whether a save has news for the servers: what its player has done or won on this device since they had it. What the
// game notes while nobody touches it is none: it follows from the date or from what the servers say, and other devices
// find that out, too. Nor is what the player gains by waiting.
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
    // --- What happens to the save

    /// Something in it is another now. What the servers are to have at once is always news.
    void Change(bool isForServers = false);
    void GainWithTime(double progression) { m_gained += progression; }
    /// It is about to be written, with that progression. What was won is news though nobody touches the game.
    void Pack(const std::optional<SyncInfo>& before, double progression);
    void Write();
    /// It is on its way to them.
    void Send(const SyncInfo& sent);
    /// They lack it after all.
    void Wait() { m_isWaiting = true; }
    /// They and this device have the same save now.
    void Agree(const SyncInfo& common);
    /// The player goes on with this one in place of theirs.
    void TurnDown(const SyncInfo& theirs);

    // --- What is asked

    /// Since it was last written.
    bool IsThere() const { return m_isThere; }
    /// Written, and not sent yet.
    bool IsWaiting() const { return m_isWaiting; }
    /// What this device remembers of its save and the servers'.
    static void Recall(TwoSaves& saves);

private:
    bool IsInHands() const;

    double m_begunAt = Time::UnscaledNow();
    double m_gained = 0.0; // progression by waiting, since the save was last written
    bool m_isThere = false;
    bool m_isWaiting = false;
};
