// Decides which wrestlers a filter keeps in a list, and in which order.
#pragma once

#include "ui/shared/filter/FilterChoice.h"

#include <functional>
#include <string>

class CharacterDetails;

namespace CharacterFilter {

/// Whether the season of alliances features a wrestler. The season's code sets the function; without it, nobody is
/// featured.
std::function<bool(const CharacterDetails&)>& IsFeatured();
/// `name` is the text that the player searches for.
bool IsWanted(const CharacterDetails& details, const FilterTypeMap& types, const std::string& name);
/// Compares by the chosen order, then by the ratings. False both ways if these are equal.
bool ComesBefore(const CharacterDetails& a, const CharacterDetails& b, const FilterSortMap& order);

}
