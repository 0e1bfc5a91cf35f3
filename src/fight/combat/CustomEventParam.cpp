#include "fight/combat/CustomEventParam.h"

#include "engine/base/Fields.h"
#include "fight/moves/MoveInfo.h"

CustomEventParam::CustomEventParam(Ptr<MoveInfo> move, const CustomEvent& event)
    : RarityWeapons(event), m_move(move), m_floatValue(event.floatValue), m_intValue(event.intValue),
      m_strValue(event.stringValue), m_position(event.modifirePosition), m_rotation(event.modifireRotation),
      m_startMoveAtFrame(event.startMoveAtFrame), m_chooseSpecificCard(event.chooseSpecificCard),
      m_chooseSpecialTier(event.chooseSpecialTier), m_ignoreEnergy(event.ignoreEnergy), m_ropeAnim(event.m_ropeAnim),
      m_leftSide(event.m_leftSide), m_rightSide(event.m_rightSide), m_frontSide(event.m_frontSide),
      m_backSide(event.m_backSide), m_switchSide(event.m_switchSide), m_EnableAllRenderers(event.m_EnableAllRenderers),
      m_weaponOnGuest(event.m_weaponOnGuest), m_WeaponVFXList(event.m_WeaponVFXList)
{}

void CustomEventParam::Describe(Fields& f)
{
    MEMBERS(f, m_move, m_floatValue, m_intValue, m_strValue, m_position, m_rotation, m_myButton, m_startMoveAtFrame,
            m_chooseSpecificCard, m_chooseSpecialTier, m_ignoreEnergy, m_ropeAnim, m_leftSide, m_rightSide, m_frontSide,
            m_backSide, m_switchSide, m_EnableAllRenderers, m_weaponOnGuest);
    DescribeWeapons(f);
    MEMBERS(f, m_WeaponVFXList);
}
