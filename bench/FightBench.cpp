// A match between two wrestlers of the game: the cost of a step, of saving and restoring it, and of setting the match
// up.
#include "Allocations.h"
#include "determinism/proof/DeterminismSyncTest.h"
#include "determinism/run/ShownInSteps.h"
#include "determinism/services/FixedStepCoroutines.h"
#include "determinism/snapshot/DeterminismStateRing.h"
#include "engine/scene/Time.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "support/RealFight.h"

#include <benchmark/benchmark.h>

namespace {

/// A match that never ends, in which both fighters press buttons all the time. The benchmark computes the fight's steps
/// itself and draws no frames. So the class also continues the routines by which fighters get up, which the engine
/// otherwise does in each frame.
class Match
{
public:
    Match()
    {
        m_fight.RunToBell();
        m_fight.ComeTogether();
        FixedStepCoroutines::Activate([this] { return m_steps; }, Time::FixedDelta());
    }
    ~Match() { FixedStepCoroutines::Deactivate(); }
    Match(const Match&) = delete;
    Match& operator=(const Match&) = delete;
    void Step()
    {
        constexpr eButton buttons[] = {eButton::TAP, eButton::TAP, eButton::DASH_FORWARD, eButton::MOVE_3};
        if (m_steps % 50 == 0) m_fight.Press(1, buttons[m_steps / 50 % 4]);
        if (m_steps % 70 == 0) m_fight.Press(2, buttons[m_steps / 70 % 4]);
        if (m_steps % 50 == 0) StartAfresh();
        FixedStepCoroutines::Tick(++m_steps);
        m_fight.Hub().DeterminismRunFixedStep();
    }

private:
    /// Restores the fighters' health and energy, and the time that is left, so that the match never ends.
    void StartAfresh()
    {
        KRN::ResetTimer();
        for (int player : {1, 2}) {
            HealthManager& health = *m_fight.Fighter(player).m_healthManager;
            health.m_CurrentHealth = health.m_FullHealth;
            m_fight.GiveEnergy(player);
        }
    }

    RealFight m_fight;
    Time::StepScope m_scope;
    int m_steps = 0;
};

}

static void StepARealFight(benchmark::State& state)
{
    Match match;
    const long before = CountAllocations();
    for (auto _ : state) match.Step();
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(CountAllocations() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(StepARealFight)->Unit(benchmark::kMicrosecond);

static void SaveARealFight(benchmark::State& state)
{
    Match match;
    DeterminismStateRing::Reset();
    int frame = 0;
    for (auto _ : state) DeterminismStateRing::Save(++frame);
    DeterminismStateRing::EndFreeze();
}
BENCHMARK(SaveARealFight)->Unit(benchmark::kMicrosecond);

/// Measures rewinding a match by eight steps, and computing and saving these steps again.
static void RollARealFightBack(benchmark::State& state)
{
    constexpr int depth = 8;
    Match match;
    DeterminismStateRing::Reset();
    for (int frame = 0; frame <= depth; ++frame) {
        match.Step();
        DeterminismStateRing::Save(frame);
    }
    DeterminismSyncTest::IsResimulating = true;
    for (auto _ : state) {
        StepsAgain::OnBeginEvent(DeterminismMode::FixedFrame);
        benchmark::DoNotOptimize(DeterminismStateRing::Restore(0));
        for (int frame = 1; frame <= depth; ++frame) {
            match.Step();
            DeterminismStateRing::Save(frame);
        }
        StepsAgain::OnEndEvent();
    }
    DeterminismSyncTest::IsResimulating = false;
    DeterminismStateRing::EndFreeze();
}
BENCHMARK(RollARealFightBack)->Unit(benchmark::kMicrosecond);

static void SetARealFightUp(benchmark::State& state)
{
    for (auto _ : state) RealFight fight;
}
BENCHMARK(SetARealFightUp)->Unit(benchmark::kMillisecond);
