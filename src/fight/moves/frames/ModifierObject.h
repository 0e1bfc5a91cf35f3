// A prop of the ring that a move uses, such as a table, and its states on the move's frames.
#pragma once

#include "core/audio/eAudioSource.h"
#include "engine/base/Math.h"
#include "fight/kinds/arena/eModifierHelpers.h"
#include "fight/kinds/arena/eModifierState.h"
#include "fight/kinds/arena/eModifierTypes.h"
#include "fight/kinds/arena/eVFXName.h"

#include <string>
#include <vector>

class Fields;

struct ModifierVFXConfig
{
    eVFXName m_VFX = eVFXName::None;
    eModifierHelpers m_Helper = eModifierHelpers::None;
    Vec3 m_Offset{0.0f};
    bool m_OrientAsParent = false;
    bool m_isSticky = false;

    void Describe(Fields& f);
};

struct ModifierState
{
    eModifierState m_state = eModifierState::NONE;
    bool m_isCasted = false;
    int m_frame = 0;
    bool m_disableOnFinish = false; // the prop disappears when its clip ends
    eAudioSource m_audioChannel = eAudioSource::NONE;
    std::string m_audioKey;
    std::string m_audioKey_OnCage;
    eVFXName m_hitVfx = eVFXName::None;
    Vec3 m_hitEffectOffset{0.0f};
    std::vector<ModifierVFXConfig> m_VFXConfigList;

    void Describe(Fields& f);
};

struct ModifierObject
{
    eModifierTypes m_type = eModifierTypes::NONE;
    // The frames in which the states apply.
    int m_rangeMax = 0;
    int m_rangeMin = 0;
    std::vector<ModifierState> m_state;
    Vec3 m_position{0.0f};
    Vec3 m_rotation{0.0f};

    void Describe(Fields& f);
};
