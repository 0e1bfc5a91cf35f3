// Whom a screen has chosen, or shows: a wrestler with so many stars, or a team manager. An empty choice names nobody.
#pragma once

#include "items/kinds/eCharacterNames.h"
#include "items/kinds/eRarity.h"
#include "items/kinds/eTeamManagerName.h"

#include <string>

struct SquadInfo
{
    eCharacterNames ID = eCharacterNames::None;
    eRarity Rarity = eRarity::NONE;
    int Count = 0; // whatever the holder says by it; two choices of the same one are equal

    bool Valid() const { return ID != eCharacterNames::None && Rarity != eRarity::NONE; }
    bool operator==(const SquadInfo& other) const { return ID == other.ID && Rarity == other.Rarity; }
    std::string Key() const { return EnumText(ID) + EnumText(Rarity); }
    std::string ToString() const { return "(" + EnumText(ID) + ", " + EnumText(Rarity) + ")"; }
    /// Its count stays.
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
