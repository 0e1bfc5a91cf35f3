// Plays the visual effects of a fight by their names: "Heavy" lies in content/effects/Heavy.xml. Those that have ended
// are played again.
#pragma once

#include "engine/base/Math.h"
#include "engine/scene/Component.h"
#include "fight/kinds/eVFXName.h"

#include <map>
#include <memory>
#include <vector>

class ObjectTemplate;
class VFXObject;

// At rest: the arena's effects, and trails.
class VFXManager : public Component
{
public:
    /// Where the object is, and with it while it sticks; for so many seconds, or its own time when there are none.
    /// Steps that run again show nothing.
    static void PlayVFX(eVFXName name, SceneObject& at, int mirror, Vec3 offset, bool isSticky, float seconds);
    /// Of trails, with slow motion; 1 is their own.
    static void SetTrailVFXSpeed(float speed) {}

    void Describe(Fields& f) override;

private:
    struct Effect
    {
        std::shared_ptr<ObjectTemplate> original; // null: there is none
        std::vector<Ref<VFXObject>> copies;
    };

    VFXObject* Find(eVFXName name);

    std::map<eVFXName, Effect> m_effects;
};
