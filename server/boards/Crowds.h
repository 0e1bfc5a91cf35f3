// One person may have hundreds of accounts. So that these can't take the best places of a board from all others, only
// the ten best players of each address take up places there; in leagues, where the first ten places have prizes, only
// the three best. Those behind them keep their scores, and have the place behind all who are better and take up one.
#pragma once

#include "server/data/Documents.h"

#include <map>

namespace Servers {

class Crowds
{
public:
    /// Returns the players who take up no place, the best first, as entries of the ranking by this key. Only the best
    /// thousand are looked at, and only every few seconds.
    const std::vector<Ranking::Entry>& On(Documents& documents, const std::string& key);

private:
    struct Known
    {
        int64_t time = 0;
        std::vector<Ranking::Entry> extra = {};
    };
    std::map<std::string, Known> m_boards;
};

}
