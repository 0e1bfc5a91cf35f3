// Documents sorted by one of their numbers, the highest first; of equal ones, the older entry. Each place is found
// quickly, even among a million.
#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>

namespace Servers {

class Ranking
{
public:
    struct Entry
    {
        double score = 0.0;
        int64_t document = 0;
    };

    Ranking();
    ~Ranking();
    Ranking(Ranking&&) noexcept;
    Ranking& operator=(Ranking&&) noexcept;

    void Add(const Entry& entry);
    void Remove(const Entry& entry);

    size_t Count() const;
    double Sum() const { return m_sum; }
    /// Returns the entry at a place; the best is 0.
    Entry At(size_t place) const;
    /// Returns the entry's place, or the one that it would have.
    size_t PlaceOf(const Entry& entry) const;
    /// Returns how many entries have a higher number.
    size_t CountAbove(double score) const;

private:
    struct Tree;
    std::unique_ptr<Tree> m_tree;
    double m_sum = 0.0;
};

}
