// A visual effect of the fight: its particles and trails lie below. Layouts of content/effects have it at their root.
#pragma once

#include "determinism/run/ShownInSteps.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"
#include "fight/kinds/arena/eVFXName.h"

class VFXObject : public Component
{
public:
    float m_KillTime = 1.0f; // seconds
    bool m_isSticky = false; // goes with what it was played on
    // For a fighter who looks to the left: half a turn, but for these.
    bool m_noMirrorRotation = false;
    bool m_sideFlip = false;
    bool m_mirrorWithScale = false;
    // Against what it hangs on.
    bool m_keepRotationFixed = false;
    bool m_keepWorldRotationFixed = false;

    struct Placing
    {
        eVFXName name = eVFXName::None;
        Ref<SceneObject> at;
        int mirror = -1; // 1: as if the fighter looked to the left
        Vec3 offset{0.0f};
        bool isSticky = false;
        float seconds = 0.0f; // none: its own
        bool orientAsParent = false;
        /// The same one there, for a fighter who looks that way.
        bool operator==(const Placing& other) const;
    };

    eVFXName Playing() const { return m_playing.Now().name; }
    bool IsAvailable() const { return Playing() == eVFXName::None; }
    void Play(const Placing& placing) { m_playing.Set(placing); }
    /// Steps that run again have played it before.
    bool IsGuess(const Placing& placing) const { return m_playing.IsGuess(placing); }
    /// What doesn't stick to anything begins where that is drawn: blows are bent to the skin just before.
    void BeginWhereDrawn();
    void StopVFX();
    /// As parts of their own speed.
    void SetTrailSpeed(float speed);
    void SetParticleSpeed(float speed);

    void OnFrame() override;
    void OnLateFrame() override;
    void Describe(Fields& f) override;

private:
    void Show();
    void Turn(int mirror);
    void Begin();
    void Follow(SceneObject& at, bool orientAsParent);

    ShownInSteps<Placing> m_playing{[this] { Show(); }};
    bool m_hasBegun = true;
    // A fighter's own objects are state of the fight, so what sticks to him follows from outside.
    Ref<SceneObject> m_followed;
    Vec3 m_placeThere{0.0f};
    Quat m_rotationThere{1.0f, 0.0f, 0.0f, 0.0f};
    Quat m_localRotation{1.0f, 0.0f, 0.0f, 0.0f};
    Quat m_worldRotation{1.0f, 0.0f, 0.0f, 0.0f};
    float m_secondsLeft = 0.0f;
    float m_trailSpeed = 1.0f; // 1 without trails
};
