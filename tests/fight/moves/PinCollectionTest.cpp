/*
 * Checks that registering the fight types fills the current pin collection, and that a health
 * check is decided by the first pin of the requested kind.
 */
#include "fight/moves/PinCollection.h"

#include "fight/FightTypes.h"

#include <gtest/gtest.h>

TEST(PinCollection, TheFirstPinOfAKindDecidesByHealth)
{
    RegisterFightTypes();
    EXPECT_NE(PinCollection::Current().GetPinWithKey("Cover"), nullptr);
    PinCollection pins;
    pins.m_pinDict["First"] = {.m_pinConditions = {{.m_minHealth = 0.1f, .m_maxHealth = 0.3f}},
                               .m_type = ePinType::Boot};
    // This pin sets no limits of its own, yet 0.5 must still be refused: the search ends at First,
    // whose range includes both of its ends.
    pins.m_pinDict["Second"] = {.m_pinConditions = {{}}, .m_type = ePinType::Boot};
    for (const auto& [type, health, isAllowed] : {std::tuple(ePinType::Boot, 0.1f, true),
                                                  {ePinType::Boot, 0.3f, true},
                                                  {ePinType::Boot, 0.5f, false},
                                                  {ePinType::Leap, 0.2f, false}})
        EXPECT_EQ(pins.CheckHealthConditions(type, health), isAllowed) << health;
}
