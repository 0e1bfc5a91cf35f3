// A player's records in the timed events of versus, one for each league. Other players see them with the player's team.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

class PackedText;
class QV_League;
enum class eGameMode : int;

struct EventSpecificData
{
    std::string m_eventID; // id of the event's league
    int64_t m_RepectPoints = 0;
    int m_Winsteak = 0, m_BestWinSteak = 0;
    int m_WinCount = 0, m_LoseCount = 0;
    int m_GameMode = 0;     // the versus mode of the event, as a number of eGameMode
    int m_IsDeathSquad = 0; // 1 if the next opponents are especially strong
    std::string m_group;    // the player's group, if the event has other rewards for each group
    std::string m_SegId;    // id of the group of players among whom the player is ranked
    float m_days = 0.0f;    // days since the player has joined the game, at the time of the event
    // the player's points, while they are too few for the leaderboard. At rest: code that reads them here instead of in
    // EventData
    double m_locScore = -1.0;
    double m_MinScoreLB = 0.0; // points that a player needs to get onto the leaderboard
    int64_t m_EventEndTimeStamp = -1;

    void AddWin(int64_t respectPoints);
    void AddLoss();
    void Pack(PackedText& f);
};

class EventSpecificDataHandler
{
public:
    /// The player's record in the league; null if the player has never fought there.
    const EventSpecificData* GetEventSpecificData(const std::string& league) const;
    /// Returns the league's record, which is made if there is none. It is kept until long after the event's end.
    EventSpecificData& Of(const QV_League& league, eGameMode mode);
    /// Removes the records of events that ended so long ago that they aren't shown any more.
    void UpdateEventSpecificDataList(int64_t now);

    std::string Pack() const;
    /// Replaces the records; returns false if some of the text was invalid.
    bool Load(const std::string& text);

private:
    std::vector<EventSpecificData> m_EventSpecificDataList;
};
