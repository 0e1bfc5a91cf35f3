/*
 * Describes small classes through their Describe methods and checks the tables built from them. A
 * table belongs to a class, not to an object, so the tests look up a field there and then ask it
 * for its address within a given object. Copying, reading from text, searching for references and
 * splitting into memory blocks all work from such tables. Static members take the same path, with
 * Statics() in place of an object.
 */
#include "engine/base/Fields.h"

#include "engine/base/Curve.h"
#include "engine/base/EnumTable.h"
#include "support/FieldCoverage.h"

#include <gmock/gmock.h>

namespace {

enum class Stance : int
{
    Standing,
    Down
};
// Gives the texts by which a stance is read. The table is a static, so the reference stays valid
// after the return.
const EnumTable& NamesOf(Stance)
{
    static const EnumTable names{{"Standing", 0}, {"Down", 1}};
    return names;
}

struct Hit
{
    float damage = 1.0f;
    Ref<Tracked> target;
    void Describe(Fields& f) { MEMBERS(f, damage, target); }
};

struct Base : HeapObject
{
    int number = 0;
    // The field can also be found by the key "nr", apart from its name.
    void Describe(Fields& f) override { f("number", number).Key("nr"); }
};
struct Derived : Base
{
    Stance stance = Stance::Standing;
    Vec3 place{0.0f};
    Color color;
    std::vector<Hit> hits;
    int cache = 0;
    void Describe(Fields& f) override
    {
        // The base comes first, which puts "number" at index 0 of the table.
        Base::Describe(f);
        MEMBERS(f, stance);
        // Methods may stand among the members, but they are looked up with FindMethod and aren't
        // counted as fields.
        MEMBERS(f, place, color, hits, &Derived::Rest, &Derived::Move);
        SKIPPED(f, cache);
    }
    void Rest() { stance = Stance::Down; }
    void Move(const Vec3& to, int steps) { place = to, number = steps; }
};

}

TEST(Fields, ListsTheBaseFirstAndReachesTheMembersOfEveryObjectOfTheClass)
{
    Derived first, second;
    const FieldTable& table = FieldsOf(first);
    EXPECT_EQ(&table, &FieldsOf(second));
    // These are number, stance, place, color, hits and cache: a skipped field is still in the
    // table.
    ASSERT_EQ(table.All().size(), 6u);
    EXPECT_EQ(table.All()[0].name, "number");
    EXPECT_EQ(table.FindKey("nr"), &table.All()[0]);
    second.number = 5;
    second.hits.resize(2);
    second.cache = 9;
    CopyFields(table, static_cast<Described*>(&first), static_cast<Described*>(&second));
    EXPECT_EQ(first.number, 5);
    EXPECT_EQ(first.hits.size(), 2u);
    // The skipped field keeps its own value, although the other object holds 9.
    EXPECT_EQ(first.cache, 0);
    EXPECT_EQ(table.Find("color")->In(static_cast<Described*>(&first)), &first.color);
    EXPECT_TRUE(table.FindMethod("Rest")->Call(first, {}));
    EXPECT_EQ(first.stance, Stance::Down);
}

TEST(Fields, MethodsTakeTheArgumentsThatTheyWant)
{
    Derived object;
    const Method& move = *FieldsOf(object).FindMethod("Move");
    const Argument arguments[] = {Vec3(1.0f, 2.0f, 3.0f), 4, "more than it wants"};
    // One argument is too few for Move, and the last two begin with a number where a Vec3 is
    // wanted. A refused call leaves the object as it was.
    EXPECT_FALSE(move.Call(object, std::span(arguments).first(1)));
    EXPECT_FALSE(move.Call(object, std::span(arguments).last(2)));
    EXPECT_EQ(object.number, 0);
    EXPECT_TRUE(move.Call(object, arguments));
    EXPECT_EQ(object.number, 4);
    EXPECT_EQ(object.place.y, 2.0f);
}

TEST(Fields, ReadsValuesAsLayoutsWriteThem)
{
    Derived object;
    const FieldTable& table = FieldsOf(object);
    auto set = [&](const char* field, const char* text) {
        const Field* found = table.Find(field);
        return SetFromText(*found->type, found->In(static_cast<Described*>(&object)), text);
    };
    EXPECT_TRUE(set("stance", "Down"));
    EXPECT_TRUE(set("place", "1,-2.5,3"));
    EXPECT_TRUE(set("color", "FF000080"));
    EXPECT_EQ(object.stance, Stance::Down);
    EXPECT_EQ(object.place, Vec3(1, -2.5f, 3));
    // The last two hex digits are alpha: 0x80 is 128, and 128 / 255 is about 0.502.
    EXPECT_NEAR(object.color.a, 0.5f, 0.01f);
    // Refused are an unknown name, too few or too many numbers, one that isn't finite, a color
    // that isn't hex, trailing letters, an empty text, and a number beyond the range of int.
    for (auto [field, text] : {std::pair{"stance", "Flying"},
                               {"place", "1,2"},
                               {"place", "1,2,3,4"},
                               {"place", "1,nan,3"},
                               {"color", "red"},
                               {"number", "12x"},
                               {"number", ""},
                               {"number", "99999999999"}})
        EXPECT_FALSE(set(field, text)) << field << " = " << text;
}

TEST(Fields, FindsReferencesInsideRecordsAndLists)
{
    Derived object;
    object.hits.resize(3);
    int count = 0;
    for (const Field& field : FieldsOf(object).All())
        if (!field.isSkipped)
            ForEachRef(*field.type, field.In(static_cast<Described*>(&object)), [&](AnyRef&) { ++count; });
    // Each of the three hits has one reference, its target.
    EXPECT_EQ(count, 3);
}

TEST(Fields, AForgottenMemberIsFound)
{
    struct Forgetful : Base
    {
        int listed = 1;
        int forgotten = 2;
        void Describe(Fields& f) override
        {
            Base::Describe(f);
            MEMBERS(f, listed);
        }
    };
    // A skipped member counts as mentioned, so cache isn't reported.
    EXPECT_EQ(ForgottenBytes<Derived>(), std::vector<size_t>());
    EXPECT_EQ(ForgottenBytes<Forgetful>().size(), sizeof(int));
}

TEST(Fields, AreTakenApartIntoWhatIsCopiedAsMemoryAndWhatIsNot)
{
    struct Mixed : HeapObject
    {
        int first = 0;
        float second = 0.0f;
        std::array<Ptr<Base>, 2> pair;
        std::string text;
        Vec3 place{0.0f};
        Curve curve;
        int skipped = 0;
        int last = 0;
        void Describe(Fields& f) override
        {
            // The members are listed out of order on purpose: the blocks below follow their places
            // in memory, not this list.
            MEMBERS(f, last, first, second, pair, text, place, curve);
            SKIPPED(f, skipped);
        }
    };
    Mixed object;
    const StateLayout& layout = FieldsOf(object).Layout();
    ASSERT_EQ(layout.plain.size(), 3u);
    // Neighbours are joined into one block, here first, second and pair. The text, the curve and
    // the skipped number each end a block, which leaves place and last on their own.
    EXPECT_EQ(layout.plain[0].size, sizeof(int) + sizeof(float) + sizeof object.pair);
    EXPECT_EQ(layout.plain[1].size, sizeof(Vec3));
    EXPECT_EQ(layout.plain[2].size, sizeof(int));
    // The two pointers of the pair are copied with their block and listed here as well.
    EXPECT_EQ(layout.pointers.size(), 2u);
    ASSERT_EQ(layout.others.size(), 2u);
    EXPECT_EQ(layout.others[0].type->kind, FieldKind::Text);
    EXPECT_EQ(layout.others[1].type->kind, FieldKind::List); // the curve's points are a list
}

TEST(Fields, StaticMembersAreFoundByNameToo)
{
    struct Hub
    {
        static int& Round()
        {
            static int round = 1;
            return round;
        }
        // Round() returns a reference, so the field stands for the variable itself and writing
        // through it changes what Round() returns.
        static void DescribeStatics(Fields& f) { f("currentRound", Round()); }
    };
    const Field* field = StaticsOf<Hub>().Find("currentRound");
    ASSERT_TRUE(field);
    *static_cast<int*>(field->In(Statics())) = 3;
    EXPECT_EQ(Hub::Round(), 3);

    struct Scores
    {
        static auto& All()
        {
            // An array so large that its memory is far away from the program's other data. Fields must be found there,
            // too.
            static auto& all = *new std::array<int, 1'000'000>;
            return all;
        }
        static void DescribeStatics(Fields& f) { f("scores", All()); }
    };
    EXPECT_EQ(StaticsOf<Scores>().Find("scores")->In(Statics()), &Scores::All());
}
