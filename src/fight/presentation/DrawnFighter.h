// One of the two fighters in the drawn picture, with all that bends this figure without touching the other one.
// DrawnFighters calls the functions in their order here, once for each picture.
#pragma once

#include "fight/presentation/Blows.h"
#include "fight/presentation/DrawnAnnouncement.h"
#include "fight/presentation/DrawnBrace.h"
#include "fight/presentation/DrawnBreath.h"
#include "fight/presentation/DrawnCharge.h"
#include "fight/presentation/DrawnDaze.h"
#include "fight/presentation/DrawnDodge.h"
#include "fight/presentation/DrawnEffort.h"
#include "fight/presentation/DrawnEntrance.h"
#include "fight/presentation/DrawnFeet.h"
#include "fight/presentation/DrawnGuard.h"
#include "fight/presentation/DrawnImpact.h"
#include "fight/presentation/DrawnLying.h"
#include "fight/presentation/DrawnMomentum.h"
#include "fight/presentation/DrawnPace.h"
#include "fight/presentation/DrawnPause.h"
#include "fight/presentation/DrawnReaction.h"
#include "fight/presentation/DrawnSlump.h"
#include "fight/presentation/DrawnStart.h"
#include "fight/presentation/DrawnStrike.h"
#include "fight/presentation/DrawnSwing.h"
#include "fight/presentation/DrawnWait.h"
#include "fight/presentation/Holds.h"
#include "fight/presentation/SteadyLimbs.h"

#include <optional>

/// A fighter, and the clip that the last step has played.
struct ActingFighter
{
    /// Nothing if the fighter isn't ready yet, or has no opponent.
    static std::optional<ActingFighter> Of(const ControlsScript* fighter);

    const ControlsScript& script;
    PlayedClip clip;
};

class DrawnFighter
{
public:
    struct Course // a clip, and how far a step has played it
    {
        const Clip* clip = nullptr;
        float place = 0.0f, weight = 1.0f;
    };
    /// A blow that a fighter is about to strike.
    struct Threat
    {
        float size = 0.0f; // how near the blow is, from 0 to 1
        SceneObject* limb = nullptr;
    };

    /// The fighter in the clip that the picture shows. Nothing if the fighter isn't ready yet, or has no opponent.
    std::optional<ActingFighter> Acting(const ControlsScript* fighter);
    /// Notes what the last step has played. Call before the next one.
    void NoteStep(const ControlsScript* fighter);
    /// Holds the figure for so many seconds, since a great fall has just shaken the ring.
    void Pause(float seconds) { m_pause.Begin(seconds); }

    /// Call before everything else, also if there is nobody to draw.
    void Begin(const std::optional<ActingFighter>& own);
    void TakePose(const ActingFighter& own, const ActingFighter& opponent, bool hasLanded);
    DrawnWait::Fighter Waiter(const ActingFighter& own, const ActingFighter& opponent, const DrawnFighter& other) const;
    void Move(const ActingFighter& own, const ActingFighter& opponent, const DrawnFighter& other);
    /// The clip at the moment that is drawn now, which lies between the last two steps.
    PlayedClip DrawnClip(const ActingFighter& own) const;
    /// Lets a dazed fighter stagger, and an opponent who has just been struck begin to give way.
    Ruling Strike(const ActingFighter& own, const PlayedPair& drawn, size_t which, DrawnFighter& other);
    Threat ThreatNow(const PlayedClip& drawn) const;
    /// Lets the fighter see the opponent's blow come, and dodge it. Notes in the `ruling` on the blow if it misses.
    void Expect(const ActingFighter& own, const PlayedClip& striker, const Threat& threat, Ruling& ruling);
    /// Lets the fighter stand where a blow has brought the body, and come back later.
    void GoOnFrom(const Lunge::Step& step);
    void Stand(const ActingFighter& own, const PlayedClip& drawn, const PlayedClip& opponent, const Ruling& ruling);
    void ShowFace(const ActingFighter& own, const SceneObject& opponent, SceneObject* threat) const;
    /// Call after the two have been brought in touch.
    void Settle(const PlayedClip& drawn, const Lunge& opponent);
    void HoldWhatHurts(const ActingFighter& own) { m_lying.Hold(own.clip); }
    void HoldStill(const ActingFighter& own);
    void Announce(const ActingFighter& own);

private:
    Course m_before; // at the last step
    DrawnGuard m_guard;
    DrawnStrike m_strike;
    DrawnReaction m_reaction;
    DrawnEntrance m_entrance;
    DrawnLying m_lying;
    DrawnStart m_start;
    DrawnPace m_pace;
    DrawnCharge m_charge;
    DrawnBreath m_breath;
    DrawnDaze m_daze;
    bool m_isDazed = false;
    DrawnSlump m_slump;
    Landing m_landing;
    DrawnBrace m_brace;
    DrawnDodge m_dodge;
    DrawnMomentum m_momentum;
    DrawnFeet m_feet;
    DrawnEffort m_effort;
    DrawnSwing m_swing;
    SteadyLimbs m_steady;
    DrawnPause m_pause;
    DrawnAnnouncement m_announcement;
};
