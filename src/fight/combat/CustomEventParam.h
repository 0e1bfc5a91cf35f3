// The values that an event in a move's clip hands to the function of MoveSetScript that handles it.
#pragma once

#include "engine/base/Heap.h"
#include "fight/combat/CustomEvent.h"

class MoveInfo;

class CustomEventParam : public HeapObject, public RarityWeapons
{
public:
    Ptr<MoveInfo> m_move; // the move with the event
    float m_floatValue = 0.0f;
    int m_intValue = 0;
    std::string m_strValue;
    Vec3 m_position{0.0f};
    Vec3 m_rotation{0.0f};
    eMyButton m_myButton = eMyButton::NONE;
    bool m_startMoveAtFrame = false;
    bool m_chooseSpecificCard = false;
    eCardTier m_chooseSpecialTier = eCardTier::NONE;
    bool m_ignoreEnergy = false;
    eRopeAnimations m_ropeAnim = eRopeAnimations::NONE;
    bool m_leftSide = false;
    bool m_rightSide = false;
    bool m_frontSide = false;
    bool m_backSide = false;
    bool m_switchSide = false;
    bool m_EnableAllRenderers = false;
    bool m_weaponOnGuest = false;
    std::vector<WeaponVFXConfig> m_WeaponVFXList;

    CustomEventParam() = default;
    explicit CustomEventParam(Ptr<MoveInfo> move) : m_move(move) {}
    /// Takes the parameters of a move's event.
    CustomEventParam(Ptr<MoveInfo> move, const CustomEvent& event);

    void Describe(Fields& f) override;
};
