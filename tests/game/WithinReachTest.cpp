// Whoever has no mouse can press all that a mouse can. On each screen, tab and popup, with every list scrolled to its
// end, what a click finds is compared with what keys frame.
#include "engine/render/Screen.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/pointer/UiPointer.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/StartedGame.h"
#include "player/PlayerData.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/input/Reach.h"
#include "ui/framework/popups/Popups.h"

#include <set>

class WithinReach : public GameTest
{
protected:
    using Objects = std::set<const SceneObject*>;
    Objects clicked, framed;

    static bool IsControl(const SceneObject& object)
    {
        const Button* button = object.Get<Button>();
        return button ? button->IsEnabled() : object.Get<Toggle>() || object.Get<DropDown>() || object.Get<TextInput>();
    }
    void Look()
    {
        for (const TouchArea* area : Reach::All()) framed.insert(&area->Object());
        constexpr int columns = 64, rows = 36;
        for (int x = 0; x < columns; ++x)
            for (int y = 0; y < rows; ++y) {
                const Vec2 place = (Vec2(x, y) + 0.5f) / Vec2(columns, rows);
                const SceneObject* hit = UiPointer::ObjectAt(place * Vec2(Screen::Width(), Screen::Height()));
                if (hit && IsControl(*hit)) clicked.insert(hit);
            }
    }
    void ExpectSameOn(const std::string& place)
    {
        clicked.clear(), framed.clear();
        Look();
        std::vector<Ref<ScrollView>> lists;
        for (ScrollView* view : ScrollView::All())
            if (view->CanScroll()) lists.emplace_back(view);
        for (const Ref<ScrollView>& list : lists) {
            const Vec2 step = (list && list->CanScroll(true) ? Vec2(-0.2f, 0.0f) : Vec2(0.0f, 0.2f)) *
                              static_cast<float>(Screen::Height());
            for (int i = 0; i < 20 && list && glm::length(list->ScrollBy(step)) < 0.5f * glm::length(step); ++i) {
                UiPlayer::RunFrames(2);
                Look();
            }
        }
        for (const SceneObject* each : clicked) {
            const ScrollView* list = each->GetInParents<ScrollView>();
            const bool isInCard = list && list->ParentScrollView(); // whose popup lists the same
            EXPECT_TRUE(framed.contains(each) || isInCard) << place << ": " << each->Path();
        }
    }
    static void CloseAll()
    {
        for (int i = 0; i < 12 && PopupManager::GetInstance()->GetPopupActive(); ++i) {
            PopupManager::GetInstance()->DeactivatePopup();
            UiPlayer::RunFrames(3);
        }
    }
};

TEST_F(WithinReach, OnScreensAndTheirTabs)
{
    StartGame();
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 20;
    for (const MenuScreens::Row& row : MenuScreens::All()) {
        if (row.state < UIManager::MenuState::HOME) continue;
        UIManager::OnMenuUITransitionEvent(row.state);
        UiPlayer::RunSeconds(0.8f);
        CloseAll();
        ExpectSameOn(row.layout);
        const Ref<PanelMenuSubNavigation> strip = Scenes::FindComponent<PanelMenuSubNavigation>();
        const int tabs = strip && strip->Object().IsActive() ? strip->gridNav->Object().ChildCount() : 0;
        for (int i = 1; i < tabs && strip; ++i) {
            if (!strip->gridNav->Object().Child(i).IsActive()) continue;
            PanelMenuSubNavigation::OnAttemptSubNavigationEvent(i);
            UiPlayer::RunSeconds(0.5f);
            CloseAll();
            ExpectSameOn(row.layout + ", tab " + std::to_string(i));
        }
    }
}

TEST_F(WithinReach, InPopups)
{
    StartGame();
    CloseAll();
    for (const Popups::Example& popup : Popups::All()) {
        popup.show();
        UiPlayer::RunSeconds(1.5f);
        ExpectSameOn(popup.name);
        CloseAll();
    }
}
