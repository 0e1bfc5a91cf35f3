// Whoever has keys, a gamepad or fingers alone presses all that a mouse can press, on each screen, tab and popup, and
// soon. Each run tries some of them; all, or those with such a name, and what each press takes:
//     PLACES=all build/game_tests --gtest_filter=WithinReach.*
//     PLACES=Store TELL=1 build/game_tests --gtest_filter=WithinReach.ByKeys
#include "engine/data/Text.h"
#include "engine/input/Input.h"
#include "engine/ui/widgets/Grid.h"
#include "game/AllPressed.h"
#include "game/matches/StoryRoad.h"
#include "player/PlayerData.h"
#include "support/Dice.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/popups/Popups.h"

class WithinReach : public GameTest
{
protected:
    void Try(AllPressed somebody)
    {
        StartGame();
        PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 20;
        m_somebody = std::move(somebody);
        if (IsAsked("StoryRoad")) TryStory();
        for (const MenuScreens::Row& row : MenuScreens::All())
            if (row.state >= UIManager::MenuState::HOME && IsAsked(row.layout)) TryScreen(row);
        for (const Popups::Example& popup : Popups::All())
            if (IsAsked(popup.name)) TryPopup(popup);
        std::cout << "presses:controls";
        for (const auto& [presses, controls] : m_somebody->Counts()) std::cout << " " << presses << ":" << controls;
        std::cout << std::endl;
    }
    void TearDown() override
    {
        Input::RemoveAll();
        GameTest::TearDown();
    }

private:
    bool IsAsked(const std::string& name)
    {
        constexpr int oneOf = 10;
        const char* asked = std::getenv("PLACES");
        if (!asked) return std::uniform_int_distribution(1, oneOf)(m_dice) == 1;
        return asked == std::string("all") || Text::Contains(name, asked);
    }

    void TryScreen(const MenuScreens::Row& row)
    {
        UIManager::OnMenuUITransitionEvent(row.state);
        for (int i = 0; i < 4; ++i) CloseAll(0.5f); // some explain themselves once they stand
        m_somebody->On(row.layout);
        const Ref<PanelMenuSubNavigation> strip = Scenes::FindComponent<PanelMenuSubNavigation>();
        const int tabs = strip && strip->Object().IsActive() ? strip->gridNav->Object().ChildCount() : 0;
        for (int i = 1; i < tabs && strip; ++i) {
            if (!strip->gridNav->Object().Child(i).IsActive()) continue;
            PanelMenuSubNavigation::OnAttemptSubNavigationEvent(i);
            CloseAll(0.5f);
            m_somebody->On(row.layout + ", tab " + std::to_string(i));
        }
    }
    void TryPopup(const Popups::Example& popup)
    {
        CloseAll(0.0f);
        popup.show();
        UiPlayer::RunSeconds(1.5f);
        m_somebody->On(popup.name);
        const Ref<PopUpBase> open = Scenes::FindComponent<PopUpBase>();
        for (int i = 0; i < 3 && open && !open->restrictBackbutton && m_somebody->Device().GoBack(); ++i)
            UiPlayer::RunSeconds(1.0f); // some show the rest first
        EXPECT_FALSE(open && !open->restrictBackbutton && m_somebody->Device().GoBack())
            << popup.name << " can't be left";
        CloseAll(0.0f);
    }
    void TryStory()
    {
        StoryRoad::ToTeamBuilder();
        m_somebody->On("PanelMenuSquadSelectTeam");
        StoryRoad::CommitTeam();
        m_somebody->On("PanelMenuNodeSelect");
        StoryRoad::Enter(0);
        m_somebody->On("PanelMenuSquadSelect");
    }
    static void CloseAll(float seconds)
    {
        UiPlayer::RunSeconds(seconds);
        for (int i = 0; i < 12 && PopupManager::GetInstance()->GetPopupActive(); ++i) {
            PopupManager::GetInstance()->DeactivatePopup();
            UiPlayer::RunFrames(3);
        }
    }

    std::optional<AllPressed> m_somebody;
    std::mt19937 m_dice = NewDice();
};

TEST_F(WithinReach, ByKeys) { Try({OnlyKeys(), 45}); }
TEST_F(WithinReach, ByGamepad) { Try({OnlyAGamepad(), 15}); }
TEST_F(WithinReach, ByFingers) { Try({OnlyFingers(), 12}); }
