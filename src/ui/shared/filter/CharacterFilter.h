// Decides which wrestlers a filter keeps in a list, and in which order.
#pragma once

#include "ui/shared/filter/FilterChoice.h"

#include <functional>
#include <string>

class CharacterDetails;

namespace CharacterFilter {

/// Returns a function that tells whether the season of alliances features a wrestler. The season's code sets it;
/// without it, nobody is featured.
std::function<bool(const CharacterDetails&)>& IsFeatured();
/// Whether the filter keeps the wrestler in the list. `name` is the text that the player searches for.
bool IsWanted(const CharacterDetails& details, const FilterTypeMap& types, const std::string& name);
/// Whether `a` comes before `b` by the chosen order or, if they are equal there, by their ratings. If those are equal,
/// too, this is false for both.
bool ComesBefore(const CharacterDetails& a, const CharacterDetails& b, const FilterSortMap& order);

}
