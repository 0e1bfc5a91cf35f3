#include "game/DeveloperView.h"
#include "engine/input/Input.h"
#include "engine/input/Keyboard.h"
#include "engine/render/Camera.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "support/RealFight.h"

#include <gmock/gmock.h>

using testing::AllOf;
using testing::HasSubstr;
using testing::IsEmpty;

TEST(DeveloperView, ShowsWhatTheRulesSeeOfAFightAndChangesNothing)
{
    RealFight fight;
    ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
    fight.ComeTogether();
    DeveloperView& developer = DeveloperView::Get();
    EXPECT_THAT(developer.Text(), IsEmpty());

    const uint64_t before = fight.Hash();
    Keyboard& keyboard = Input::Add<Keyboard>();
    keyboard.Press(Key::F1);
    Input::Update();
    developer.OnFrame();
    EXPECT_THAT(developer.Text(), AllOf(HasSubstr("Titan: Stand"), HasSubstr("Falcon: "), HasSubstr(" apart")));
    SceneView view;
    view.Begin(SceneObject::Create("Eye").Add<Camera>());
    developer.AddTo(view);
    EXPECT_GT(view.Quads(nullptr, CanvasBlend::Normal).size(), 1000u);
    EXPECT_EQ(fight.Hash(), before);

    fight.Press(1, eButton::TAP);
    fight.RunFrames(5);
    EXPECT_THAT(developer.Text(), HasSubstr(", frame "));
}

TEST(DeveloperView, ListsWhereTheLastFrameSpentItsTime)
{
    DeveloperView& developer = DeveloperView::Get();
    developer.ShowTimes(true);
    Loop::Frame(0.02f);
    EXPECT_THAT(developer.Text(), AllOf(HasSubstr("Frame\n"), HasSubstr("Draw\n")));
    developer.ShowTimes(false);
    EXPECT_THAT(developer.Text(), IsEmpty());
}
