// Plays the visual effects of a fight by their names: "Heavy" is content/effects/Heavy.xml. Effects that have ended are
// reused.
#pragma once

#include "determinism/run/ShownInSteps.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"
#include "engine/scene/ForPicture.h"
#include "fight/effects/VFXObject.h"
#include "fight/kinds/arena/eVFXName.h"

#include <map>
#include <memory>
#include <vector>

class ObjectTemplate;

class VFXManager : public Component
{
public:
    /// Plays the effect at the object, and moves it along if it is sticky. With 0 seconds, the effect lasts for its own
    /// time. `striker` is the player whose blow it belongs to; such an effect is shown where the blow lands in the
    /// drawn picture.
    static void PlayVFX(eVFXName name, SceneObject& at, int mirror, Vec3 offset, bool isSticky, float seconds,
                        bool orientAsParent = false, int striker = 0);
    /// Plays the effect at each of the places.
    static void PlayVFX(eVFXName name, const std::vector<Ref<SceneObject>>& places, int mirror, Vec3 offset,
                        bool isSticky, float seconds);
    /// Whether the effect belongs to the arena: such effects have "Arena" in their names, and play at fixed places of
    /// the arena.
    static bool IsOfArena(eVFXName name);
    // Sets the speed of the arena's effects, which changes with slow motion; 1 is normal.
    static void SetArenaVFXSpeed(float speed);
    static void SetTrailVFXSpeed(float speed);

    void OnActivated() override;
    void OnDeactivated() override { m_picture = {}; }
    void Describe(Fields& f) override;

private:
    struct Effect
    {
        std::shared_ptr<ObjectTemplate> original; // the effect's template; null if there is no such effect
        std::vector<Ref<VFXObject>> copies;
    };

    static VFXManager* Current();
    struct Speeds
    {
        float arena = 1.0f, trail = 1.0f;
        bool operator==(const Speeds&) const = default;
    };
    void ShowSpeeds();
    VFXObject* Find(const VFXObject::Placing& placing);
    template <class Change> void ForAll(Change change);

    std::map<eVFXName, Effect> m_effects;
    ForPicture m_picture;
    ShownInSteps<Speeds> m_speeds{[this] { ShowSpeeds(); }};
};
