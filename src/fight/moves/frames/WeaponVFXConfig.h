// An effect that a weapon makes on one of its frames.
#pragma once

#include "engine/base/Math.h"
#include "fight/kinds/arena/eVFXName.h"
#include "fight/kinds/arena/eWeaponHelpers.h"

class Fields;

struct WeaponVFXConfig
{
    eVFXName m_VFX = eVFXName::None;
    eWeaponHelpers m_Helper = eWeaponHelpers::None;
    Vec3 m_Offset{0.0f};
    bool m_isSticky = false;
    int m_frameNo = 0;

    void Describe(Fields& f);
};
