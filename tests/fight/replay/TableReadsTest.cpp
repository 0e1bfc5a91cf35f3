#include "determinism/run/DeterminismArming.h"
#include "determinism/run/DeterminismMode.h"
#include "determinism/tables/TableLibrary.h"
#include "engine/data/Files.h"
#include "engine/scene/Time.h"
#include "fight/replay/TableRing.h"
#include "fight/tables/DeterminismRootMotionTable.h"

#include <gmock/gmock.h>

using testing::HasSubstr;

namespace {

/// How far the positions in the motion tables are from those of the live figure, during some fixed steps.
struct Distance
{
    // largest distance between the root's movement in a step by the tables and by the figure, in metres
    float way = 0.0f;
    float bones = 0.0f; // average distance between a hit box's position in the tables and on the figure, in metres
    int reads = 0;

    void Run(RingFighter& fighter, int steps)
    {
        for (int i = 0; i < steps; ++i) {
            fighter.control.DoFixedUpdate();
            Vec2 live(fighter.animator.DeltaPosition());
            way = std::max(way, glm::distance(live, fighter.control.GetDeltaPosition()));
            for (Ptr<HitBox> box : fighter.hitBoxes.hitBoxes) {
                Vec3 place = DeterminismRootMotionTable::HitBoxPosition(*box->position);
                bones += (glm::distance(place, box->position->Position()) - bones) / static_cast<float>(++reads);
            }
        }
    }
};

class TableReads : public testing::Test
{
protected:
    TableReads()
    {
        Time::SetFixedDelta(1.0f / 60.0f);
        TableRing::SwitchTablesOn();
        ring = std::make_unique<TableRing>();
        fighter = &ring->first;
        fighter->model.SetRotation(FromEuler({0, 90, 0})); // stands as in a fight, facing along the ring
        fighter->model.SetLocalScale(Vec3(1.2f));
    }

    std::unique_ptr<TableRing> ring;
    RingFighter* fighter;
};

constexpr float hair = 1e-4f; // a tenth of a millimetre

}

TEST_F(TableReads, FollowTheLiveFigureForwardsBackwardsAndMirrored)
{
    for (const std::string& clip : RingClips())
        for (bool isMirrored : {false, true})
            for (float speed : {1.0f, -1.5f}) {
                SCOPED_TRACE(clip + (isMirrored ? " mirrored " : " ") + std::to_string(speed));
                fighter->control.GetAnimationData(clip)->originalSpeed = speed;
                fighter->control.Play(clip, isMirrored);
                Distance distance;
                distance.Run(*fighter, 60);
                EXPECT_LT(distance.way, hair);
                EXPECT_LT(distance.bones, hair);
            }
    EXPECT_THAT(DeterminismRootMotionTable::Describe(), HasSubstr("bakeFailures=0"));
}

TEST_F(TableReads, BlendAsTheAnimatorDoes)
{
    bool isMirrored = false;
    for (const std::string& clip : RingClips()) {
        SCOPED_TRACE(clip);
        fighter->control.Play(clip, 0.1f, 0.0f, isMirrored = !isMirrored);
        Distance blending, afterwards;
        while (fighter->control.DetBlendFrom()) blending.Run(*fighter, 1);
        EXPECT_GT(blending.reads, 0);
        EXPECT_LT(blending.way, hair);
        // metres: the tables blend places and the figure blends rotations, so they differ a little
        EXPECT_LT(blending.bones, 0.06f);
        afterwards.Run(*fighter, 20);
        EXPECT_LT(afterwards.way, hair);
        EXPECT_LT(afterwards.bones, hair);
    }
}

TEST_F(TableReads, AreTheSameWhateverTheFigureDidBefore)
{
    auto hashOf = [](RingFighter& from, const std::string& name) {
        std::shared_ptr<Clip> clip = from.control.GetAnimationData(name)->clip;
        auto table = TableLibrary::Find(TableKind::Bones, clip, TableLibrary::Variant(false, true));
        return table ? table->ContentHash() : 0;
    };
    ASSERT_TRUE(Files::Write(DeterminismArming::PathFor("localmp-tablecache.off"), ""));
    TableRing::SwitchTablesOn();
    TableRing::Prebake();
    std::vector<uint64_t> hashes;
    for (const std::string& clip : RingClips()) hashes.push_back(hashOf(*fighter, clip));
    for (const std::string& clip : RingClips()) {
        fighter->control.CrossFade(clip, 0.3f);
        Distance().Run(*fighter, 17);
    }
    fighter->model.FindDeep("Neck")->SetLocalPosition({0.0f, 0.3f, 0.1f}); // moves a joint that no clip moves back
    TableRing::SwitchTablesOn();
    TableRing::Prebake();
    EXPECT_THAT(DeterminismRootMotionTable::Describe(), HasSubstr("cache: off"));
    size_t i = 0;
    for (const std::string& clip : RingClips()) EXPECT_EQ(hashOf(*fighter, clip), hashes[i++]) << clip;
}

TEST_F(TableReads, AJumpMovesNothingAndWithoutATableTheLiveFigureCounts)
{
    fighter->control.Play("WalkForward");
    fighter->control.DoFixedUpdate();
    EXPECT_GT(glm::length(fighter->control.GetDeltaPosition()), hair);
    fighter->control.SetCurrentClipPosition(0.5f);
    EXPECT_EQ(fighter->control.GetDeltaPosition(), Vec2(0.0f));

    SceneObject& elsewhere = SceneObject::Create("Bottle");
    elsewhere.SetPosition({1, 2, 3});
    EXPECT_EQ(DeterminismRootMotionTable::HitBoxPosition(elsewhere), Vec3(1, 2, 3));

    // Asks three times for a clip whose tables can't be computed ("baked"). Only the first call may try to compute
    // them.
    Vec2 delta;
    Ptr<AnimationData> walk = fighter->control.GetAnimationData("WalkBack");
    for (int i = 0; i < 3; ++i)
        EXPECT_FALSE(DeterminismRootMotionTable::TryDelta(nullptr, &fighter->animator, nullptr, walk, 0.0f, delta));
    EXPECT_THAT(DeterminismRootMotionTable::Describe(), HasSubstr("bakeFailures=1 "));

    DeterminismRootMotionTable::Reset();
    EXPECT_FALSE(DeterminismRootMotionTable::TryDelta(nullptr, &fighter->animator, nullptr, walk, 0.0f, delta));
    EXPECT_EQ(DeterminismRootMotionTable::Describe(), "off");
}

TEST_F(TableReads, AreMadeBeforeTheRoundAFewMillisecondsAtATime)
{
    double now = 0.0;
    Time::SetClock([&] { return now += 0.0005; });
    EXPECT_EQ(DeterminismRootMotionTable::PrebakeProgress(), "0/0");
    int ticks = 0;
    for (; !DeterminismRootMotionTable::PrebakeDone(); ++ticks) {
        double before = now;
        DeterminismRootMotionTable::PrebakeTick();
        EXPECT_LT(now - before, 0.01);
    }
    EXPECT_GT(ticks, 3);
    // eleven clips for each of the two fighters: ten of their own and a default one
    EXPECT_EQ(DeterminismRootMotionTable::PrebakeProgress(), "22/22");
    EXPECT_FALSE(DeterminismRootMotionTable::PrebakeHasWork());

    // Lets the round begin. All tables exist, so none may be computed during it.
    DeterminismMode::RoundBeganAt = 0;
    fighter->control.Play("Jab");
    Distance().Run(*fighter, 10);
    EXPECT_THAT(DeterminismRootMotionTable::Describe(), HasSubstr("done=22 ms="));
    EXPECT_THAT(DeterminismRootMotionTable::Describe(), HasSubstr("lazyBakesInRound=0"));
}
