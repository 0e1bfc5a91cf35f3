/*
 * Builds a two-player fight on the hub, drives it by drawn frames or by bare fixed steps, and
 * hands out its state as hashes or snapshot roots. The constructor schedules the round, the round
 * leads to BeginFight, and until that marks the fight live the fighters ignore their input. From
 * then on a fixed update moves a fighter and may call TakeHit on the opponent, which starts both a
 * timed stun and a GetUp routine. The hub, controllers and live flag are reached through statics
 * of KRN and DeterminismMode, so the destructor has to end the fight and destroy its objects.
 */
#include "determinism/ToyFight.h"

#include "determinism/services/Det.h"
#include "determinism/services/DeterminismMode.h"
#include "determinism/services/FixedStepCoroutines.h"
#include "determinism/snapshot/FightStateWriter.h"
#include "determinism/snapshot/IDeterminismSnapshot.h"
#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/StepRoutine.h"
#include "engine/scene/Time.h"
#include "fight/engine/GlobalInfo.h"
#include "fight/engine/KRN.h"
#include "fight/input/InputController.h"
#include "fight/input/KRNController.h"

#include <algorithm>
#include <cmath>

namespace {

/// Thrown back, then up again with a little strength regained.
struct GetUp : StepRoutine
{
    Ref<ToyFighter> fighter;
    int wobbles = 0;

    explicit GetUp(Ref<ToyFighter> owner) : fighter(owner) {}
    Wait Step() override
    {
        ROUTINE_BEGIN;
        // The jolt isn't clamped: from 1.4 a draw of 0.5 gives 1.9, and x stays outside the ring
        // until DoFixedUpdate clamps it after the stun.
        fighter->x += Det::Rng().Range(-0.5f, 0.5f);
        // The count is a member named in Describe, so how far the routine has come belongs to its
        // described state. Three waits of 0.05 s ask for 0.15 s in all, half of the 0.3 s stun.
        for (wobbles = 0; wobbles < 3; ++wobbles) {
            ROUTINE_WAIT(Seconds(0.05f));
            fighter->x += 0.1f * Det::Math().Sin(Det::Clock().Time());
        }
        fighter->health += 1.0f;
        ROUTINE_END;
    }
    void Describe(Fields& f) override
    {
        StepRoutine::Describe(f);
        MEMBERS(f, fighter, wobbles);
    }
};

/// The intro: the round, and on its frame the fight.
struct Referee : Component
{
    void BeginRound()
    {
        KRN::OnRoundBegins(1);
        // If the scheduler takes the call, BeginFight comes later from there; if it declines, the
        // fight has to begin here or it would never go live.
        if (!Det::Scheduler().TryDeferToFightLiveFrame("BeginFight", {this, &Referee::BeginFight})) BeginFight();
    }
    void BeginFight()
    {
        KRN::gameRunning = true;
        DeterminismMode::SetFightIsLive(true);
    }
};

}

void ToyFighter::DoFixedUpdate()
{
    const KRNController* input = KRN::GetController(playerNum);
    if (!DeterminismMode::FightIsLive() || isStunned) return;
    // Reference 0 is the walk axis because AddPlayer passes it first. At x = 1.45 an axis of 0.8
    // would give 1.53, which is held at 1.5.
    x = std::clamp(x + 0.1f * input->GetAxis(input->GetInputReferences()[0]), -1.5f, 1.5f);
    // Reach is measured after this fighter's own move. The starting places 0 and 1 are within it;
    // the two ends of the ring, 3 apart, are not.
    if (input->GetButtonDown(ButtonPress::Button5) && std::abs(x - opponent->x) < 2.0f) opponent->TakeHit();
}

void ToyFighter::TakeHit()
{
    // Damage and the jolt in GetUp draw from the same generator, so one draw more or less here
    // shifts the ones that follow.
    health -= static_cast<float>(Det::Rng().Range(1, 4));
    ++hits;
    isStunned = true;
    Det::Scheduler().Schedule(this, "ResetStun", {this, &ToyFighter::ResetStun}, 0.3f);
    Det::StartCoroutine(this, heap->Make<GetUp>(this), "GetUp");
}
void ToyFighter::ResetStun() { isStunned = false; }

void ToyFighter::DeterminismWriteState(FightStateWriter& writer, const std::string& prefix) const
{
    if (isBroken) Ref<ToyFighter>()->ResetStun();
    // The prefix keeps the lines of the two fighters apart. The hit count isn't written, so it
    // shows up only through Describe.
    writer.Add(prefix + ".x", x);
    writer.Add(prefix + ".health", health);
    writer.Add(prefix + ".stunned", isStunned);
}

void ToyFighter::Describe(Fields& f)
{
    ControlsScript::Describe(f);
    MEMBERS(f, x, health, hits, isStunned, isBroken, opponent);
    SKIPPED(f, heap);
}

ToyFight::ToyFight()
{
    Random::Start(1); // the same inputs in every test run
    KRN::config = std::make_shared<GlobalInfo>();
    m_hub = SceneObject::Create("Fight").Add<KRN>();
    AddPlayer(1);
    AddPlayer(2);
    DeterminismMode::OnFightSetupBegin();
    p1 = SceneObject::Create("p1").Add<ToyFighter>();
    p2 = SceneObject::Create("p2").Add<ToyFighter>();
    p1->opponent = p2;
    p2->opponent = p1;
    p2->x = 1.0f;
    // Both are needed before the fight goes live: playerNum picks the controller in DoFixedUpdate,
    // and TakeHit makes its routine on the heap.
    for (Ref<ToyFighter> fighter : {p1, p2}) fighter->heap = &m_heap, fighter->playerNum = fighter == p1 ? 1 : 2;
    KRN::p1ControlsScript = p1;
    KRN::p2ControlsScript = p2;
    auto& referee = m_hub->Object().Add<Referee>();
    // At the default 0.02 s a frame, the round is about ten drawn frames away.
    Det::Scheduler().Schedule(&referee, "BeginRound", {&referee, &Referee::BeginRound}, 0.2f);
}

ToyFight::~ToyFight()
{
    // The end is announced while fighters and hub still exist. Members are destroyed after this
    // body, so m_heap outlives the fighters that point to it.
    KRN::FireGameEnds(nullptr, nullptr);
    for (SceneObject* object : {&p1->Object(), &p2->Object(), &m_hub->Object()}) object->DestroyNow();
}

void ToyFight::AddPlayer(int player)
{
    auto& controller = m_hub->Object().Add<KRNController>();
    (player == 1 ? KRN::p1Controller : KRN::p2Controller) = &controller;
    auto& person = m_hub->Object().Add<InputController>();
    controller.SetHumanController(&person);
    controller.SetPlayer(player);
    Ptr<InputReferences> walk = m_heap.Make<InputReferences>(), hit = m_heap.Make<InputReferences>();
    walk->inputButtonName = "P" + std::to_string(player) + "Horizontal";
    hit->inputType = InputType::Button;
    hit->inputButtonName = "P" + std::to_string(player) + "Button5";
    hit->engineRelatedButton = ButtonPress::Button5;
    controller.Initialize({walk, hit});
    // Each call draws anew, so two reads of the same axis don't agree.
    person.getAxis = person.getAxisRaw = [](auto&) { return Random::Range(-1.0f, 1.0f); };
    person.getButton = [](auto&) { return Random::Value() < 0.2f; };
    controller.IsControlScriptReady = true;
}

void ToyFight::RunFrames(int count, float seconds)
{
    for (int i = 0; i < count; ++i) Loop::Frame(seconds);
}

std::vector<uint64_t> ToyFight::RunSteps(int count)
{
    std::vector<uint64_t> hashes;
    FightStateWriter writer;
    Time::StepScope scope;
    for (int i = 0; i < count; ++i) {
        // Entry i is the state after step i + 1; the state before the first step has no hash, and
        // a count of 0 gives an empty list.
        m_hub->DeterminismRunFixedStep();
        DeterminismMode::SyncTestFillWriter(writer);
        hashes.push_back(writer.Hash());
    }
    return hashes;
}

void ToyFight::Capture(IDeterminismSnapshot& snapshot)
{
    snapshot.CaptureRoot("p1", p1.Get());
    snapshot.CaptureRoot("p2", p2.Get());
    // Both players use the same two root names, so the order, player 1 first, is what tells them
    // apart.
    for (int player : {1, 2}) {
        snapshot.CaptureRoot("ctrl", KRN::GetController(player));
        snapshot.CaptureRoot("person", KRN::GetController(player)->GetHumanController());
    }
    snapshot.CaptureRoot("rng", DeterminismMode::Rng.get());
    snapshot.CaptureRoot("scheduler", DeterminismMode::Scheduler.get());
    snapshot.CaptureStatics("fixedStepCoroutines", StaticsOf<FixedStepCoroutines>());
}
