// An effect, and its place on a body or in the arena.
#pragma once

#include "engine/base/Math.h"
#include "fight/kinds/arena/eVFXArenaDocks.h"
#include "fight/kinds/arena/eVFXName.h"
#include "fight/kinds/hits/BodyPart.h"

#include <memory>

class Fields;
class ObjectTemplate;

struct ParticleInfo
{
    // the effect's template, which only basic moves use; other moves name the effect in `m_vfxName`
    std::shared_ptr<ObjectTemplate> prefab;
    float duration = 1.0f;
    bool stick = false; // the effect moves with the body part
    Vec3 offSet{0.0f};
    BodyPart bodyPart = BodyPart::none; // none: the effect is at the fighter's root
    bool m_playOnOpponent = false;
    bool m_playOnAttackingPartner = false;
    eVFXName m_vfxName = eVFXName::None;
    eVFXArenaDocks m_arenaDock = eVFXArenaDocks::MAX;

    void Describe(Fields& f);
};
