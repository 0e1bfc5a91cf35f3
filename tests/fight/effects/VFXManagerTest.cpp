/*
 * Checks that visual effects are reused, stay with the object that they are tied to, appear at the
 * fist that strikes, and match the steps that ran last when a match is rewound. Effects are
 * requested through the VFXManager and then looked up among the children of the game engine, where
 * finished ones remain as inactive objects. Two tests tie the effects to a bare anchor object; the
 * other one measures a real blow while the picture is drawn.
 */
#include "fight/effects/VFXManager.h"
#include "determinism/run/DeterminismMode.h"
#include "determinism/run/ILockstepMatch.h"
#include "engine/render/effects/ParticleSystem.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "fight/effects/VFXObject.h"
#include "fight/engine/KRN.h"
#include "fight/flow/Decisions.h"
#include "fight/hands/Hands.h"
#include "support/RealFight.h"

#include <gtest/gtest.h>

TEST(VFXManager, PlaysEffectsAgainWhenTheyHaveEnded)
{
    RealFight fight;
    // `true` includes inactive objects. Finished effects must be counted too, or their reuse
    // couldn't be told from a new object.
    const auto effects = [] { return KRN::gameEngine->GetAllInChildren<VFXObject>(true); };
    SceneObject& anchor = SceneObject::Create("fist");
    anchor.SetPosition({1.0f, 2.0f, 0.0f});
    // "Weak" is asked for twice while the first is still playing, so it needs two objects, which
    // makes five in all.
    for (eVFXName name : {eVFXName::Weak, eVFXName::Weak, eVFXName::Medium, eVFXName::Heavy, eVFXName::Block})
        VFXManager::PlayVFX(name, anchor, 1, {0.5f, 0.0f, 0.0f}, false, 0.0f);
    ASSERT_EQ(effects().size(), 5u);
    { // moves the fighter's body just before the picture is drawn, as the game may do; effects must follow
        // The connection ends with this block, so the anchor is moved in this one frame only and
        // can be placed freely later.
        const Connection bends = Loop::BeforeDraw().Connect([&] { anchor.SetPosition({1.0f, 1.0f, 0.0f}); });
        fight.RunFrames();
    }
    // The height is the 1.0 set just before drawing, not the earlier 2.0. The expected x is the
    // anchor's 1.0 less the offset of 0.5.
    EXPECT_EQ(effects().front()->Object().Position(), Vec3(0.5f, 1.0f, 0.0f));
    for (const VFXObject* effect : effects())
        EXPECT_TRUE(effect->Object().GetInChildren<ParticleSystem>()->IsPlaying());

    fight.RunFrames(70);
    for (const VFXObject* effect : effects()) EXPECT_FALSE(effect->Object().IsActive());
    VFXManager::PlayVFX(eVFXName::Weak, anchor, -1, Vec3(0.0f), true, 0.0f);
    // Still five: the new request took an object that had finished instead of adding a sixth.
    ASSERT_EQ(effects().size(), 5u);
    anchor.SetPosition({3.0f, 1.0f, 0.0f});
    fight.RunFrames();
    EXPECT_EQ(effects().front()->Object().Position(), anchor.Position());
    anchor.Destroy();
}

TEST(VFXManager, ShowsABlowWhereItLandsInThePicture)
{
    for (const bool isBlocked : {false, true}) {
        RealFight fight("Comet", "Titan");
        ASSERT_TRUE(fight.RunToBell());
        fight.ComeTogether();
        if (isBlocked) Decisions::Make(2, Decisions::Kind::Computer, static_cast<int>(Hands::Act::HoldBlock));
        fight.RunFrames(20);
        const SceneObject& figure = *fight.Fighter(1).character;
        int shown = 0;
        float farthest = 0.0f;
        // Distances are taken during drawing, when effects and limbs have the places that the
        // player sees.
        const Connection draw = Loop::Draw().Connect([&] {
            for (const VFXObject* effect : KRN::gameEngine->GetAllInChildren<VFXObject>()) {
                const Vec3 place = effect->Object().Position();
                const auto gap = [&](const char* fist) {
                    return glm::distance(place, figure.FindDeep(fist)->Position());
                };
                // Either hand may strike, so the nearer one counts for each effect. Over all drawn
                // frames, the largest of these gaps is kept.
                farthest = std::max(farthest, std::min(gap("FingersL"), gap("FingersR")));
                ++shown;
            }
        });
        fight.Press(1, eButton::TAP);
        ASSERT_TRUE(fight.RunUntil([&] { return shown > 2; })); // later, the fist moves on
        EXPECT_LT(farthest, 0.25f) << isBlocked;
    }
}

TEST(VFXManager, PlaysWhatStepsHadWhenTheyRanLast)
{
    RealFight fight;
    // Lets the test say when steps are being run again, without a real match between two devices.
    struct Rewinding : ILockstepMatch
    {
        bool IsResimulating() const override { return isRunningAgain; }
        bool isRunningAgain = false;
    } match;
    // The usual match is kept, since `match` is a local object and mustn't be left in the static
    // pointer when the test ends.
    ILockstepMatch* usual = std::exchange(DeterminismMode::Match, &match);
    SceneObject& anchor = SceneObject::Create("fist");
    const auto play = [&](eVFXName name) { VFXManager::PlayVFX(name, anchor, 1, Vec3(0.0f), false, 0.0f); };
    // Repeats the current step with these effects only, as after a rewind, and returns those that
    // are in use afterwards. The requests must lie between the begin and the end of the event,
    // since that is how what was asked for again is told from what wasn't.
    const auto playAgain = [&](const std::vector<eVFXName>& names) {
        StepsAgain::OnBeginEvent(DeterminismMode::FixedFrame);
        match.isRunningAgain = true;
        for (eVFXName name : names) play(name);
        match.isRunningAgain = false;
        StepsAgain::OnEndEvent();
        std::vector<eVFXName> playing;
        for (const VFXObject* effect : KRN::gameEngine->GetAllInChildren<VFXObject>(true))
            if (!effect->IsAvailable()) playing.push_back(effect->Playing());
        return playing;
    };
    play(eVFXName::Weak);
    play(eVFXName::Heavy);
    // The heavy effect belonged to the first run of the step and wasn't asked for again, so it
    // must stop, while the weak one plays on.
    EXPECT_EQ(playAgain({eVFXName::Weak}), std::vector{eVFXName::Weak});
    EXPECT_EQ(playAgain({eVFXName::Weak, eVFXName::Heavy}), (std::vector{eVFXName::Weak, eVFXName::Heavy}))
        << "another guess had it too early";
    DeterminismMode::Match = usual;
    anchor.Destroy();
}
