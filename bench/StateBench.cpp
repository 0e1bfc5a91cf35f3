/*
 * Measures the time, and partly the allocations, of saving, restoring and hashing the state of a
 * fight. Two benchmarks share a made-up graph of 2,000 cards that a snapshot walks from its root.
 * The ring benchmark instead fills the global fighter references and then saves and restores
 * numbered frames. The last one feeds named values to a writer and takes their hash.
 */
#include "Allocations.h"
#include "determinism/snapshot/DeterminismFastSnapshot.h"
#include "determinism/snapshot/DeterminismStateRing.h"
#include "determinism/snapshot/FightStateWriter.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/replay/FightInRuns.h"

#include <benchmark/benchmark.h>

namespace {

struct Card : HeapObject
{
    int id = 0;
    bool isUsed = false;
    float energy = 0.0f;
    int tier = 0;
    Vec3 place{0.0f};
    float coolDownSeconds = 0.0f;
    std::string move = "Diving Headbutt";
    Ptr<Card> link;
    std::vector<Ptr<Card>> excluded;
    void Describe(Fields& f) override
    {
        MEMBERS(f, id, isUsed, energy, tier, place, coolDownSeconds, move, link, excluded);
    }
};

/// 2,000 objects with nine members each, all of which belong to one list.
struct Deck : HeapObject
{
    std::vector<Ptr<Card>> cards;
    void Describe(Fields& f) override { MEMBERS(f, cards); }
};
struct Fight
{
    Heap heap;
    Ptr<Deck> deck = heap.Make<Deck>();
    DeterminismFastSnapshot snapshot;

    Fight()
    {
        for (int i = 0; i < 2000; ++i) deck->cards.push_back(heap.Make<Card>());
        // A second loop is needed because a link can point forward: card 1 links to card 7, which
        // must exist by then.
        for (int i = 0; i < 2000; ++i) {
            // 7 and 2000 share no factor, so each card is the target of exactly one link. Card 300
            // links to card 2100 % 2000 = 100, and card 0 links to itself.
            deck->cards[i]->link = deck->cards[i * 7 % 2000];
            if (i % 4 == 0) deck->cards[i]->excluded = {deck->cards[0], deck->cards[i]};
        }
    }
    void Save()
    {
        snapshot.Begin();
        snapshot.CaptureRoot("deck", deck.Get());
    }
};

}

static void SaveAFight(benchmark::State& state)
{
    Fight fight;
    // One save runs before the count starts, so what only a first save allocates stays out of the
    // result.
    fight.Save();
    long before = CountAllocations();
    for (auto _ : state) fight.Save();
    long allocations = CountAllocations() - before;
    state.counters["values"] = fight.snapshot.ValueCount();
    state.counters["allocations"] = static_cast<double>(allocations);
}
BENCHMARK(SaveAFight)->Unit(benchmark::kMicrosecond);

static void RestoreAFight(benchmark::State& state)
{
    Fight fight;
    fight.Save();
    for (auto _ : state) fight.snapshot.Restore();
}
BENCHMARK(RestoreAFight)->Unit(benchmark::kMicrosecond);

/// Measures saving and restoring two figures of 70 joints each.
static void SaveAndRestoreTheRing(benchmark::State& state)
{
    // The list holds the addresses of the two static references, so the assignment below changes
    // the globals themselves.
    for (Ref<ControlsScript>* fighter : {&KRN::p1ControlsScript, &KRN::p2ControlsScript}) {
        *fighter = SceneObject::Create("fighter").Add<ControlsScript>();
        SceneObject* joint = &(*fighter)->Object();
        // Each new joint becomes the parent of the next, which makes one chain 70 deep and not 70
        // siblings.
        for (int i = 0; i < 70; ++i) joint = &SceneObject::Create("joint", joint);
    }
    FightInRuns::Install();
    DeterminismStateRing::Reset();
    int frame = 0;
    while (frame < DeterminismStateRing::Size) DeterminismStateRing::Save(++frame);
    // The ring has taken frames 1 to Size by now, so the count covers only saves that follow a
    // full round.
    long before = CountAllocations();
    for (auto _ : state) {
        DeterminismStateRing::Save(++frame);
        benchmark::DoNotOptimize(DeterminismStateRing::Restore(frame));
    }
    long allocations = CountAllocations() - before;
    state.counters["allocations"] = static_cast<double>(allocations);
    DeterminismStateRing::EndFreeze();
}
BENCHMARK(SaveAndRestoreTheRing)->Unit(benchmark::kMicrosecond);

static void HashAFrame(benchmark::State& state)
{
    FightStateWriter writer;
    for (auto _ : state) {
        writer.Reset();
        // Two fighters with 13 names each give 26 floats; with the 20 integers and 8 strings
        // below, one hash covers 54 values. Joining the names is part of the measured time.
        for (const char* fighter : {"p1", "p2"})
            for (const char* name : {".x", ".y", ".z", ".stun", ".parry", ".life", ".health", ".energy", ".hForce",
                                     ".physV", ".physH", ".clipT", ".storedT"})
                writer.Add(std::string(fighter) + name, 1.5f);
        for (int i = 0; i < 20; ++i) writer.Add("state", i);
        for (int i = 0; i < 8; ++i) writer.Add("move", "Headbutt");
        benchmark::DoNotOptimize(writer.Hash());
    }
}
BENCHMARK(HashAFrame)->Unit(benchmark::kMicrosecond);
