// What a filter panel tells the owner of a list.
#include "engine/data/Texts.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "screens/UiFramework.h"
#include "support/UiPlayer.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/lists/UIGridWrap.h"
#include "ui/shared/filter/PanelMenuFilterObject.h"
#include "ui/shared/filter/PanelMenuFilterSortObject.h"
#include "ui/shared/filter/PanelMenuFilterTypeObject.h"

#include <gtest/gtest.h>

namespace {

// Holds a panel together with the sort and filter maps it works on. The panel gets pointers to
// these members, so TearDown destroys it while they still exist. What it reports through its
// callbacks is collected as text in heard, so that a test can compare kind, number and order of
// the calls at once.
class FilterPanel : public testing::Test
{
protected:
    void SetUp() override
    {
        UiFramework::Start();
        panel = Templates::Make<PanelMenuFilterObject>("03_UI_Assets/Prefabs/Menu/PanelMenuFilterObject",
                                                       UiRoot::Get().Object());
    }
    void TearDown() override { panel->Object().DestroyNow(); }

    void Init(eFilterMode mode, Ref<UIGridWrap> grid = {})
    {
        // Opening adds for example "open 4" and a choice adds " choice ", so the spaces between
        // them come from the choice.
        panel->InitFilters(
            {.mode = mode,
             .sort = &sort,
             .filter = &filter,
             .grid = grid,
             .toggle = [this](bool open, int columns,
                              float) { heard += (open ? "open " : "closed ") + std::to_string(columns); },
             .choice = [this](const auto&, const auto&) { heard += " choice "; }});
    }
    void PressSort(eFilterSort kind)
    {
        // Returns after the first match; reaching the end means that the panel has no button for
        // this kind.
        for (auto* button : panel->Object().GetAllInChildren<PanelMenuFilterSortObject>())
            if (button->Sort() == kind) return button->OnButton_Select();
        ADD_FAILURE() << "no such button";
    }
    PanelMenuFilterTypeObject& Button(eFilterType type, int index) const
    {
        for (auto* button : panel->Object().GetAllInChildren<PanelMenuFilterTypeObject>(true))
            if (button->type == type && button->typeIndex == index) return *button;
        // A reference can't be empty, so a missing button ends the test with an exception.
        throw std::runtime_error("no such button");
    }
    /// The sort orders as text: the number of each one, "!" after the active one, then the direction.
    std::string Order() const
    {
        // The parts of an entry stand without spaces: "21 1!-1 " means that order 2 is inactive
        // with direction 1, and order 1 is active with direction -1.
        std::string text;
        for (const auto& [kind, info] : sort)
            text += std::to_string(static_cast<int>(kind)) + (info.Active ? "!" : "") + std::to_string(info.Direction) +
                    " ";
        return text;
    }

    Ref<PanelMenuFilterObject> panel;
    FilterSortMap sort{{eFilterSort::RATING, {.Active = true}}};
    FilterTypeMap filter;
    std::string heard;
};

TEST_F(FilterPanel, KeepsOneOrderAndTurnsItAround)
{
    Init(eFilterMode::SQUAD);
    EXPECT_EQ(heard, "") << "nothing was chosen yet";
    // RANK isn't in the map yet. Its first press adds and activates it, and only a press on the
    // order that is already active turns the direction.
    PressSort(eFilterSort::RANK);
    EXPECT_EQ(Order(), "21 1!1 ");
    PressSort(eFilterSort::RANK);
    EXPECT_EQ(Order(), "21 1!-1 ");
    // RATING becomes active with its old direction 1, and RANK keeps -1.
    PressSort(eFilterSort::RATING);
    EXPECT_EQ(Order(), "2!1 1-1 ") << "the other one keeps its direction in mind";
    EXPECT_EQ(heard, " choice  choice  choice ");
    PressSort(eFilterSort::RANK);
    // A reset makes RATING active again and turns RANK back to 1, but RANK stays in the map.
    panel->FilterReset();
    EXPECT_EQ(Order(), "2!1 11 ");
}

TEST_F(FilterPanel, KeepsKindsOnlyWhileAValueOfThemIsChosen)
{
    Init(eFilterMode::SQUAD);
    Button(eFilterType::CLASS, 1).OnButton_Select();
    Button(eFilterType::CLASS, 3).OnButton_Select();
    // The extra parentheses keep the macro from splitting its arguments at the comma inside the
    // braces.
    EXPECT_EQ(filter.at(eFilterType::CLASS), (std::vector{1, 3}));
    // A second press takes a value out again. With the last value its kind must leave the map too,
    // as an empty list under CLASS would make filter.empty() fail.
    Button(eFilterType::CLASS, 1).OnButton_Select();
    Button(eFilterType::CLASS, 3).OnButton_Select();
    EXPECT_TRUE(filter.empty());

    TextInput& field = *Button(eFilterType::SEARCH, 0).inputName;
    // The spaces in front are cut off, while the one inside the name stays.
    field.SetValue("  Van K");
    EXPECT_EQ(panel->inputName, "Van K");
    EXPECT_TRUE(filter.contains(eFilterType::SEARCH));
    panel->FilterReset();
    // Joined, the two texts are empty only if both the field and the panel's copy were cleared.
    EXPECT_EQ(field.Value() + panel->inputName, "");
    EXPECT_TRUE(filter.empty());
}

/// A pasted text may have twenty thousand accents over one letter, which take seconds to draw.
TEST_F(FilterPanel, TakesOnlyAsMuchOfAPastedTextAsAnyNameNeeds)
{
    Init(eFilterMode::SQUAD);
    TextInput& field = *Button(eFilterType::SEARCH, 0).inputName;
    std::string pasted = "e";
    // U+0301 is an accent that joins the letter before it, so the whole text looks like a single
    // letter however long it gets.
    for (int i = 0; i < 20'000; ++i) pasted += "\u0301";
    field.Type(pasted);
    EXPECT_LE(Text::Length(field.Value()), 200u);
    // The beginning has to survive the cut, with at least one accent on its letter.
    EXPECT_TRUE(field.Value().starts_with("e\u0301"));
}

TEST_F(FilterPanel, SpeaksALanguageChosenLater)
{
    Init(eFilterMode::INVENTORY);
    const auto captions = [this] {
        const auto* order = panel->Object().GetInChildren<PanelMenuFilterSortObject>();
        return panel->labelFilter->Text() + ", " + order->labelSort->Text() + ", " + panel->tier2->Text();
    };
    const std::string before = captions();
    ASSERT_TRUE(Texts::SetLanguage("German"));
    // No frame runs after the change of language, so the captions have to follow it at once.
    const std::string after = captions();
    panel->FilterToggle(true);
    const std::string opened = panel->labelFilter->Text();
    // The language holds for the whole program, so it is set back before the texts are compared.
    // The last check needs this too: the open panel must turn from "Schließen" to "Close" without
    // being toggled again.
    Texts::SetLanguage("English");
    EXPECT_EQ(before, "Filter, Kind, Tier 2");
    EXPECT_EQ(after, "Filter, Art, Güte 2");
    EXPECT_EQ(opened, "Schließen");
    EXPECT_EQ(panel->labelFilter->Text(), "Close");
}

TEST_F(FilterPanel, TakesColumnsFromTheGridWhileItIsOpen)
{
    SceneObject& area = *Templates::Make("Gallery/Filter", UiRoot::Get().Object());
    auto* grid = area.FindDeep("grid")->Get<UIGridWrap>();
    grid->cellWidth = 300.0f;
    Init(eFilterMode::SQUAD_SELECT, grid);
    // The empty label depends on these numbers: it shows with 1, 0, 1 and goes with 30, 0, 1.
    panel->FilterTotal(1, 0, 1);
    EXPECT_TRUE(panel->labelFilterEmpty->Object().IsSetActive());
    panel->FilterTotal(30, 0, 1);
    EXPECT_FALSE(panel->labelFilterEmpty->Object().IsSetActive());
    const float width = UIManager::GetRelativeSize().x;
    // The cast drops the part of a column that doesn't fit. With a width of 1920, for example, 6
    // columns fit while the panel is closed, and (1920 - 540) / 300 = 4.6 leaves 4 while it is
    // open.
    const int closed = static_cast<int>(width / 300.0f), open = static_cast<int>((width - 540.0f) / 300.0f);
    // The argument doesn't say open or closed: this call opens the panel with false, and the next
    // one closes it with true. The columns are read half a second after the first call, but at
    // once after the second.
    panel->FilterToggle(false);
    UiPlayer::RunSeconds(0.5f);
    EXPECT_EQ(grid->maxPerLine, open);
    panel->FilterToggle(true);
    EXPECT_EQ(grid->maxPerLine, closed);
    // The owner hears of the new columns first and of a choice after that, both times.
    EXPECT_EQ(heard, "open " + std::to_string(open) + " choice closed " + std::to_string(closed) + " choice ");
    area.DestroyNow();
}

}
