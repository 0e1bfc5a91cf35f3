// Controls one fighter in the ring: turns input into moves, moves into motion and hits. Sits on the fighter's root
// object.
#pragma once

#include "engine/scene/Component.h"

#include <string>

class FightStateWriter;
class HealthManager;
class HitBoxesScript;
class MoveMapBase;
class MoveSetScript;

// At rest: everything a fighter does.
class ControlsScript : public Component
{
public:
    Ref<SceneObject> character; // the model
    Ref<MoveSetScript> myMoveSetScript;
    Ref<HitBoxesScript> myHitBoxesScript;
    Ref<HealthManager> m_healthManager;
    int playerNum = 0;

    /// Of the fighter who is in the ring; absent before he has one.
    Ptr<MoveMapBase> GetMyMoveMap() const;
    /// A special that waits makes what was asked for before worthless.
    void RemoveStoredMoveOnBufferedSP() {}
    /// One step: its input, its move, its motion.
    virtual void DoFixedUpdate() {}

    struct Rig
    {
        Ref<SceneObject> Cam;
        Ref<SceneObject> RefFrame;
    };
    /// What the camera hangs on at the moment.
    virtual Rig DeterminismCaptureRig() const { return {}; }
    /// Destroys rigs that the fighter no longer uses and gives their number. The camera is lifted out of them first.
    int DeterminismDestroyOrphanedRig(const Rig& before, bool& cameraRescued);
    /// The end of a fixed step, which is the end of the frame where no run counts steps.
    virtual void DeterminismEndOfStep() {}
    /// The fighter's part of the frame's hash, names beginning with the prefix.
    virtual void DeterminismWriteState(FightStateWriter& writer, const std::string& prefix) const;

    void Describe(Fields& f) override;
};
