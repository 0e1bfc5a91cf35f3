#include "backend/LeagueStandings.h"

#include "backend/async/QV_AsyncMultiplayer.h"

#include <algorithm>
#include <map>

namespace {

class Places
{
public:
    Places(const QV_GameScores& told, std::vector<QV_GameScore> rivals) : m_told(told), m_rivals(std::move(rivals))
    {
        m_others = std::max<int64_t>(told.totalEntries, 0) - (told.you ? 1 : 0);
        for (const auto* list : {&told.global, &told.nearBy})
            for (const QV_GameScore& each : *list)
                if (!QV_AsyncMultiplayer::IsMatched(each.userName)) m_known.push_back({&each, RankAmongOthers(each)});
        std::ranges::stable_sort(m_rivals, std::greater(), &QV_GameScore::score);
    }

    std::map<int64_t, QV_GameScore> All(std::optional<double> score) const
    {
        std::map<int64_t, QV_GameScore> all;
        const int64_t place = score ? PlaceOf(*score) : 0;
        for (const Known& other : m_known) {
            const int64_t behindPlayer = place > 0 && other.rank >= place ? 1 : 0;
            QV_GameScore& row = all[other.rank + behindPlayer + RivalsAhead(other.score->score)] = *other.score;
            row.delta.reset(); // the game only knows for the player how many places were won or lost
        }
        for (int64_t i = 0; i < std::ssize(m_rivals); ++i) {
            const QV_GameScore& rival = m_rivals[static_cast<size_t>(i)];
            const int64_t behindPlayer = score && *score > rival.score ? 1 : 0;
            if (const auto ahead = OthersAhead(rival.score)) all[*ahead + i + 1 + behindPlayer] = rival;
        }
        if (score)
            all[place + RivalsAhead(*score)] = {
                .score = *score, .delta = 0, .isLate = m_told.you && m_told.you->isLate};
        return all;
    }

    // Returns the number of entries on the board, without the player's.
    int64_t Count() const { return m_others + std::ssize(m_rivals); }

private:
    struct Known
    {
        const QV_GameScore* score;
        int64_t rank; // the entry's rank at the server, if this device's player isn't counted
    };

    int64_t RankAmongOthers(const QV_GameScore& each) const
    {
        return each.rank - (m_told.you && each.rank > m_told.you->rank ? 1 : 0);
    }
    /// Returns the rank of this device's player with this score among the server's players. If the server doesn't know
    /// the score yet, it is the rank before the first player with fewer points, and no worse than the last known one.
    int64_t PlaceOf(double score) const
    {
        if (m_told.you && m_told.you->score == score) return m_told.you->rank;
        int64_t place = m_told.you && m_told.you->score < score ? m_told.you->rank : m_others + 1;
        for (const Known& other : m_known)
            if (other.score->score < score) place = std::min(place, other.rank);
        return place;
    }
    int64_t RivalsAhead(double score) const
    {
        return std::ranges::count_if(m_rivals, [&](const QV_GameScore& rival) { return rival.score >= score; });
    }
    /// Returns how many players at the server have more points; absent if that isn't known.
    std::optional<int64_t> OthersAhead(double score) const
    {
        int64_t ahead = 0, behind = m_others + 1;
        for (const Known& other : m_known)
            if (other.score->score > score)
                ahead = std::max(ahead, other.rank);
            else
                behind = std::min(behind, other.rank);
        return behind == ahead + 1 ? std::optional(ahead) : std::nullopt;
    }

    const QV_GameScores& m_told;
    std::vector<QV_GameScore> m_rivals;
    std::vector<Known> m_known;
    int64_t m_others = 0;
};

}

void LeagueStandings::Fill(QV_GameScores& board, const QV_GameScores& told, std::vector<QV_GameScore> rivals,
                           std::optional<double> score)
{
    const Places places(told, std::move(rivals));
    board.totalEntries = places.Count() + (score ? 1 : 0);
    for (auto& [rank, row] : places.All(score)) {
        row.id = board.id;
        row.rank = rank;
        row.timestamp = board.timestamp;
        row.totalEntries = board.totalEntries;
        if (row.DidPlayed()) board.you = row;
        // true if this entry continues the list of the best players; all others belong to the list of the player's
        // neighbours
        const bool isNext = rank == std::ssize(board.global) + 1;
        (isNext ? board.global : board.nearBy).push_back(std::move(row));
    }
}
