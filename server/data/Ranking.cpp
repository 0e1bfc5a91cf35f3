#include "server/data/Ranking.h"

#include <ext/pb_ds/assoc_container.hpp>
#include <ext/pb_ds/tree_policy.hpp>
#include <limits>
#include <tuple>

namespace Servers {

namespace {

struct ComesFirst
{
    bool operator()(const Ranking::Entry& a, const Ranking::Entry& b) const
    {
        return std::tuple(-a.score, a.document) < std::tuple(-b.score, b.document);
    }
};

}

/// A tree whose nodes know how many entries are below them.
struct Ranking::Tree : __gnu_pbds::tree<Entry, __gnu_pbds::null_type, ComesFirst, __gnu_pbds::rb_tree_tag,
                                        __gnu_pbds::tree_order_statistics_node_update>
{};

Ranking::Ranking() : m_tree(std::make_unique<Tree>()) {}
Ranking::~Ranking() = default;
Ranking::Ranking(Ranking&&) noexcept = default;
Ranking& Ranking::operator=(Ranking&&) noexcept = default;

void Ranking::Add(const Entry& entry)
{
    if (m_tree->insert(entry).second) m_sum += entry.score;
}

void Ranking::Remove(const Entry& entry)
{
    if (m_tree->erase(entry)) m_sum -= entry.score;
}

size_t Ranking::Count() const { return m_tree->size(); }

Ranking::Entry Ranking::At(size_t place) const { return *m_tree->find_by_order(place); }

size_t Ranking::PlaceOf(const Entry& entry) const { return m_tree->order_of_key(entry); }

size_t Ranking::CountAbove(double score) const { return PlaceOf({score, std::numeric_limits<int64_t>::min()}); }

}
