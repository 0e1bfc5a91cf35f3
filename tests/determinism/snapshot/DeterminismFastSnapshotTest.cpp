/*
 * Saves object graphs in memory and checks that Restore writes the old values back into the same
 * objects. Begin starts a new snapshot, the Capture calls add roots, single fields or statics, and
 * the objects reached through their Ptr members are saved with them. The test types list their
 * members in Describe, which is what a snapshot knows of them. Other tests cover what is left out:
 * skipped members, frozen objects and definitions, as well as memory whose owner has gone.
 */
#include "determinism/snapshot/DeterminismFastSnapshot.h"
#include "engine/base/Fnv1a.h"

#include "engine/scene/SceneObject.h"
#include "support/FieldCoverage.h"

#include <gtest/gtest.h>

namespace {

struct Ability : HeapObject
{
    int stacks = 0;
    std::string name;
    Ptr<Ability> trigger;
    void Describe(Fields& f) override { MEMBERS(f, stacks, name, trigger); }
    void Add(Ptr<Ability> other) { stacks += other->stacks; }
};
// A plain value inside a vector, not a heap object. It adds no node of its own, but the Ptr in it
// is still followed.
struct Modifier
{
    std::string stat;
    Ptr<Ability> source;
    void Describe(Fields& f) { MEMBERS(f, stat, source); }
};
struct Details : HeapObject
{
    float health = 100.0f;
    std::vector<Ptr<Ability>> abilities;
    std::vector<Modifier> modifiers;
    std::array<bool, 3> usedCards{};
    std::map<std::string, int> counts;
    OrderedMap<int, std::vector<float>> timers;
    std::shared_ptr<std::string> clip;
    Action pending;
    int shown = 0;
    void Describe(Fields& f) override
    {
        MEMBERS(f, health, abilities, modifiers, usedCards, counts, timers, clip, pending);
        // A skipped member is left as it is by Restore and can't be captured by name either.
        SKIPPED(f, shown);
    }
};
struct Fighter : Component
{
    float stunSeconds = 0.0f;
    Ptr<Details> details;
    Ref<Fighter> opponent;
    void Describe(Fields& f) override { MEMBERS(f, stunSeconds, details, opponent); }
};

/// A state that is saved and restored as in a fight: no memory is freed in between.
class SavedState : public testing::Test
{
protected:
    Heap heap;
    DeterminismFastSnapshot snapshot;

    void Save(Described* root)
    {
        snapshot.Begin();
        snapshot.CaptureRoot("root", root);
    }
};

}

TEST_F(SavedState, PutsEveryKindOfMemberBackIntoTheSameObjects)
{
    Ptr<Details> details = heap.Make<Details>();
    Ptr<Ability> bleed = heap.Make<Ability>(), rage = heap.Make<Ability>(), queued = heap.Make<Ability>();
    bleed->trigger = rage;
    rage->trigger = bleed;
    details->abilities = {bleed, nullptr};
    // The text is too long for the buffer inside a string, so it needs memory of its own.
    details->modifiers = {{"damage, and a text that is longer than a short one", rage}};
    details->counts = {{"hits", 3}, {"blocks", 1}};
    details->timers = {{9, {1.0f, 2.0f}}, {4, {}}};
    details->clip = std::make_shared<std::string>("Headbutt");
    details->pending = {bleed, &Ability::Add, queued};
    details->usedCards = {false, true, false};
    auto clip = details->clip;
    queued->stacks = 7;
    rage->name = "Rage";

    Save(details.Get());
    // The four are details, bleed, rage and queued. bleed and rage point at each other, and rage
    // is also reached through the modifier, yet each is saved once.
    EXPECT_EQ(snapshot.NodeCount(), 4);

    // The second pass shows that restoring doesn't use the snapshot up.
    for (int i = 0; i < 2; ++i) {
        details->health = 0.0f;
        details->shown = 5;
        // The new ability isn't in the snapshot; the list must return to its old length and its
        // old pointers.
        details->abilities.assign(3, heap.Make<Ability>());
        details->modifiers.clear();
        details->counts = {{"hits", 4}, {"falls", 1}};
        details->timers.erase(9);
        details->timers[4].push_back(3.0f);
        details->clip = nullptr;
        details->pending = {};
        details->usedCards.fill(true);
        bleed->trigger = nullptr;
        rage->name.clear();
        queued->stacks = 0;

        snapshot.Restore();
        EXPECT_EQ(details->health, 100.0f);
        EXPECT_EQ(details->shown, 5);
        EXPECT_EQ(details->abilities, (std::vector<Ptr<Ability>>{bleed, nullptr}));
        ASSERT_EQ(details->modifiers.size(), 1u);
        EXPECT_EQ(details->modifiers[0].stat, "damage, and a text that is longer than a short one");
        EXPECT_EQ(details->modifiers[0].source->name, "Rage");
        EXPECT_EQ(details->counts, (std::map<std::string, int>{{"blocks", 1}, {"hits", 3}}));
        EXPECT_EQ(details->timers, (OrderedMap<int, std::vector<float>>{{9, {1.0f, 2.0f}}, {4, {}}}));
        // The same pointer comes back, not a new string with equal text.
        EXPECT_EQ(details->clip, clip);
        EXPECT_EQ(details->usedCards, (std::array{false, true, false}));
        EXPECT_EQ(bleed->trigger, rage);
        // Adds the 7 stacks of queued to bleed, which Restore has just set to 0. Had bleed been
        // left alone, the second pass would give 14.
        details->pending();
        EXPECT_EQ(bleed->stacks, 7); // this object was restored, although only a pending action refers to it
    }
}

TEST_F(SavedState, KeepsWhatItKnowsWhenItsHeapGoes)
{
    Ptr<Details> details = heap.Make<Details>();
    {
        // This heap ends before the restore, while details still points at its ability. The
        // snapshot has to keep that object usable, both for the write below and for its own.
        Heap cards;
        details->abilities = {cards.Make<Ability>()};
        Save(details.Get());
    }
    details->abilities[0]->name = "a text that would be written to freed memory";
    snapshot.Restore();
    EXPECT_EQ(details->abilities[0]->name, "");
}

TEST_F(SavedState, AMapThatKeepsItsKeysKeepsItsPlaces)
{
    Ptr<Details> details = heap.Make<Details>();
    details->counts = {{"hits", 3}};
    Save(details.Get());
    // A reference into the map stays valid only while its entry does. Restore must therefore
    // assign to entries whose keys are still there, instead of clearing and refilling the map.
    int& hits = details->counts["hits"];
    hits = 4;
    snapshot.Restore();
    EXPECT_EQ(hits, 3);
}

TEST_F(SavedState, ComponentsAreSavedAsRootsAndKnownByReference)
{
    auto& first = SceneObject::Create("p1").Add<Fighter>();
    auto& second = SceneObject::Create("p2").Add<Fighter>();
    first.opponent = second;
    first.details = second.details = heap.Make<Details>();
    snapshot.Begin();
    snapshot.CaptureRoot("p1", &first);
    snapshot.CaptureRoot("p2", &second);
    // Capturing a root twice or passing null adds nothing, so three nodes remain: two fighters and
    // the Details they share.
    snapshot.CaptureRoot("p1", &first);
    snapshot.CaptureRoot("nobody", nullptr);
    EXPECT_EQ(snapshot.NodeCount(), 3);

    first.stunSeconds = second.stunSeconds = 1.0f;
    first.details->health = 5.0f;
    first.opponent = nullptr;
    // Restore still writes to this fighter after its destruction, so its memory must last through
    // the frame below. Its fields and the reference to it come back, but the object stays
    // destroyed.
    second.Object().DestroyNow();
    // a frame frees the memory of destroyed objects, except of those that a snapshot may still restore
    Loop::Frame(0.02f);
    snapshot.Restore();
    EXPECT_EQ(first.stunSeconds, 0.0f);
    EXPECT_EQ(second.stunSeconds, 0.0f);
    EXPECT_EQ(first.details->health, 100.0f);
    EXPECT_TRUE(first.opponent.IsDestroyed());
}

TEST_F(SavedState, HoldsNamedMembersAndStatics)
{
    struct Hub
    {
        // A local class can't have static data members, so these functions hold them and return
        // references.
        static int& Round()
        {
            static int round = 1;
            return round;
        }
        static Ptr<Ability>& Running()
        {
            static Ptr<Ability> running;
            return running;
        }
        static void DescribeStatics(Fields& f)
        {
            f("round", Round());
            f("running", Running());
        }
    };
    Ptr<Details> details = heap.Make<Details>();
    Hub::Running() = heap.Make<Ability>();
    snapshot.Begin();
    // "nothing" doesn't exist and "shown" is skipped, so both are reported while the other two are
    // saved. A null object, as in the next line, isn't reported.
    snapshot.CaptureFields("level", details.Get(), {"health", "nothing", "counts", "shown"});
    snapshot.CaptureFields("nobody", nullptr, {"health"});
    snapshot.CaptureStatic("krn", StaticsOf<Hub>(), "running");
    snapshot.CaptureStatic("krn", StaticsOf<Hub>(), "timer");
    EXPECT_EQ(snapshot.Unrestorable(),
              (std::vector<std::string>{"level.nothing (no such field)", "level.shown (no such field)",
                                        "krn.timer (no such static)"}));

    details->health = 1.0f;
    details->usedCards.fill(true);
    Hub::Running()->stacks = 3;
    Hub::Round() = 2;
    snapshot.Restore();
    EXPECT_EQ(details->health, 100.0f);
    // Not among the captured names, so the change stays, as it does for Round below.
    EXPECT_TRUE(details->usedCards[0]);
    // Capturing a static pointer also saves the object it points to.
    EXPECT_EQ(Hub::Running()->stacks, 0);
    EXPECT_EQ(Hub::Round(), 2);

    snapshot.Begin();
    snapshot.CaptureStatics("krn", StaticsOf<Hub>());
    Hub::Round() = 3;
    snapshot.Restore();
    // Now that all statics are captured, Round goes back from 3 to 2, its value at the time of
    // this capture.
    EXPECT_EQ(Hub::Round(), 2);
}

TEST_F(SavedState, LeavesFrozenObjectsOutUntilOneChanges)
{
    Ptr<Details> details = heap.Make<Details>();
    Ptr<Ability> basic = heap.Make<Ability>(), beneath = heap.Make<Ability>();
    details->abilities = {basic};
    basic->trigger = beneath;

    DeterminismFastSnapshot::FreezeSet set;
    // With no objects to hash, the result is the starting value of FNV-1a.
    EXPECT_EQ(snapshot.HashFrozen(set), Fnv1a::Offset64);
    EXPECT_TRUE(set.Add(basic.Get()));
    EXPECT_FALSE(set.Add(basic.Get()));
    EXPECT_FALSE(set.Add(nullptr));
    EXPECT_EQ(set.Count(), 1);
    uint64_t baseline = snapshot.HashFrozen(set);
    EXPECT_EQ(snapshot.NodeCount(), 0);

    Save(details.Get());
    // Only details is saved. beneath isn't frozen itself, but it can be reached only through
    // basic, which is left out.
    EXPECT_EQ(snapshot.NodeCount(), 1);
    basic->stacks = 2;
    snapshot.Restore();
    EXPECT_EQ(basic->stacks, 2);
    // Restore doesn't undo changes to a frozen object, so comparing hashes is the way to notice
    // them. The hash depends on values alone: putting the old one back gives the baseline again,
    // and a change in beneath counts too.
    EXPECT_NE(snapshot.HashFrozen(set), baseline);
    basic->stacks = 0;
    EXPECT_EQ(snapshot.HashFrozen(set), baseline);
    beneath->name = "other";
    EXPECT_NE(snapshot.HashFrozen(set), baseline);

    set.SetFrozen(false);
    Save(details.Get());
    EXPECT_EQ(snapshot.NodeCount(), 3);
}

TEST_F(SavedState, NeverEntersDefinitionsButTheirCopies)
{
    Heap definitions;
    Ptr<Ability> original = definitions.Make<Ability>();
    definitions.Freeze();
    Ptr<Details> details = heap.Make<Details>();
    details->abilities = {original, heap.Copy(original)};
    Save(details.Get());
    // The two are details and the copy; the original on the frozen heap is passed by.
    EXPECT_EQ(snapshot.NodeCount(), 2);
}

TEST_F(SavedState, LacksNoMemberOfAnyObjectThatIsMadeOnAHeap)
{
    // Checked first because an empty list of classes would have no forgotten members either.
    EXPECT_GT(MadeClass::All().size(), 5u);
    EXPECT_EQ(ForgottenMembers(), std::vector<std::string>());
}
