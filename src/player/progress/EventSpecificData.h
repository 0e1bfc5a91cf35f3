// How a player does in the timed events of versus: a record for each league. Others see his with his team.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

class PackedText;
class QV_League;
enum class eGameMode : int;

struct EventSpecificData
{
    std::string m_eventID; // of its league
    int64_t m_RepectPoints = 0;
    int m_Winsteak = 0, m_BestWinSteak = 0;
    int m_WinCount = 0, m_LoseCount = 0;
    int m_GameMode = 0;        // a number of eGameMode
    int m_IsDeathSquad = 0;    // 1: the next opponents are the strong ones
    std::string m_group;       // whose rewards are his
    std::string m_SegId;       // among whom he is counted
    float m_days = 0.0f;       // that he had played by then
    double m_locScore = -1.0;  // while it is too low for the leaderboard
    double m_MinScoreLB = 0.0; // what that takes
    int64_t m_EventEndTimeStamp = -1;

    void AddWin(int64_t respectPoints);
    void AddLoss();
    void Pack(PackedText& f);
};

class EventSpecificDataHandler
{
public:
    /// Null where he has never fought there.
    const EventSpecificData* GetEventSpecificData(const std::string& league) const;
    /// Made where there is none. It is kept until that event has long been over.
    EventSpecificData& Of(const QV_League& league, eGameMode mode);
    /// Removes events that ended so long ago that nobody sees them any more.
    void UpdateEventSpecificDataList(int64_t now);

    std::string Pack() const;
    /// In place of what is there; false where some of it made no sense.
    bool Load(const std::string& text);

private:
    std::vector<EventSpecificData> m_EventSpecificDataList;
};
