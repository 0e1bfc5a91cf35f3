#include "fight/combat/CustomEvent.h"

#include "engine/base/Fields.h"

void RarityWeapons::DescribeWeapons(Fields& f)
{
    MEMBERS(f, m_isRaritySpecificWeapon, m_Star_1, m_Star_2, m_Star_3, m_Star_4, m_Hero, m_Star_5, m_Star_6, m_Star_7,
            m_RisingStar);
}

// The button, the choice of a specific card and the values for ropes and props are at rest: nothing reads them. A move
// lists its ropes and props in `ropes` and `modifiers`.
void CustomEvent::Describe(Fields& f)
{
    MEMBERS(f, isActive, startFrame, callbackName, floatValue, stringValue, myButton, modifirePosition,
            modifireRotation, intValue, startMoveAtFrame, chooseSpecificCard, chooseSpecialTier, ignoreEnergy, m_event,
            m_ropeAnim, m_leftSide, m_rightSide, m_frontSide, m_backSide, m_switchSide, m_EnableAllRenderers);
    DescribeWeapons(f);
    MEMBERS(f, m_weaponOnGuest, m_WeaponVFXList);
}
