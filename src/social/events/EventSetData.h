// One set of an alliance's event: for a limited time, groups of members play the maps that leaders have chosen.
#pragma once

#include "social/events/BattleGroupData.h"
#include "social/events/EventSetItemsUsage.h"
#include "social/events/EventSetScoring.h"
#include "social/events/MapCosting.h"

class BattleGroupEpisodeData;

/// A set waits at NONE until it begins, and is over at EXPIRED; from INITIALIZED to COMPLETED it runs.
NAMED_ENUM(eEventSetStatus, NONE, INITIALIZED, CAN_ENTER, RESTRECTED_ENTRY, COMPLETED, EXPIRED, MAX)

class EventSetData
{
public:
    int id = 0; // the set's index among the event's sets
    eEventSetStatus m_Status = eEventSetStatus::NONE;
    int64_t m_StartTimeStamp = 0, m_EndTimeStamp = 0; // in seconds since 1970
    EventSetScoring Scoring;
    EventSetItemsUsage ItemsUsage;
    std::vector<BattleGroupData> m_BattleGroupList; // the groups; each group's id is its index

    /// Returns the remaining time in seconds.
    int64_t TimeRemaining() const;
    bool HasBegun() const { return m_Status >= eEventSetStatus::INITIALIZED; }
    bool IsRunning() const;
    /// Whether the set's time is up, even if no game has closed it yet.
    bool IsExpired() const { return HasBegun() && !IsRunning(); }

    /// Returns the completed part of all maps, in percent.
    int PercentageTaken() const;

    // --- Preparing the set

    void AddBattleGroup(int map, const BattleGroupEpisodeData& episode);
    /// Returns the price of all maps that were chosen for the set.
    AllianceWallet::Price GetCosting() const;
    /// Returns what this group's map adds to the set's price.
    AllianceWallet::Price GetCosting(const BattleGroupData& group) const;
    /// Returns how many seconds a set would last that begins now. It can't last longer than the event.
    static int64_t Duration(int64_t eventEnd);
    /// Converts seconds to minutes for display, rounded up.
    static int MinutesOf(int64_t seconds) { return static_cast<int>((seconds + 59) / 60); }
    void Activate(int64_t eventEnd);
    /// Closes the set, and works out how well the alliance has done.
    void End();

    std::string PackEventSet() const;
    static EventSetData LoadEventSet(const std::string& text);
    void Pack(PackedText& f);
};
