// The form in which states are written, and what counts as a difference.
#include "determinism/proof/StateLines.h"

#include "determinism/proof/DeterminismStateWalker.h"
#include "engine/scene/SceneObject.h"

#include <gmock/gmock.h>

using StateLines::Lines;
using testing::ElementsAre;
using testing::Optional;

namespace {

// A node with one owned pointer, enough to build both a ring and a chain deeper than the walker
// follows.
struct Link : HeapObject
{
    int number = 0;
    Ptr<Link> next;
    void Describe(Fields& f) override { MEMBERS(f, number, next); }
};

// Holds one member for each form of line the walker test expects, including values that plain
// decimal text would blur, such as a negative zero.
struct Sample : Component
{
    float small = 0.1f;
    double large = 0.1;
    // The negative zero prints as 0, and only its bits, 80000000, keep the sign.
    Vec2 place{1.5f, -0.0f};
    std::string text = "two\nlines";
    // Given with b first, but std::map goes through its keys in order, so the line for a comes
    // first.
    std::map<std::string, uint8_t> counts{{"b", 2}, {"a", 255}};
    std::vector<Ptr<Link>> links;
    Ref<SceneObject> target;
    Ref<SceneObject> lost;
    Action next;
    // Named as skipped, so no line for it appears among those expected below.
    int cache = 0;

    // Does nothing; it only gives the delegate a method with two arguments to bind.
    void Add(int first, int second) {}
    void Describe(Fields& f) override
    {
        MEMBERS(f, small, large, place, text, counts, links, target, lost, next);
        SKIPPED(f, cache);
    }
};

}

TEST(DeterminismStateWalker, WritesEachMemberInALineThatSaysItAll)
{
    Heap heap;
    Ptr<Link> one = heap.Make<Link>(), other = heap.Make<Link>();
    // The two links form a ring, so a walker that didn't remember what it had visited would never
    // come to an end.
    one->next = other;
    other->next = one;
    auto& sample = SceneObject::Create("sample").Add<Sample>();
    sample.links = {other, one, nullptr};
    sample.target = SceneObject::Create("goal");
    SceneObject& lost = SceneObject::Create("lost");
    sample.lost = lost;
    // The reference still names an object that has been destroyed, which is written as "gone" and
    // so stays distinct from null.
    lost.DestroyNow();
    sample.next = {&sample, &Sample::Add, 3, -1};

    DeterminismStateWalker walker;
    walker.KeepLines = true;
    walker.CaptureRoot("s", &sample);
    // Objects are numbered as they are first reached: the sample is 1, then other is 2 through
    // links[0], one is 3 through its next, and the goal is 4. Meeting one of them again gives only
    // a ref to its number, which closes the ring at ref#2. The last line is matched by its
    // beginning alone.
    EXPECT_THAT(walker.Lines(),
                ElementsAre("s=#1:(anonymous namespace)::Sample", "s.small=0.1/3dcccccd",
                            "s.large=0.1/3fb999999999999a", "s.place=1.5/3fc00000,0/80000000", "s.text=\"two\\nlines\"",
                            "s.counts.n=2", "s.counts[\"a\"]=255", "s.counts[\"b\"]=2", "s.links.n=3",
                            "s.links[0]=#2:(anonymous namespace)::Link", "s.links[0].number=0",
                            "s.links[0].next=#3:(anonymous namespace)::Link", "s.links[0].next.number=0",
                            "s.links[0].next.next=ref#2", "s.links[1]=ref#3", "s.links[2]=null", "s.target=@goal#4",
                            "s.lost=gone", testing::StartsWith("s.next=delegate:@sample.")));

    const uint64_t hash = walker.Hash();
    // The numbering and the hash must both start over, or walking the same unchanged object again
    // would give another hash.
    walker.Reset();
    walker.CaptureRoot("s", &sample);
    EXPECT_EQ(walker.Hash(), hash);
    walker.Reset();
    // Only a bound argument changes, from -1 to -2, and that must be enough to change the hash.
    sample.next = {&sample, &Sample::Add, 3, -2};
    walker.CaptureRoot("s", &sample);
    EXPECT_NE(walker.Hash(), hash);
}

TEST(DeterminismStateWalker, GoesOnlySoFar)
{
    Heap heap;
    Ptr<Link> first = heap.Make<Link>();
    // Puts ten links in front of the first, a chain of eleven, which is longer than the walker
    // will follow.
    for (int i = 0; i < 10; ++i) {
        Ptr<Link> before = heap.Make<Link>();
        before->next = first;
        first = before;
    }
    auto& sample = SceneObject::Create("sample").Add<Sample>();
    sample.links = {first};
    DeterminismStateWalker walker;
    walker.KeepLines = true;
    walker.CaptureRoot("s", &sample);
    // The sample is 1 and links[0] is 2, so the sixth next is 8. It still gets its number, but the
    // walk stops there.
    EXPECT_THAT(walker.Lines(), testing::Contains("s.links[0].next.next.next.next.next.next=#8(depth)"));

    sample.links.assign(600, nullptr);
    walker.Reset();
    walker.CaptureFields("s", &sample, {"links", "lynx"});
    // One line for the size, 512 elements, one line for the cap and one for the unknown field make
    // 515. The size line still tells the true 600.
    EXPECT_EQ(walker.LineCount(), 512 + 3);
    EXPECT_EQ(walker.Lines().front(), "s.links.n=600");
    EXPECT_EQ(walker.Lines()[513], "s.links[..]=(cap)");
    EXPECT_EQ(walker.Lines()[514], "s.lynx=(no such field)");
}

TEST(StateLines, NameTheFirstDifference)
{
    const struct
    {
        Lines first, second;
        // Empty where the two lists are alike.
        std::optional<std::string> difference;
    } cases[] = {
        {{"a=1", "b=2"}, {"a=1", "b=2"}, std::nullopt},
        {{"a=1", "b=2=3"}, {"a=1", "b=2=4"}, "b=2=3|2=4"},
        {{"a=1", "b=2"}, {"a=1", "c=2"}, "line#1 b=2 | c=2"},
        {{"a=1"}, {"a=1", "b=2"}, "lineCount 1|2"},
    };
    for (const auto& [first, second, difference] : cases) EXPECT_EQ(StateLines::FirstDiff(first, second), difference);

    FightStateWriter before, after;
    for (FightStateWriter* writer : {&before, &after}) writer->Add("round", 1);
    before.Add("p1.x", 1.5f);
    after.Add("p1.x", 2.0f);
    EXPECT_EQ(StateLines::FirstDiff(before.Fields(), after.Fields()), "p1.x=1.5/3fc00000|2/40000000");
    // Lists of writer fields are compared by name and value like lines, but a difference in length
    // is reported as a count of fields.
    EXPECT_EQ(StateLines::FirstDiff({}, after.Fields()), "fieldCount 0|2");
}

TEST(StateLines, LetBonesOffThatAreAHairAway)
{
    const std::string bone = "p1.bone[Head].pos=1/3f800000,2/40000000";
    const struct
    {
        std::string first, second;
        // Whether the comparison gives a value at all. Identical lines give none either, as there
        // is no difference to let off.
        bool isLetOff;
    } cases[] = {
        {bone, "p1.bone[Head].pos=1.0000001/3f800001,2/40000000", true},
        {bone, "p1.bone[Head].pos=1.001/3f8020c5,2/40000000", false},
        {bone, "p1.bone[Head].pos=NaN/7fc00000,2/40000000", false},
        {bone, "p1.bone[Head].pos=1/3f800000", false},
        {bone, "p1.bone[Hand].pos=1.0000001/3f800001,2/40000000", false},
        {bone, "p1.bone[Head].pos=null", false},
        {"p1.animator.figure.speed=1/3f800000", "p1.animator.figure.speed=1.0000001/3f800001", false},
        {bone, bone, false},
    };
    for (const auto& [first, second, isLetOff] : cases)
        EXPECT_EQ(StateLines::BonesOnlyWithinTolerance({first}, {second}).has_value(), isLetOff) << second;
    // Lists of different lengths are not let off, even when the lines they share are identical.
    EXPECT_FALSE(StateLines::BonesOnlyWithinTolerance({bone}, {bone, bone}));
}
