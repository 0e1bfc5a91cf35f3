// With keys, a gamepad or touch alone, a player can press all that a mouse can press, on each screen, tab and popup, in
// few steps; and all of it is visible in a window of any shape. Each run tries some places with each device; to try
// all, or those with a certain name, and to print what each press takes:
//     PLACES=all build/game_tests --gtest_filter=WithinReach.*
//     PLACES=Store TELL=1 build/game_tests --gtest_filter=WithinReach.ByKeys
#include "engine/data/Text.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/render/Screen.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/pointer/TouchArea.h"
#include "engine/ui/pointer/UiPointer.h"
#include "engine/ui/widgets/Grid.h"
#include "game/AllPressed.h"
#include "game/matches/StoryRoad.h"
#include "player/PlayerData.h"
#include "support/Dice.h"
#include "support/KeyPlayer.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/input/Reach.h"
#include "ui/framework/popups/Popups.h"

class WithinReach : public GameTest
{
protected:
    void Try(AllPressed somebody)
    {
        StartGame();
        PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 20;
        m_somebody = std::move(somebody);
        m_look = [this](const std::string& place) { m_somebody->On(place); };
        if (IsAsked("StoryRoad")) TryStory();
        for (const MenuScreens::Row& row : MenuScreens::All())
            if (row.state >= UIManager::MenuState::HOME && IsAsked(row.layout)) TryScreen(row);
        for (const Popups::Example& popup : Popups::All())
            if (IsAsked(popup.name)) TryPopup(popup);
        std::cout << "presses:controls";
        for (const auto& [presses, controls] : m_somebody->Counts()) std::cout << " " << presses << ":" << controls;
        std::cout << std::endl;
    }
    void TryShapes()
    {
        StartGame();
        PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 20;
        m_look = &WithinReach::LookInEachShape;
        TryStory();
        for (const MenuScreens::Row& row : MenuScreens::All())
            if (row.state >= UIManager::MenuState::HOME) TryScreen(row);
        for (const Popups::Example& popup : Popups::All()) {
            popup.show();
            UiPlayer::RunSeconds(1.5f);
            m_look(popup.name);
            CloseAll(0.0f);
        }
    }
    void TryComingHome()
    {
        StartGame();
        for (const auto& [state, seconds] :
             {std::pair(UIManager::MenuState::SQUAD, 2.0f), {UIManager::MenuState::HOME, 0.1f}}) {
            UIManager::OnMenuUITransitionEvent(state);
            CloseAll(seconds);
        }
        Screen::SetSize(960, 720);
        for (int i = 0; i < 4; ++i) CloseAll(0.5f);
        ExpectWhole("home");
        Screen::SetSize(1280, 720);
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
        for (int i = 0; i < 4; ++i) CloseAll(0.5f); // some screens open an explanation as soon as they have faded in
        m_look(row.layout);
        const Ref<PanelMenuSubNavigation> strip = Scenes::FindComponent<PanelMenuSubNavigation>();
        const int tabs = strip && strip->Object().IsActive() ? strip->gridNav->Object().ChildCount() : 0;
        for (int i = 1; i < tabs && strip; ++i) {
            if (!strip->gridNav->Object().Child(i).IsActive()) continue;
            PanelMenuSubNavigation::OnAttemptSubNavigationEvent(i);
            CloseAll(0.5f);
            m_look(row.layout + ", tab " + std::to_string(i));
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
            UiPlayer::RunSeconds(1.0f); // some popups show the rest of their content a moment later
        EXPECT_FALSE(open && !open->restrictBackbutton && m_somebody->Device().GoBack())
            << popup.name << " can't be left";
        CloseAll(0.0f);
    }
    void TryStory()
    {
        UiPlayer::Click(StoryRoad::ToTeamBuilder(), "0_Team");
        UiPlayer::RunSeconds(1.0f);
        m_look("PanelMenuSquadSelectTeam, its list");
        KeyPlayer().Press(Key::Escape);
        UiPlayer::RunSeconds(1.0f);
        m_look("PanelMenuSquadSelectTeam");
        StoryRoad::CommitTeam();
        m_look("PanelMenuNodeSelect");
        StoryRoad::Enter(0);
        m_look("PanelMenuSquadSelect");
    }

    struct Box
    {
        Vec2 low, high;
        explicit Box(const TouchArea& area)
        {
            const auto at = [&](float side) {
                const Vec3 corner(area.center + side * area.size, 0.0f);
                return Vec2(UiRoot::Get().Object().ToLocal(area.Object().ToWorld(corner)));
            };
            low = glm::min(at(-0.5f), at(0.5f));
            high = glm::max(at(-0.5f), at(0.5f));
        }
        float Size() const { return (high.x - low.x) * (high.y - low.y); }
        /// The area that two boxes have in common, as a share of the smaller one.
        float Shares(const Box& other) const
        {
            const Vec2 both = glm::max(glm::min(high, other.high) - glm::max(low, other.low), Vec2(0.0f));
            return both.x * both.y / std::min(Size(), other.Size());
        }
    };
    /// Checks that no control is cut off or covered by another one, except in lists that scroll.
    static void ExpectWhole(const std::string& place)
    {
        constexpr float atEdges = 12.0f, overlap = 0.15f;
        std::vector<TouchArea*> areas = Reach::All();
        std::erase_if(areas, [](const TouchArea* area) {
            const Box box(*area);
            return box.high.x - box.low.x > 0.9f * UiRoot::Width() ||
                   !UiPointer::ScrollViewsAround(&area->Object()).empty();
        });
        for (const TouchArea* area : areas) {
            const std::string what =
                area->Object().Name() + " of " + place + " in a window of " + std::to_string(Screen::Width());
            const Box box(*area);
            EXPECT_LT(std::max(box.high.x, -box.low.x), 0.5f * UiRoot::Width() + atEdges) << what;
            for (const TouchArea* other : areas)
                if (!area->Object().IsBelow(other->Object()) && !other->Object().IsBelow(area->Object()))
                    EXPECT_LT(box.Shares(Box(*other)), overlap) << what << " and " << other->Object().Name();
        }
    }
    static void LookInEachShape(const std::string& place)
    {
        for (const int width : {960, 1080, 1152, 1280, 1560}) {
            Screen::SetSize(width, 720);
            UiPlayer::RunSeconds(0.7f);
            ExpectWhole(place);
        }
        Screen::SetSize(1280, 720);
        UiPlayer::RunSeconds(0.3f);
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
    std::function<void(const std::string& place)> m_look;
    std::mt19937 m_dice = NewDice();
};

TEST_F(WithinReach, ByKeys) { Try({OnlyKeys(), 45}); }
TEST_F(WithinReach, ByGamepad) { Try({OnlyAGamepad(), 15}); }
TEST_F(WithinReach, ByFingers) { Try({OnlyFingers(), 12}); }
TEST_F(WithinReach, InWindowsOfAllShapes) { TryShapes(); }
TEST_F(WithinReach, InAWindowThatChangesAsHomeComes) { TryComingHome(); }
