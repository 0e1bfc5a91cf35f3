/*
 * Checks where Grid and Table put their children. Most checks call Reposition directly and compare
 * local positions at once, without running a frame; one runs frames to see the repositioning that
 * enabling a grid schedules. A grid gives its children cells of equal size, while a table gives
 * each child the room its widget needs plus padding. Both must close the gap of a hidden child.
 */
#include "engine/ui/widgets/Grid.h"
#include "engine/ui/widgets/Table.h"

#include "engine/ui/UiRoot.h"
#include "support/UiPlayer.h"

#include <gmock/gmock.h>

// Lists the places of the active children in child order, so a hidden child shortens the list
// instead of leaving an entry.
static std::vector<Vec2> PlacesOf(const SceneObject& parent)
{
    std::vector<Vec2> places;
    for (int i = 0; i < parent.ChildCount(); ++i)
        if (parent.Child(i).IsSetActive()) places.push_back(Vec2(parent.Child(i).LocalPosition()));
    return places;
}

TEST(Grid, PlacesItsChildren)
{
    struct Case
    {
        const char* what;
        GridArrangement arrangement;
        int perLine;
        Pivot pivot;
        std::vector<Vec2> places;
        bool centersLastLine = false;
    };
    // Four of the five children are visible, hence four places each. A centred row spans 3 * 100 =
    // 300 between its first and last place and so begins at -150. In the last case the fourth
    // child is alone on its line of three and moves by (3 - 1) * 100 / 2 = 100.
    const Case cases[] = {
        {"rows of two", GridArrangement::Horizontal, 2, Pivot::TopLeft, {{0, 0}, {100, 0}, {0, -50}, {100, -50}}},
        {"one endless row", GridArrangement::Horizontal, 0, Pivot::TopLeft, {{0, 0}, {100, 0}, {200, 0}, {300, 0}}},
        {"columns of three", GridArrangement::Vertical, 3, Pivot::TopLeft, {{0, 0}, {0, -50}, {0, -100}, {100, 0}}},
        {"centred row", GridArrangement::Horizontal, 0, Pivot::Center, {{-150, 0}, {-50, 0}, {50, 0}, {150, 0}}},
        {"centred block", GridArrangement::Horizontal, 2, Pivot::Center, {{-50, 25}, {50, 25}, {-50, -25}, {50, -25}}},
        {"up from the bottom", GridArrangement::Vertical, 0, Pivot::BottomLeft, {{0, 150}, {0, 100}, {0, 50}, {0, 0}}},
        {"middle", GridArrangement::Horizontal, 3, Pivot::TopLeft, {{0, 0}, {100, 0}, {200, 0}, {100, -50}}, true},
    };
    for (const Case& test : cases) {
        SceneObject& object = SceneObject::Create("Grid", &UiRoot::Get().Object());
        auto& grid = object.Add<Grid>();
        grid.arrangement = test.arrangement;
        grid.maxPerLine = test.perLine;
        grid.pivot = test.pivot;
        grid.centersLastLine = test.centersLastLine;
        grid.cellWidth = 100.0f;
        grid.cellHeight = 50.0f;
        for (int i = 0; i < 5; ++i) SceneObject::Create("Child", &object);
        object.Child(1).SetActive(false); // the grid must not leave a gap for a hidden child
        grid.Reposition();
        EXPECT_EQ(PlacesOf(object), test.places) << test.what;
    }
}

TEST(Grid, EnablingSchedulesARepositionEachTime)
{
    SceneObject& object = SceneObject::Create("Grid", &UiRoot::Get().Object());
    auto& grid = object.Add<Grid>();
    for (int count = 1; count <= 3; ++count) {
        SceneObject& child = SceneObject::Create("Child", &object);
        // From the second round on the grid is enabled already, and the call must still schedule
        // the work. The new child then stands at 0, 200 and 400 in turn, a default cell being 200
        // wide.
        grid.SetEnabled(true);
        UiPlayer::RunFrames(2);
        EXPECT_EQ(child.LocalPosition().x, 200.0f * static_cast<float>(count - 1));
    }
}

TEST(Table, GivesEachChildTheRoomItNeeds)
{
    SceneObject& object = SceneObject::Create("Table", &UiRoot::Get().Object());
    auto& table = object.Add<Table>();
    table.padding = {0.0f, 5.0f};
    for (int height : {40, 100, 20}) SceneObject::Create("Child", &object).Add<Widget>().SetSize(200, height);
    table.Reposition();
    // Padding counts above and below, so the rows are 50, 110 and 30 high. Their middles lie at
    // -25, -50 - 55 = -105 and -160 - 15 = -175.
    EXPECT_THAT(PlacesOf(object), testing::ElementsAre(Vec2(100, -25), Vec2(100, -105), Vec2(100, -175)));
    object.Child(1).SetActive(false);
    table.pivot = Pivot::Center;
    table.Reposition();
    // The rows left are 50 and 30 high, 80 together, so the top is at 40 and the middles at 40 -
    // 25 = 15 and -10 - 15 = -25.
    EXPECT_THAT(PlacesOf(object), testing::ElementsAre(Vec2(0, 15), Vec2(0, -25)));
}
