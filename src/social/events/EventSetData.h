// One set of an alliance's event: for some time, groups of its members play maps that those who lead it have chosen.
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
    int id = 0; // its place among the event's sets
    eEventSetStatus m_Status = eEventSetStatus::NONE;
    int64_t m_StartTimeStamp = 0, m_EndTimeStamp = 0; // in seconds since 1970
    EventSetScoring Scoring;
    EventSetItemsUsage ItemsUsage;
    std::vector<BattleGroupData> m_BattleGroupList; // their ids are their places

    /// In seconds.
    int64_t TimeRemaining() const;
    bool HasBegun() const { return m_Status >= eEventSetStatus::INITIALIZED; }
    bool IsRunning() const;
    /// Its time is up, whether or not somebody has closed it.
    bool IsExpired() const { return HasBegun() && !IsRunning(); }

    /// Of all its maps.
    int PercentageTaken() const;

    // --- Before it begins

    void AddBattleGroup(int map, const BattleGroupEpisodeData& episode);
    /// The price of all maps that were chosen for the set.
    AllianceWallet::Price GetCosting() const;
    /// What one of the maps adds to the price of those before it.
    AllianceWallet::Price GetCosting(const BattleGroupData& group) const;
    /// Of a set that begins now, in seconds: as long as sets last, but not longer than the event.
    static int64_t Duration(int64_t eventEnd);
    /// Of that time, as members read it: a minute that has begun counts.
    static int MinutesOf(int64_t seconds) { return static_cast<int>((seconds + 59) / 60); }
    void Activate(int64_t eventEnd);

    std::string PackEventSet() const;
    static EventSetData LoadEventSet(const std::string& text);
    void Pack(PackedText& f);
};
