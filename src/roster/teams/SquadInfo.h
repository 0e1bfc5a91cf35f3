// A wrestler with a number of stars, or a team manager, that a screen has chosen or shows. An empty choice is possible.
#pragma once

#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eRarity.h"
#include "items/kinds/eTeamManagerName.h"

#include <string>

struct SquadInfo
{
    eCharacterNames ID = eCharacterNames::None;
    eRarity Rarity = eRarity::NONE;
    // a number that is stored with the wrestler, such as the rating; its meaning depends on the code that uses it, and
    // comparisons ignore it
    int Count = 0;

    bool Valid() const { return ID != eCharacterNames::None && Rarity != eRarity::NONE; }
    bool operator==(const SquadInfo& other) const { return ID == other.ID && Rarity == other.Rarity; }
    std::string Key() const { return EnumText(ID) + EnumText(Rarity); }
    std::string ToString() const { return "(" + EnumText(ID) + ", " + EnumText(Rarity) + ")"; }
    /// Empties the choice, but keeps the count.
    void Reset() { *this = {.Count = Count}; }
};

struct ManagerInfo
{
    eTeamManagerName ID = eTeamManagerName::NONE;
    int Count = 0;

    bool Valid() const { return ID != eTeamManagerName::NONE; }
    bool operator==(const ManagerInfo& other) const { return ID == other.ID; }
    std::string Key() const { return EnumText(ID); }
    std::string ToString() const { return "(" + EnumText(ID) + ")"; }
    void Reset() { *this = {.Count = Count}; }
};
