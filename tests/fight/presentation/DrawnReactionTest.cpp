// The body of a struck fighter shows who was struck, and with what.
#include "fight/presentation/DrawnReaction.h"

#include "engine/base/NamedEnum.h"
#include "fight/presentation/PosedActor.h"
#include "items/kinds/eCharacterColors.h"

#include <gtest/gtest.h>

#include <algorithm>

/// How far the joints of two fighters are apart who have given way to blows, in metres: the joint that differs most.
static float Difference(const std::string& reaction, const std::string& other)
{
    constexpr float given = 0.25f; // seconds
    const PosedActor one("reactions/" + reaction, "Falcon", given, false),
        two("reactions/" + other, "Falcon", given, false);
    float most = 0.0f;
    for (const char* joint : {"Hips", "Chest", "Head", "HandL", "HandR", "FootL", "FootR"})
        most = std::max(most,
                        glm::distance(one.figure.FindDeep(joint)->Position(), two.figure.FindDeep(joint)->Position()));
    return most;
}

TEST(DrawnReaction, ShowsWhoWasStruckAndWithWhat)
{
    using enum eCharacterColors;
    constexpr float visible = 0.1f; // metres
    const std::array classes{BRAWLER, WILDCARD, TECHNICAL, POWERHOUSE, HIGHFLYER, SHOWMAN};
    const std::array blows{"HeadL", "Swung", "Thrown", "Chest", "Rammed", "Belly", "Leg"};
    const auto nameOf = [](eCharacterColors kind, const char* blow) {
        return std::string(EnumText(kind)) + "/" + blow;
    };
    for (size_t i = 0; i < classes.size(); ++i) {
        for (size_t k = 0; k < i; ++k)
            for (const char* blow : {"Swung", "Block"})
                EXPECT_GT(Difference(nameOf(classes[i], blow), nameOf(classes[k], blow)), visible)
                    << blow << ": " << EnumText(classes[i]) << " looks like " << EnumText(classes[k]);
        for (size_t k = 0; k + 1 < blows.size(); ++k)
            EXPECT_GT(Difference(nameOf(classes[i], blows[k]), nameOf(classes[i], blows[k + 1])), visible)
                << EnumText(classes[i]) << ": " << blows[k] << " looks like " << blows[k + 1];
    }
}
