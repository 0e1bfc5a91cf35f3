/*
 * Runs figures with hanging parts through frames of a sixtieth of a second and looks at the parts
 * while they are drawn. A hat has to swing after a sudden move and calm down, a kilt has to hang
 * down from a lying figure, and a braid has to stay at a bent back. What is drawn is caught by a
 * handler of `Loop::Draw`, since the joint of the hat is expected to be at rest again after each
 * frame.
 */
#include "fight/presentation/LooseParts.h"

#include "engine/data/Resources.h"
#include "engine/render/models/Model.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"

#include <gtest/gtest.h>

TEST(LooseParts, SwingAfterAMoveAndComeToRestOnlyInThePicture)
{
    SceneObject& figure = Resources::Load<Model>("characters/Baker")->Instantiate();
    figure.Add<LooseParts>();
    const SceneObject& hat = *figure.FindDeep("HatTip");
    const Quat rest = hat.LocalRotation();
    Quat drawn = rest;
    const Connection look = Loop::Draw().Connect([&] { drawn = hat.LocalRotation(); });
    const auto swingAfter = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            Loop::Frame(1.0f / 60.0f);
            EXPECT_EQ(hat.LocalRotation(), rest);
        }
        return glm::angle(drawn);
    };
    // Two frames pass unjudged to let the hat settle. Its swing is then checked while the figure
    // stands still, so that the later swing can come from the move alone.
    swingAfter(2);
    EXPECT_LT(swingAfter(10), 0.01f);
    // The figure jumps 20 cm at once. The swing must show within 3 frames, 0.05 s, and be gone
    // after another 240, which are 4 s.
    figure.SetPosition({0.2f, 0.0f, 0.0f});
    EXPECT_GT(swingAfter(3), 0.1f);
    EXPECT_LT(swingAfter(240), 0.01f);
}

TEST(LooseParts, AKiltHangsFromAFigureThatIsCarriedOnItsBack)
{
    SceneObject& figure = Resources::Load<Model>("characters/Oak")->Instantiate();
    figure.SetRotation(FromEuler({-90.0f, 0.0f, 0.0f}));
    figure.Add<LooseParts>();
    constexpr float hanging = 0.05f; // metres
    // The limits are for how far the hem sinks. Behind, it must drop by more than 5 cm, as nothing
    // is below it; in front, the thighs hold it, so it may not sink and may rise by less than 3
    // cm.
    for (const auto& [joint, least, most] :
         {std::tuple{"KiltBackL", hanging, 1.0f}, {"KiltBackR", hanging, 1.0f}, {"KiltFrontL", -0.03f, 0.0f}}) {
        const SceneObject& hem = figure.FindDeep(joint)->Child(0);
        // This is read outside of drawing and so gives the height without any swing.
        const float still = hem.Position().y;
        float drawn = still;
        const Connection look = Loop::Draw().Connect([&] { drawn = hem.Position().y; });
        for (int i = 0; i < 120; ++i) Loop::Frame(1.0f / 60.0f);
        EXPECT_GT(still - drawn, least) << joint;
        EXPECT_LT(still - drawn, most) << joint;
    }
}

TEST(LooseParts, ABraidLiesOnTheBackOfAFigureThatBends)
{
    SceneObject& figure = Resources::Load<Model>("characters/Juniper")->Instantiate();
    figure.Add<LooseParts>();
    // The three bends add up along the spine, so the chest leans forward by 75 degrees.
    for (const char* joint : {"Hips", "Spine", "Chest"})
        figure.FindDeep(joint)->SetLocalRotation(FromEuler({25.0f, 0.0f, 0.0f}));
    const SceneObject& end = figure.FindDeep("Braid")->Child(0);
    float behind = 0.0f; // metres from the hips
    // Measured in the axes of the hips, so that "behind" turns with the bent figure; z points
    // forward, hence the minus.
    const Connection look = Loop::Draw().Connect([&] { behind = -figure.FindDeep("Hips")->ToLocal(end.Position()).z; });
    for (int i = 0; i < 120; ++i) Loop::Frame(1.0f / 60.0f);
    // A braid that ends nearer than 10 cm would be inside the body, and one beyond 18 cm would
    // stand off from the back.
    EXPECT_GT(behind, 0.1f);
    EXPECT_LT(behind, 0.18f);
}
