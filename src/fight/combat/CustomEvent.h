// A function that a move calls on one of its frames: a handler of the fighter's move set, which gets these values.
#pragma once

#include "engine/base/Math.h"
#include "fight/kinds/arena/eRopeAnimations.h"
#include "fight/kinds/eCardTier.h"
#include "fight/kinds/eEventNames.h"
#include "fight/kinds/eMyButton.h"
#include "fight/moves/frames/WeaponVFXConfig.h"

#include <string>
#include <vector>

class Fields;

/// The names of the weapons, one for each rarity, if the weapon depends on the fighter's rarity.
struct RarityWeapons
{
    bool m_isRaritySpecificWeapon = false;
    std::string m_Star_1;
    std::string m_Star_2;
    std::string m_Star_3;
    std::string m_Star_4;
    std::string m_Hero;
    std::string m_Star_5;
    std::string m_Star_6;
    std::string m_Star_7;
    std::string m_RisingStar;

protected:
    void DescribeWeapons(Fields& f);
};

struct CustomEvent : RarityWeapons
{
    bool isActive = false;
    int startFrame = 0;
    std::string callbackName;
    float floatValue = 0.0f;
    std::string stringValue;
    eMyButton myButton = eMyButton::NONE;
    Vec3 modifirePosition{0.0f};
    Vec3 modifireRotation{0.0f};
    int intValue = 0;
    // Values for a special that follows the move without input.
    bool startMoveAtFrame = false; // whether the special begins at once, not at this move's end
    bool chooseSpecificCard = false;
    eCardTier chooseSpecialTier = eCardTier::NONE;
    bool ignoreEnergy = false;
    eEventNames m_event = eEventNames::NONE;
    // The ropes that shake.
    eRopeAnimations m_ropeAnim = eRopeAnimations::NONE;
    bool m_leftSide = false;
    bool m_rightSide = false;
    bool m_frontSide = false;
    bool m_backSide = false;
    bool m_switchSide = false; // whether left and right are swapped for the second player
    bool m_EnableAllRenderers = false;
    bool m_weaponOnGuest = false;
    std::vector<WeaponVFXConfig> m_WeaponVFXList;

    void Describe(Fields& f);
};
