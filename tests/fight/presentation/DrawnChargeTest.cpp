// Everybody sees a charged blow grow, and the opponent sees it, too.
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "support/RealFight.h"

#include <algorithm>
#include <gtest/gtest.h>
#include <string>
#include <vector>

// The hold lasts about 40 frames, and the blow lands about 26 frames after it.
TEST(DrawnCharge, SinksUntilItIsLetGoWhileTheOpponentShrinksBack)
{
    for (const auto& [striker, struck] : {std::pair{"Granite", "Titan"}, {"Titan", "Falcon"}, {"Oak", "Baker"}}) {
        SCOPED_TRACE(std::string(striker) + ":" + struck);
        RealFight fight(striker, struck);
        ASSERT_TRUE(fight.RunToBell());
        fight.ComeTogether();
        fight.RunFrames(20);
        const SceneObject &hips = *fight.Fighter(1).character->FindDeep("Hips"),
                          &head = *fight.Fighter(2).character->FindDeep("Head");
        std::vector<float> heights;
        float back = 0.0f; // metres from the opponent's place in the fight to the drawn head
        bool isStruck = false;
        const Connection draw = Loop::Draw().Connect([&] {
            heights.push_back(hips.Position().y);
            if (!isStruck) back = head.Position().x - fight.Fighter(2).Object().Position().x;
        });
        fight.Press(1, eButton::CHARGE);
        const Connection hit =
            KRN::OnHit.Connect([&](const HitBox*, const Ptr<MoveInfo>&, KRN::Player) { isStruck = true; });
        ASSERT_TRUE(fight.RunUntil([&] { return isStruck; }));
        const auto lowest = std::ranges::min_element(heights);
        EXPECT_LT(heights.end() - lowest, 36) << "the body is lowest when the blow is let go";
        EXPECT_LT(*lowest, heights[heights.size() - 54] - 0.08f) << "metres by which it sinks meanwhile";
        EXPECT_GT(back, 0.15f);
    }
}
