// Both devices compute the same fight, no matter how many steps have passed on each of them since its intros, and
// whether their frames are equally long.
#include "determinism/run/DeterminismArmFile.h"
#include "determinism/run/DeterminismMode.h"
#include "determinism/run/ILockstepMatch.h"
#include "engine/scene/Loop.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/Decisions.h"
#include "localmp/lockstep/LocalMpLockstep.h"
#include "support/Dice.h"
#include "support/RealFight.h"

#include <gtest/gtest.h>

namespace {

/// One device's view of a lockstep match, in which the presses of both players are made automatically at fixed steps.
class OneOfTwo final : public ILockstepMatch
{
public:
    OneOfTwo() : m_before(std::exchange(DeterminismMode::Match, this))
    {
        KRN::RoundStartGate = [] { return false; };
    }
    ~OneOfTwo() override
    {
        KRN::RoundStartGate = nullptr;
        DeterminismMode::Match = m_before;
    }

    bool IsRunning() const override { return true; }
    bool IsLockstep() const override { return true; }
    std::unique_ptr<DeterminismArmFile> CreateArm() override
    {
        auto arm = std::make_unique<DeterminismArmFile>();
        arm->mode = DeterminismArmFile::ModeLockstep;
        arm->fightLiveFrame = 5;
        return arm;
    }
    Result<void> InstallInputs() override { return {}; }
    void OnRoundBegins() override { LocalMpLockstep::CanonicalizeAtRoundStart(); }
    bool HoldsStep() override
    {
        constexpr eButton buttons[] = {eButton::DASH_FORWARD, eButton::TAP, eButton::RIGHT_SWIPE, eButton::MOVE_3};
        if (DeterminismMode::RoundBeganAt >= 0 && m_dice() % 12 == 0)
            Decisions::AddPress(1 + static_cast<int>(m_dice() % 2), buttons[m_dice() % std::size(buttons)]);
        return false;
    }
    void NoteHash(int, uint64_t hash) override { hashes.push_back(hash); }

    std::vector<uint64_t> hashes; // the fight's hash after each step of the round

private:
    ILockstepMatch* m_before;
    std::mt19937 m_dice = NewDice();
};

/// Returns the hashes of a match whose round begins that many steps after the intros.
std::vector<uint64_t> Play(int stepsBefore, bool hasEvenFrames)
{
    constexpr size_t length = 900; // number of steps that are played
    OneOfTwo match;
    RealFight fight;
    const auto haveIntrosEnded = [&] { return fight.Fighter(1).introPlayed && fight.Fighter(2).introPlayed; };
    while (!haveIntrosEnded()) fight.RunSteps(1);
    fight.RunSteps(stepsBefore);
    KRN::RoundStartGate = nullptr;
    KRN::CastNewRound();
    std::mt19937 dice = NewDice();
    while (match.hashes.size() < length)
        hasEvenFrames ? fight.RunFrames() : Loop::Frame(static_cast<float>(dice() % 60) / 1000.0f);
    DeterminismMode::EndRun("played");
    match.hashes.resize(length);
    return match.hashes;
}

}

TEST(RoundStart, IsTheSameOnBothDevicesHoweverTheirStepsFall)
{
    const std::vector<uint64_t> one = Play(100, true);
    EXPECT_NE(one.front(), one.back());
    for (const int stepsBefore : {0, 1, 2, 30}) EXPECT_EQ(Play(stepsBefore, true), one) << stepsBefore;
    EXPECT_EQ(Play(100, false), one) << "a frame may have no step, or several";
}
