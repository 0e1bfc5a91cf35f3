#include "server/boards/Crowds.h"

#include "server/Call.h"

#include <algorithm>

namespace Servers {

const std::vector<Ranking::Entry>& Crowds::On(Documents& documents, const std::string& key)
{
    constexpr int64_t often = 5;
    constexpr size_t best = 1000, boards = 100;
    constexpr int placesOfOne = 10;
    if (const auto known = m_boards.find(key); known != m_boards.end() && std::abs(Now() - known->second.time) < often)
        return known->second.extra;
    const Documents::ForAll all(documents);
    if (m_boards.size() >= boards) m_boards.clear();
    Known& board = m_boards[key] = {.time = Now()};
    const Ranking& ranking = documents.RankingOf("player", key);
    std::map<double, int> taken; // places by address
    for (size_t place = 0; place < std::min(ranking.Count(), best); ++place)
        if (const auto home = documents.NumberOf("player", "anybody", ranking.At(place));
            home && ++taken[*home] > placesOfOne)
            board.extra.push_back(ranking.At(place));
    return board.extra;
}

}
