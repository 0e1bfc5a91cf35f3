#include "server/boards/Crowds.h"

#include "server/Call.h"
#include "server/accounts/Public.h"
#include "server/boards/Leagues.h"

#include <algorithm>

namespace Servers {

const std::vector<Ranking::Entry>& Crowds::On(Documents& documents, const std::string& key)
{
    constexpr int64_t often = 5;
    constexpr size_t best = 1000, boards = 100;
    constexpr int places = 10, placesInLeague = 3;
    static const std::vector<Ranking::Entry> nobody;
    if (Leagues::IsUnknown(key)) return nobody; // nobody wins anything there
    if (const auto known = m_boards.find(key); known != m_boards.end() && std::abs(Now() - known->second.time) < often)
        return known->second.extra;
    Documents::ForAll all(documents);
    Known board{.time = Now()};
    const Ranking& ranking = documents.RankingOf("player", key);
    const int placesOfOne = Public::IsOfLeague(key) ? placesInLeague : places;
    std::map<double, int> taken; // places by address
    for (size_t place = 0; place < std::min(ranking.Count(), best); ++place)
        if (const auto home = documents.NumberOf("player", "anybody", ranking.At(place));
            home && ++taken[*home] > placesOfOne)
            board.extra.push_back(ranking.At(place));
    m_boards.erase(key);
    if (m_boards.size() >= boards) {
        const auto oldest = std::ranges::min_element(m_boards, {}, [](const auto& each) { return each.second.time; });
        all.isForOne = Now() - oldest->second.time < often; // others may still need the one that goes
        m_boards.erase(oldest);
    }
    return m_boards.emplace(key, std::move(board)).first->second.extra;
}

}
