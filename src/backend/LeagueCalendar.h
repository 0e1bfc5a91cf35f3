// The calendar of leagues that ships with the game: they return after fixed periods, counted from a fixed day, so that
// each start finds the same ones. Made-up rivals gather points in them while time goes by.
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
        int64_t begins = 0, ends = 0; // in seconds since 1970
    };

private:
    struct Entry
    {
        std::string id;
        int64_t first = 0, every = 0, lasts = 0; // in seconds
        double rivalScore = 0.0;                 // of the best rival, at the end
        Json league;
    };

public:
    /// One of the times that a league of the calendar comes. Valid until the calendar changes.
    class Round
    {
    public:
        std::string Id() const;
        /// As the calendar says now.
        Period When() const;
        VXLeague Make(const Period& period, int64_t now) const;
        /// With their points on that board after so many seconds, in no order.
        std::vector<QV_GameScore> RivalsOn(const std::string& board, int64_t gone) const;

    private:
        friend LeagueCalendar;
        Round(const Entry& entry, int64_t number) : m_entry(&entry), m_number(number) {}

        const Entry* m_entry;
        int64_t m_number;
    };

    /// Reads the remote file, or the packaged one.
    void Load();
    void LoadPackaged();
    /// What makes no sense in it is left out.
    void Set(const Json& calendar);

    /// Those that run then, and of each league the next one.
    std::vector<Round> Around(int64_t now) const;
    /// By its league's id. Absent for what isn't of the calendar.
    std::optional<Round> Find(const std::string& league) const;

private:
    static std::optional<Entry> Read(const Json& json);
    /// False where the text is no JSON.
    bool TryRead(const std::string& text);

    std::vector<Entry> m_entries;
};
