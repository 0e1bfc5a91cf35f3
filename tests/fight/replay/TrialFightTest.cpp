// A fight with everything that is difficult to rewind: a change of stance, a thrown weapon that breaks into parts, a
// tag, and a special with a camera rig of its own.
#include "determinism/proof/DeterminismSyncTest.h"
#include "determinism/run/DeterminismMode.h"
#include "determinism/snapshot/FightObjects.h"
#include "engine/base/Fields.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "fight/camera/CameraMovement.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/moves/AnimatorControl.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/teams/TagManager.h"
#include "fight/teams/TagPlayer.h"
#include "support/ArmedRun.h"
#include "support/Puppet.h"
#include "support/RealFight.h"

#include <gmock/gmock.h>

namespace {

/// A part of the chair, which spins while it flies.
struct ChairLeg : Component
{
    float degrees = 0.0f;

    void Spin()
    {
        // The angle also counts the calls, 7 degrees for each, and Break() turns it into damage.
        degrees += 7.0f;
        Object().SetLocalRotation(FromEuler({degrees, 0.0f, 0.0f}));
    }
    void Describe(Fields& f) override { MEMBERS(f, degrees); }
};

/// A chair that flies at its target and breaks there: one leg is destroyed, the other stays where it falls.
struct ThrownChair : Component
{
    Ref<ControlsScript> target;
    Ref<ChairLeg> left, right;

    static void Throw(const ControlsScript& from, ControlsScript& at)
    {
        SceneObject& object = SceneObject::Create("chair");
        object.SetPosition(from.Object().Position() + Vec3(0.0f, 1.0f, 0.0f));
        ThrownChair& chair = object.Add<ThrownChair>();
        chair.target = at;
        chair.left = SceneObject::Create("left", &object).Add<ChairLeg>();
        chair.right = SceneObject::Create("right", &object).Add<ChairLeg>();
        // The chair is registered once both legs hang on it.
        FightObjects::Add(object);
        chair.Fly();
    }
    void Fly()
    {
        // Only the distance along x counts. A step of 0.08 can't leap over the zone of 0.1 on
        // either side of a standing target. From 0.45 away, five calls bring the chair to 0.05,
        // and the sixth breaks it. By then the left leg has turned 6 * 7 = 42 degrees, which costs
        // the target 0.42 health.
        const float way = target->Object().Position().x - Object().Position().x;
        if (left) left->Spin();
        if (std::abs(way) > 0.1f)
            Object().SetPosition(Object().Position() + Vec3(way > 0.0f ? 0.08f : -0.08f, 0.0f, 0.0f));
        else if (left)
            return Break();
        // Each call books the next one. Break() returns before this line, which ends the flight.
        KRN::DelaySynchronizedAction({this, &ThrownChair::Fly}, 0.0f);
    }
    void Break()
    {
        // The angle must be read before the next line removes the leg.
        target->m_healthManager->m_CurrentHealth -= left->degrees * 0.01f;
        FightObjects::Remove(left->Object());
        // Without a parent, the right leg no longer belongs to the chair, so SweepUp() has to
        // remove the two separately.
        right->Object().SetParent(nullptr);
        right->Object().SetActive(false);
        KRN::DelaySynchronizedAction({this, &ThrownChair::SweepUp}, 0.2f);
    }
    void SweepUp()
    {
        FightObjects::Remove(right->Object());
        FightObjects::Remove(Object());
    }
    void Describe(Fields& f) override { MEMBERS(f, target, left, right); }
};

/// Makes the camera's rides, changes of stance, throws and tags happen repeatedly.
struct Director : Component
{
    std::shared_ptr<Clip> ride; // clip of the camera's rig
    int step = 0;
    int rides = 0, stances = 0, throws = 0, tags = 0;
    static constexpr int endStep = 1100;

    void Direct()
    {
        // Books the next call first, so that the early return at endStep doesn't stop the
        // director.
        KRN::DelaySynchronizedAction({this, &Director::Direct}, 0.0f);
        ControlsScript& one = *KRN::p1ControlsScript;
        ControlsScript& other = *KRN::p2ControlsScript;
        if (!one.currentMove)
            // without a move, no special is under way
            one.special.isInSpecialMoveFlow = other.special.isInSpecialMoveFlow = false;
        else if (one.currentMove->cameraMovements.empty())
            SendCameraOnRide(*one.currentMove);
        // The first common multiple of 97 and 61 is 5917, far beyond endStep, so no change of
        // stance shares a step with a throw before the end. Up to step 1100, there are 11 changes
        // and 18 throws.
        if (++step % 97 == 0) ChangeStance(other);
        if (step % 61 == 0) ThrownChair::Throw(one, other), ++throws;
        if (step == endStep) return other.EndFightWithVictory(false);
        // The threshold grows with the number of tags: the first can come at step 160, the second
        // at 320, the third at 460. If a fighter is busy with a move, the tag is tried again 20
        // steps later.
        if (step % 20 == 0 && step > 150 * (tags + 1) && !one.currentMove && !other.currentMove) Tag();
    }
    void SendCameraOnRide(MoveInfo& move)
    {
        CameraMovement movement;
        movement.cinematicType = CinematicType::AnimationFile;
        movement.animationClip = ride;
        movement.fieldOfView = 30.0f;
        // The filled list also marks the move as served, since Direct() sends the camera only for
        // a move whose list is empty.
        move.cameraMovements = {movement};
        ++rides;
    }
    void ChangeStance(ControlsScript& fighter)
    {
        const bool isFirst = fighter.myInfo->currentCombatStance == CombatStances::Stance1;
        fighter.ChangeStance(isFirst ? CombatStances::Stance2 : CombatStances::Stance1);
        ++stances;
    }
    void Tag()
    {
        TagTeam& team = *TagManager::Current().m_playerTagTeam;
        // Switches between the indices 0 and 1, so the team must have two members.
        team.m_playerToBeTaggedIn = 1 - team.m_currentPlayerIndex;
        team.OnTag();
        // As in a real fight, the clip already runs before the fighter's first fixed step.
        KRN::p1ControlsScript->myMoveSetScript->animatorControl->Play("idle");
        ++tags;
    }
    // Direct() decides by this state: step sets the timetable, and tags sets the earliest step for
    // the next tag.
    void Describe(Fields& f) override { MEMBERS(f, ride, step, rides, stances, throws, tags); }
};

class TrialFight
{
public:
    explicit TrialFight(const std::string& mode)
    {
        Arm(ArmedWithSyncTest(mode));
        m_fight.emplace("Titan", "Falcon", "Oak");
        EXPECT_TRUE(m_fight->IsReady());
        KRNCharacterInfo& info = *m_fight->Fighter(2).myInfo;
        // The director changes the stance of fighter 2, who therefore needs a move set for
        // Stance2, too. It is a copy of the first one.
        info.moves.push_back(info.moves.front());
        info.moves.back().combatStance = CombatStances::Stance2;
        SceneObject& object = SceneObject::Create("director");
        m_director = object.Add<Director>();
        FightObjects::Add(object);
        m_director->ride = Puppet::MakeClip("ride", {.length = 0.8f, .travel = {1.0f, 0.5f, 0.0f}});
        SceneObject::Create("Root", &m_director->Object());
        KRN::DelaySynchronizedAction({m_director.Get(), &Director::Direct}, 6.0f);
    }
    void Run(int frames)
    {
        // The buttons depend on the frame number alone, so the recorded and the replayed fight get
        // the same input. In frame 90, for example, 90 / 45 % 4 = 2 makes fighter 1 press MOVE_3.
        const eButton buttons[] = {eButton::TAP, eButton::DASH_FORWARD, eButton::MOVE_3, eButton::DASH_FORWARD};
        for (int i = 0; i < frames; ++i) {
            if (i % 45 == 0) m_fight->Press(1, buttons[i / 45 % 4]);
            if (i % 70 == 0) m_fight->Press(2, buttons[i / 70 % 4]);
            m_fight->RunFrames();
            // One frame without a main camera makes this false for good.
            m_wasAlwaysSeen &= Camera::Main() != nullptr;
        }
    }
    const Director& Done() const { return *m_director; }
    bool WasAlwaysSeen() const { return m_wasAlwaysSeen; }

private:
    // Optional, because the run must be armed before the fight is made, and a plain member would
    // be constructed before the constructor's body runs.
    std::optional<RealFight> m_fight;
    Ref<Director> m_director;
    bool m_wasAlwaysSeen = true;
};

}

TEST(TrialFight, PassesTheCheckAtEveryDepth)
{
    constexpr int frames = 1500;
    {
        // The block destroys the recorded fight before the next one is made, since both use the
        // same static state in KRN.
        TrialFight fight("record");
        fight.Run(frames);
        // Two identical logs would prove little if the difficult events had hardly happened, so
        // their numbers are checked first.
        EXPECT_GT(fight.Done().rides, 5);
        EXPECT_GT(fight.Done().stances, 5);
        EXPECT_GT(fight.Done().throws, 5);
        EXPECT_GT(fight.Done().tags, 3);
        DeterminismMode::EndRun("played");
    }
    TrialFight fight("replay");
    fight.Run(frames);
    EXPECT_TRUE(fight.WasAlwaysSeen());
    EXPECT_THAT(DeterminismSyncTest::Describe(), testing::HasSubstr(" mismatches=0 firstMismatch=none saves="));
    DeterminismMode::EndRun("played");
    // Both runs have been ended by now, so their logs can be compared.
    const CompareResult result = DeterminismLogComparer::Compare(LogOf("record"), LogOf("replay"));
    EXPECT_EQ(result.Verdict, CompareVerdict::Identical) << result.Summary(0.02f);
}
