// Which wrestlers a filter leaves in a list, and in which order.
#pragma once

#include "ui/shared/filter/FilterChoice.h"

#include <functional>
#include <string>

class CharacterDetails;

namespace CharacterFilter {

/// Whom the season of alliances features; whoever runs it says so. Nobody without one.
std::function<bool(const CharacterDetails&)>& IsFeatured();
/// With what the player searches for.
bool IsWanted(const CharacterDetails& details, const FilterTypeMap& types, const std::string& name);
/// By the chosen order, then by their ratings; neither comes first where both are alike.
bool ComesBefore(const CharacterDetails& a, const CharacterDetails& b, const FilterSortMap& order);

}
