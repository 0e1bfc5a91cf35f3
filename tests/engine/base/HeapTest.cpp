/*
 * Copies an object from one heap to another and checks which pointers lead to new objects and
 * which still lead to the old ones. Fields marked as Owned are copied along with their object;
 * other pointers are redirected if their target was copied too, and otherwise kept. The small
 * classes cover lists, records, a derived class and a null entry.
 */
#include "engine/base/Fields.h"

#include <gtest/gtest.h>

namespace {

struct SomeAsset : HeapObject
{
    int power = 1;
    void Describe(Fields& f) override { MEMBERS(f, power); }
};
struct HitBox : HeapObject
{
    Ptr<HitBox> partner;
    void Describe(Fields& f) override { MEMBERS(f, partner); }
};
struct BigHitBox : HitBox
{
    float radius = 2.0f;
    void Describe(Fields& f) override
    {
        HitBox::Describe(f);
        MEMBERS(f, radius);
    }
};
struct Counter // a record without a base class
{
    Ptr<HitBox> answer;
    void Describe(Fields& f) { f("answer", answer).Owned(); }
};
struct Move : HeapObject
{
    std::vector<Ptr<HitBox>> hitBoxes;
    std::vector<Counter> counters;
    Ptr<SomeAsset> asset;
    int unlisted = 0;
    void Describe(Fields& f) override
    {
        f("hitBoxes", hitBoxes).Owned();
        MEMBERS(f, counters, asset);
        SKIPPED(f, unlisted);
    }
};

}

TEST(Heap, CopiesAnObjectWithAllThatItOwns)
{
    Heap assets, fight;
    Ptr<Move> original = assets.Make<Move>();
    original->asset = assets.Make<SomeAsset>();
    original->hitBoxes = {assets.Make<HitBox>(), assets.Make<BigHitBox>(), nullptr};
    original->hitBoxes[0]->partner = original->hitBoxes[1];
    // The second counter shares a hit box with the list; it must be copied once, not twice.
    original->counters = {{assets.Make<HitBox>()}, {original->hitBoxes[0]}};
    original->unlisted = 5;

    Ptr<Move> copy = fight.Copy(fight.Copy(original)); // copies can be copied
    // Each of the two copies has four objects: the move, two hit boxes and the first counter's
    // answer. The asset isn't owned and the null entry adds nothing.
    EXPECT_EQ(fight.Count(), 8u);
    EXPECT_EQ(copy->asset, original->asset);
    // A heap copy takes skipped fields along.
    EXPECT_EQ(copy->unlisted, 5);
    ASSERT_EQ(copy->hitBoxes.size(), 3u);
    EXPECT_NE(copy->hitBoxes[1], original->hitBoxes[1]);
    EXPECT_TRUE(dynamic_cast<BigHitBox*>(copy->hitBoxes[1].Get()));
    EXPECT_EQ(copy->hitBoxes[0]->partner, copy->hitBoxes[1]);
    EXPECT_NE(copy->counters[0].answer, original->counters[0].answer);
    EXPECT_EQ(copy->counters[1].answer, copy->hitBoxes[0]);
    EXPECT_NE(copy->Serial(), original->Serial());
}
