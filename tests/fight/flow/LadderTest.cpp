// The struggle on the ladder, by what its screen reports and what hands press meanwhile.
#include "fight/cards/Card.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/flow/Decisions.h"
#include "fight/flow/QuickTimeEvents.h"
#include "fight/hands/Hands.h"
#include "fight/kinds/eButton.h"
#include "fight/moves/MoveInfo.h"
#include "game/arena/Pairing.h"
#include "support/RealFight.h"

#include <gtest/gtest.h>

/// The key of the last arrow dashes, too.
TEST(Ladder, IsClimbedByWhoeverTurnsItRoundWhateverElseHePresses)
{
    for (const eButton pressed : {eButton::MAX, eButton::DASH_FORWARD, eButton::DASH_BACK}) {
        Pairing::rules = eMatchType::LADDER;
        RealFight fight("Titan", "Granite");
        Pairing::rules = eMatchType::STANDARD;
        ASSERT_TRUE(fight.RunToBell());
        for (const auto& [player, lost] : {std::pair(1, 600.0f), {2, 500.0f}})
            fight.Fighter(player).m_healthManager->ApplyDirectDamage(lost);
        const auto isHeldBy = [&](int player) {
            const auto& move = fight.Fighter(player).currentMove;
            return move && move->m_reversalType == eReversalResult::LOOP &&
                   QuickTimeEvents::_running.type != QTEInfo::EventType::NULL_;
        };
        ASSERT_TRUE(fight.RunUntil([&] { return isHeldBy(2); }, 30.0f));
        if (pressed != eButton::MAX)
            Decisions::Make(1, Decisions::Kind::Wish, static_cast<int>(Hands::Wish::Press), static_cast<int>(pressed));
        QuickTimeEvents::OnQTEResult(QTEInfo::EventType::LADDER_DEFENSE, QuickTimeEvents::EventResult::FAIL, 0);
        EXPECT_TRUE(fight.RunUntil([&] { return isHeldBy(1); }, 15.0f)) << EnumText(pressed);
    }
}
