#include "fight/ai/Habits.h"

#include <gtest/gtest.h>

TEST(Habits, AreForeseenTheFewerKindsTheyHave)
{
    using enum eMoveType;
    struct Case
    {
        std::vector<eMoveType> attacks;
        float strength;
    };
    const Case cases[] = {
        {{}, 0.0f},
        {{SPECIAL_MOVE}, 0.0f},
        {{SPECIAL_MOVE, SPECIAL_MOVE}, 0.5f},
        {{SPECIAL_MOVE, SPECIAL_MOVE, SPECIAL_MOVE}, 1.0f},
        {{SPECIAL_MOVE, SPECIAL_MOVE, SPECIAL_MOVE, SPECIAL_MOVE}, 1.0f},
        {{CHARGE, SPECIAL_MOVE, SIGNATURE, SPECIAL_MOVE}, 0.5f},
        {{CHARGE, SPECIAL_MOVE, SIGNATURE, SUPER}, 0.0f},
        // a surprise: this kind of attack hasn't come before
        {{SPECIAL_MOVE, SPECIAL_MOVE, SPECIAL_MOVE, SPECIAL_MOVE, SIGNATURE}, 0.0f},
        // the first two special moves are forgotten by now, so the last one surprises
        {{SPECIAL_MOVE, SPECIAL_MOVE, CHARGE, SIGNATURE, SUPER, SPECIAL_MOVE}, 0.0f},
    };
    for (const Case& each : cases) {
        Habits habits;
        for (const eMoveType attack : each.attacks) habits.Remember(attack);
        EXPECT_FLOAT_EQ(habits.Strength(), each.strength) << "case " << &each - cases;
    }
}
