/*
 * Compares a misspelt name with each known one in lower case, and suggests the closest if it is
 * close enough.
 */
#include "engine/ui/layout/DidYouMean.h"

#include "engine/data/Text.h"

#include <algorithm>
#include <numeric>
#include <utility>

/// How many letters must be added, removed or replaced to turn one name into the other.
static size_t Distance(std::string_view a, std::string_view b)
{
    // Holds one row of the table of distances between the beginnings of a and b. It is overwritten
    // in place, so diagonal saves the old value that the next column needs.
    std::vector<size_t> row(b.size() + 1);
    std::iota(row.begin(), row.end(), 0);
    for (size_t i = 0; i < a.size(); ++i) {
        size_t diagonal = std::exchange(row[0], i + 1);
        for (size_t j = 0; j < b.size(); ++j) {
            size_t replaced = diagonal + (a[i] == b[j] ? 0 : 1);
            diagonal = row[j + 1];
            row[j + 1] = std::min({replaced, row[j] + 1, diagonal + 1});
        }
    }
    return row.back();
}

std::string NearestName(std::string_view name, const std::vector<std::string>& known)
{
    std::string lower = Text::ToLower(name), nearest;
    // A name of 8 letters allows 2 differences (8 / 4 + 1 = 3, exclusive), one of 3 letters only
    // 1. Of equally close names, the first wins.
    size_t least = std::max<size_t>(name.size() / 4 + 1, 2); // names with more differences aren't similar
    for (const std::string& candidate : known) {
        size_t distance = Distance(lower, Text::ToLower(candidate));
        if (distance >= least) continue;
        least = distance;
        nearest = candidate;
    }
    return nearest;
}

std::string DidYouMean(std::string_view name, const std::vector<std::string>& known)
{
    std::string nearest = NearestName(name, known);
    return nearest.empty() ? "" : " (did you mean " + nearest + "?)";
}
