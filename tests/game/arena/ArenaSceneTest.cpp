#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/render/Camera.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/layout/Template.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/ScrollView.h"
#include "fight/presentation/WaitingFighter.h"
#include "game/Game.h"
#include "support/UiPlayer.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PopupManager.h"

#include <gtest/gtest.h>

class ArenaScene : public testing::Test
{
protected:
    void SetUp() override
    {
        Game::Start();
        Scenes::Load("Arena");
        UiPlayer::RunFrames(2);
    }
};

TEST_F(ArenaScene, BothFightersBreatheAndStayInThePictureOnEveryScreen)
{
    std::vector<WaitingFighter*> fighters = Scenes::FindComponents<WaitingFighter>();
    ASSERT_EQ(fighters.size(), 2u);
    for (Vec2 size : {Vec2(1280, 720), Vec2(1024, 768), Vec2(2560, 1080)}) {
        Screen::SetSize(static_cast<int>(size.x), static_cast<int>(size.y));
        UiPlayer::RunSeconds(2.0f);
        for (WaitingFighter* fighter : fighters) {
            SceneObject* head = fighter->Object().FindDeep("Head");
            SceneObject* toe = fighter->Object().FindDeep("ToeL");
            ASSERT_TRUE(head && toe);
            for (SceneObject* part : {head, toe}) {
                Vec3 point = Camera::Main()->WorldToScreen(part->Position());
                EXPECT_TRUE((Rect{0.0f, 0.0f, size.x, size.y}.Contains(Vec2(point))))
                    << fighter->Name() << " " << size.x;
            }
            Vec3 before = head->Position();
            UiPlayer::RunSeconds(0.5f);
            float moved = glm::distance(before, head->Position());
            EXPECT_GT(moved, 0.0005f) << fighter->Name();
            EXPECT_LT(moved, 1.0f) << fighter->Name();
        }
    }
}

TEST_F(ArenaScene, TheyLookEachOtherInTheFace)
{
    std::vector<WaitingFighter*> fighters = Scenes::FindComponents<WaitingFighter>();
    UiPlayer::RunSeconds(2.0f);
    SceneObject* heads[] = {fighters.at(0)->Object().FindDeep("Head"), fighters.at(1)->Object().FindDeep("Head")};
    for (int i : {0, 1}) {
        Vec3 way = glm::normalize(heads[1 - i]->Position() - heads[i]->Position());
        EXPECT_GT(glm::dot(heads[i]->Forward(), way), std::cos(Radians(25.0f)))
            << fighters[static_cast<size_t>(i)]->Name();
    }
}

TEST_F(ArenaScene, ALongMessageOpensScrollsAndClosesWithTheEscapeKey)
{
    auto popup = PopupManager::GetInstance()->ActivatePopUp<PanelPopupOk>("PanelPopupOkScroll");
    ASSERT_TRUE(popup);
    std::string text = "Once upon a time";
    for (int line = 0; line < 60; ++line) text += "\nand then there was another round";
    popup->ShowPopup("The long story", text, true);
    UiPlayer::RunFrames(2);

    SceneObject& story = popup->labelInfo->Object();
    float before = story.Position().y;
    UiPlayer::TurnWheel(UiPlayer::Find(*popup, "scrollView"), -3.0f);
    UiPlayer::RunSeconds(1.0f);
    EXPECT_GT(story.Position().y, before + 50.0f);

    Input::Add<Keyboard>().Press(Key::Escape);
    UiPlayer::RunFrames(2);
    EXPECT_FALSE(popup);
}
