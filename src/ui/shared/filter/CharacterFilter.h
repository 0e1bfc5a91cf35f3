// Which wrestlers a filter leaves in a list, and in which order.
#pragma once

#include "ui/shared/filter/FilterChoice.h"

#include <string>

class CharacterDetails;

namespace CharacterFilter {

/// With what the player searches for.
bool IsWanted(const CharacterDetails& details, const FilterTypeMap& types, const std::string& name);
/// By the chosen order, then by their ratings; neither comes first where both are alike.
bool ComesBefore(const CharacterDetails& a, const CharacterDetails& b, const FilterSortMap& order);

}
