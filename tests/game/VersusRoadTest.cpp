// Versus: from the hub to an opponent, into the ring and back.
#include "game/StoryRoad.h"
#include "player/PlayerData.h"
#include "screens/frame/PanelMenuLocked.h"
#include "screens/versus/PanelMenuVersus.h"
#include "screens/versus/PanelMenuVersusModeObject.h"

using namespace StoryRoad;

namespace {

constexpr UIManager::MenuState VERSUS = UIManager::MenuState::VERSUS;

const PanelMenuVersus& Hub() { return *Scenes::FindComponent<PanelMenuVersus>(); }

class VersusRoad : public GameTest
{
protected:
    void SetUp() override
    {
        GameTest::SetUp();
        StartGame();
    }
    static void ToVersus()
    {
        UIManager::OnMenuUITransitionEvent(VERSUS);
        Rest(1.5f);
    }
};

}

TEST_F(VersusRoad, OpensWithTheLevel)
{
    ToVersus();
    const auto* locked = Scenes::FindComponent<PanelMenuLocked>();
    ASSERT_TRUE(locked && locked->Object().IsActive());
    EXPECT_EQ(Hub().State(), eVersusState::LOCKED);
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::HOME);
    Rest();
    EXPECT_FALSE(locked->Object().IsActive());
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 4;
    ToVersus();
    UiPlayer::Picture("versus_modes");
    EXPECT_FALSE(locked->Object().IsActive());
    EXPECT_EQ(Hub().State(), eVersusState::MODES);
    UIManager::OnMenuUITransitionEvent(UIManager::MenuState::VEXHOLD);
    Rest(1.5f);
    UiPlayer::Picture("versus_cage");
    EXPECT_TRUE(locked->Object().IsActive()) << "tournaments are still to come";
    ToVersus();
    EXPECT_EQ(Hub().State(), eVersusState::MODES);
}
