/*
 * Drives a strip of menu tabs with clicks and with its static events. The fixture fills the strip
 * with four names and a callback; the tests then press tabs or send lock and badge events, and
 * read the result from what is active. The callback's answer decides whether a pressed tab becomes
 * the selected one.
 */
#include "ui/framework/PanelMenuSubNavigation.h"

#include "engine/ui/UiRoot.h"
#include "engine/ui/layout/Template.h"
#include "engine/ui/widgets/Grid.h"
#include "engine/ui/widgets/Label.h"
#include "screens/UiFramework.h"
#include "support/UiPlayer.h"
#include "ui/framework/Badge.h"
#include "ui/framework/PanelMenuSubNavigationObject.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using Strip = PanelMenuSubNavigation;

namespace {

class SubNavigationTest : public testing::Test
{
protected:
    void SetUp() override
    {
        UiFramework::Start();
        m_strip = Templates::Make<Strip>("03_UI_Assets/Prefabs/Menu/PanelMenuSubNavigation", UiRoot::Get().Object());
        m_strip->Initialize(true);
        // The empty name hides its tab but keeps its index, so "Gifts" is tab 2 and "Friends" tab
        // 3, the one the callback refuses.
        Strip::OnSubNavigationNavEvent(0, {"News", "", "Gifts", "Friends"}, [this](int tab) {
            m_pressed.push_back(tab);
            return tab != 3;
        });
        UiPlayer::RunFrames(2);
    }
    SceneObject& Tab(int index) { return m_strip->gridNav->Object().Child(index); }
    // Joins the texts of all tabs that look selected, so two at once would show as "NewsGifts".
    std::string Selected()
    {
        std::string selected;
        for (auto* tab : m_strip->Object().GetAllInChildren<PanelMenuSubNavigationObject>())
            if (tab->objSelected->IsActive()) selected += tab->labelSelected->Text();
        return selected;
    }

    Ref<Strip> m_strip;
    std::vector<int> m_pressed;
};

}

TEST_F(SubNavigationTest, AScreenDecidesWhichTabIsTaken)
{
    EXPECT_EQ(Selected(), "News");
    EXPECT_FALSE(Tab(1).IsActive());
    UiPlayer::Picture("Tabs");
    // This tab is already selected, so the callback doesn't hear of the press.
    UiPlayer::Click(Tab(0));
    UiPlayer::Click(Tab(2));
    EXPECT_EQ(Selected(), "Gifts");
    UiPlayer::Click(Tab(3));
    EXPECT_EQ(Selected(), "Gifts") << "the screen has refused";
    EXPECT_THAT(m_pressed, ElementsAre(2, 3));

    Strip::ShowNoTabs();
    EXPECT_FALSE(m_strip->Object().IsActive());
    Strip::OnAttemptSubNavigationEvent(0);
    EXPECT_THAT(m_pressed, ElementsAre(2, 3)) << "nobody listens to a hidden strip";
}

TEST_F(SubNavigationTest, BadgesTellWhatWaits)
{
    auto& tab = *Tab(2).Get<PanelMenuSubNavigationObject>();
    const Badge& badge = *tab.widgetBadge;
    for (auto [count, text] : {std::pair(-1, ""), {5, "5"}, {999, "999"}, {1000, "999+"}}) {
        // Whatever count follows the lock event, the lock must be hidden afterwards.
        Strip::OnEnableLockEvent(2, 1);
        Strip::OnRefreshSubNavigationBadgeCount(2, count);
        EXPECT_EQ(badge.labelCount->Object().IsActive() ? badge.labelCount->Text() : "", text);
        EXPECT_EQ(badge.objDot->IsActive(), count == -1);
        EXPECT_FALSE(tab.spriteLock->IsActive());
    }
    UiPlayer::Picture("TabsWithBadge");
    Strip::OnRefreshSubNavigationBadgeCount(2, 0);
    EXPECT_FALSE(badge.Object().IsActive());
    Strip::OnRefreshSubNavigationBadgeCount(17, 1); // has no effect, since there is no tab 17
}
