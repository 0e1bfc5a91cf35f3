/*
 * Checks that a scrolled list or grid can stand for far more entries than it has rows, by using
 * the same few rows again. The fixture writes a layout of labels under the list, and the tests
 * number these labels through a callback, scroll the view and read back which texts stand in the
 * window. Init has to get the callback before anything is scrolled, since a reused row gets its
 * new text from it.
 */
#include "ui/framework/lists/UIGridWrap.h"
#include "ui/framework/lists/UIListWrap.h"
#include "ui/framework/lists/UIScrollBarWrap.h"

#include "engine/ui/UiRoot.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/ScrollView.h"
#include "screens/UiFramework.h"
#include "support/TestLayouts.h"
#include "support/UiPlayer.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

/// A window of 400 units on cells of 100, and a pool of seven rows.
class WrappingRowsTest : public testing::Test
{
protected:
    template <class List> List& Open(const std::string& list, int cards)
    {
        UiFramework::Start();
        std::string rows;
        for (int i = 0; i < cards; ++i) rows += "<label name='" + std::string(1, char('a' + i)) + "' size='100x100'/>";
        // The first row has its middle at 150 and its top edge at 200, which is the top of a
        // window that reaches from 200 down to -200.
        m_layouts.Write("Long",
                        "<screen><scroll name='list' size='400x400' softness='0,0'><widget size='0x0' y='150'>" + list +
                            rows + "</widget></scroll></screen>");
        EXPECT_THAT(Templates::ProblemsOf("Long"), testing::IsEmpty());
        m_screen = *Templates::Make("Long", UiRoot::Get().Object());
        UiPlayer::RunFrames(2);
        m_view = m_screen->GetInChildren<ScrollView>();
        return *m_screen->GetInChildren<List>();
    }
    /// Texts of the rows whose middle lies in the window, from top to bottom.
    std::vector<std::string> Shown()
    {
        std::vector<Label*> labels;
        for (Label* label : m_screen->GetAllInChildren<Label>())
            if (std::abs(label->Object().Position().y) < 200.0f) labels.push_back(label);
        // Rounding puts the cells of one row level, so that x decides between them. The minus sign
        // brings the greatest y, which is the top, to the front.
        std::ranges::sort(labels, {}, [](Label* label) {
            Vec3 place = label->Object().Position();
            return std::pair(-std::lround(place.y), place.x);
        });
        std::vector<std::string> texts;
        for (Label* label : labels) texts.push_back(label->Text());
        return texts;
    }

    TestLayouts m_layouts;
    Ref<SceneObject> m_screen;
    Ref<ScrollView> m_view;
};

}

TEST_F(WrappingRowsTest, SevenRowsServeAThousandEntries)
{
    auto& list = Open<UIListWrap>("<UIListWrap cellSize='-100'/>", 7);
    auto& bar = SceneObject::Create("Bar", m_screen.Get()).Add<UIScrollBarWrap>();
    list.scrollbar = bar;
    auto fill = [&](int index, int entry) { list.Object().Child(index).Get<Label>()->SetText(std::to_string(entry)); };
    for (int i = 0; i < 7; ++i) fill(i, i);
    list.Init(1000, 400, fill);
    // 1000 entries of 100 units are 100000 units long, less the 400 that are seen at once.
    EXPECT_EQ(list.GetScrollTotal(), 99600.0f);
    // The size is the share that is seen: 400 / 100000.
    EXPECT_NEAR(bar.GetSize(), 0.004f, 1e-5f);
    EXPECT_THAT(Shown(), ElementsAre("0", "1", "2", "3"));
    // Four steps of 75 make 300 units, which is three rows, so entry 3 comes to the top.
    for (int i = 0; i < 4; ++i) m_view->MoveRelative({0.0f, 75.0f, 0.0f});
    EXPECT_THAT(Shown(), ElementsAre("3", "4", "5", "6"));
    m_view->SetProgress({0.0f, 1.0f});
    EXPECT_THAT(Shown(), ElementsAre("996", "997", "998", "999"));
    EXPECT_NEAR(bar.GetValue(), 1.0f, 1e-4f);
    // The list is at its end already, so this pulls it beyond the last entry.
    UiPlayer::Drag(m_view->Object(), {0.0f, 150.0f});
    UiPlayer::Release();
    UiPlayer::RunSeconds(2.0f);
    EXPECT_THAT(Shown(), ElementsAre("996", "997", "998", "999")) << "it springs back";
    m_view->SetProgress({0.0f, 0.0f});
    EXPECT_THAT(Shown(), ElementsAre("0", "1", "2", "3"));
}

TEST_F(WrappingRowsTest, AGridMovesWholeRows)
{
    auto& grid = Open<UIGridWrap>("<UIGridWrap cellWidth='100' cellHeight='100' maxPerLine='2'/>", 15);
    auto fill = [&](int first, int row) {
        for (int i = 0; i < 2; ++i)
            grid.Object().Child(first + i).Get<Label>()->SetText(std::to_string(row) + (i ? "b" : "a"));
    };
    for (int row = 0; row < 7; ++row) fill(row * 2, row);
    grid.Object().Child(14).SetActive(false); // leaves the last row incomplete
    grid.Init(7, 400, fill);
    grid.Reposition(39);
    // 39 entries at two per row need 20 rows, numbered 0 to 19, and 20 * 100 - 400 leaves 1600
    // units to scroll.
    EXPECT_EQ(grid.GetMaxRow(), 19);
    EXPECT_EQ(grid.GetScrollTotal(), 1600.0f);
    m_view->SetProgress({0.0f, 1.0f});
    EXPECT_THAT(Shown(), ElementsAre("16a", "16b", "17a", "17b", "18a", "18b", "19a", "19b"));
}
