// The calendar of leagues that ships with the game. They return after fixed periods, counted from a fixed day, so that
// each start of the game finds the same ones. Made-up rivals gather points in them as time passes.
#pragma once

#include "backend/QV_GameScores.h"
#include "backend/VXLeague.h"

class LeagueCalendar
{
public:
    static constexpr int rivals = 20;
    static constexpr const char* file = "Event System/LeagueCalendar.txt";

    struct Period
    {
        int64_t begins = 0, ends = 0; // the league's start and end, in seconds since 1970
    };

private:
    struct Entry
    {
        std::string id;
        // the first round's start, in seconds since 1970; the seconds between the starts of two rounds; the length of a
        // round in seconds
        int64_t first = 0, every = 0, lasts = 0;
        double rivalScore = 0.0; // the best made-up rival's points at the end
        Json league;
    };

public:
    /// One of the times at which a league takes place, since each league of the calendar returns regularly. Valid until
    /// the calendar changes.
    class Round
    {
    public:
        std::string Id() const;
        /// Returns when the round starts and ends.
        Period GetPeriod() const;
        VXLeague Make(const Period& period, int64_t now) const;
        /// Returns the made-up rivals with their points on the board after `gone` seconds, unsorted.
        std::vector<QV_GameScore> RivalsOfBoard(const std::string& board, int64_t gone) const;

    private:
        friend LeagueCalendar;
        Round(const Entry& entry, int64_t number) : m_entry(&entry), m_number(number) {}

        const Entry* m_entry;
        int64_t m_number;
    };

    /// Reads the calendar from the remote file, or else from the packaged one.
    void Load();
    void LoadPackaged();
    /// Replaces the whole calendar by the given one, and leaves out invalid entries.
    void Set(const Json& calendar);

    /// Returns the rounds that are running at this time, and the next round of each league.
    std::vector<Round> RoundsAround(int64_t now) const;
    /// Returns a round by its league's id; absent if the league isn't in the calendar.
    std::optional<Round> Find(const std::string& league) const;

private:
    static std::optional<Entry> Read(const Json& json);
    /// Reads the calendar from this text. Returns false if it isn't JSON.
    bool TryRead(const std::string& text);

    std::vector<Entry> m_entries;
};
