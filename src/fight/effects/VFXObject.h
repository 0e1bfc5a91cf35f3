// A visual effect of the fight, with its particles and trails below it. It is the root of the layouts in
// content/effects.
#pragma once

#include "determinism/run/ShownInSteps.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"
#include "fight/kinds/arena/eVFXName.h"

class VFXObject : public Component
{
public:
    float m_KillTime = 1.0f; // seconds until the effect ends
    bool m_isSticky = false; // the effect moves with the object on which it plays
    // For a fighter who looks to the left, the effect is turned by half a turn, except if one of these three is set.
    bool m_noMirrorRotation = false;
    bool m_sideFlip = false;
    bool m_mirrorWithScale = false;
    // The effect keeps its rotation when its parent turns.
    bool m_keepRotationFixed = false;
    bool m_keepWorldRotationFixed = false;

    struct Placing
    {
        eVFXName name = eVFXName::None;
        Ref<SceneObject> at;
        int mirror = -1; // 1 for a fighter who looks to the left, otherwise -1
        Vec3 offset{0.0f};
        bool isSticky = false;
        float seconds = 0.0f; // seconds that the effect lasts; 0: its own duration
        bool orientAsParent = false;
        // the player whose blow the effect belongs to: it is shown where the striking limb is drawn; 0: none
        int striker = 0;
        /// Whether both objects describe the same effect at the same place, for a fighter who faces the same side.
        bool operator==(const Placing& other) const;
    };

    eVFXName Playing() const { return m_playing.Now().name; }
    /// The part of the body or of the arena where the effect began; null if it has ended.
    SceneObject* PlaysAt() const { return m_playing.Now().at.Get(); }
    bool BelongsToBlow() const { return m_playing.Now().striker != 0; }
    bool IsAvailable() const { return Playing() == eVFXName::None; }
    void Play(const Placing& placing) { m_playing.Set(placing); }
    /// Whether this effect was started by a step that has been rewound, so that the step needn't start it again.
    bool IsGuess(const Placing& placing) const { return m_playing.IsGuess(placing); }
    /// Called before drawing, after striking limbs have been moved, for the picture only, so that they touch the
    /// opponent. An effect begins at the place where its object is drawn. If it sticks to that object, or belongs to a
    /// blow, it also moves on with it.
    void ShowWhereDrawn();
    void StopVFX();
    /// Functions that set factors on the effect's normal speed.
    void SetTrailSpeed(float speed);
    void SetParticleSpeed(float speed);

    void OnFrame() override;
    void Describe(Fields& f) override;

private:
    void Show();
    void Turn(int mirror);
    void Begin();
    void AttachTo(SceneObject& at, bool orientAsParent);
    void MoveAlong();

    ShownInSteps<Placing> m_playing{[this] { Show(); }};
    bool m_hasBegun = true;
    // The object that a sticky effect follows. The effect isn't attached to it, since a fighter's objects belong to the
    // state of the fight.
    Ref<SceneObject> m_followed;
    Vec3 m_placeThere{0.0f};
    Quat m_rotationThere{1.0f, 0.0f, 0.0f, 0.0f};
    Quat m_localRotation{1.0f, 0.0f, 0.0f, 0.0f};
    Quat m_worldRotation{1.0f, 0.0f, 0.0f, 0.0f};
    float m_secondsLeft = 0.0f;
    float m_trailSpeed = 1.0f; // speed of the effect's trails, and of the whole effect's time; 1 if there are no trails
};
