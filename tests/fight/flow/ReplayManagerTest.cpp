#include "fight/flow/ReplayManager.h"
#include "fight/flow/QuickTimeEvents.h"

#include "engine/scene/SceneObject.h"
#include "engine/scene/Scenes.h"
#include "fight/cards/Card.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/events/ArenaEvents.h"
#include "fight/flow/LevelManager.h"
#include "fight/moves/MoveInfo.h"
#include "game/arena/Pairing.h"
#include "support/RealFight.h"

#include <gmock/gmock.h>

TEST(ReplayManager, ShowsTheDecisiveMovesAgainAndAgain)
{
    RealFight fight;
    auto& replays = LevelManager::_instance->Object().Add<ReplayManager>();
    ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
    ControlsScript& player = fight.Fighter(1);
    const auto isOver = [&] { return !player.currentMove && !fight.Fighter(2).currentMove; };
    for (const int side : {1, 2}) {
        HealthManager& health = *fight.Fighter(side).m_healthManager;
        health.m_FullHealth = health.m_CurrentHealth = 1e6f; // too much health to be pinned, so the fight goes on
    }
    const Connection bar = QuickTimeEvents::OnQTEDisplayEvent.Connect([](QTEInfo::EventType type, float, auto&&) {
        QuickTimeEvents::OnQTEResult(type, QuickTimeEvents::EventResult::FAIL, 100);
    });
    for (const auto& [side, special] : {std::pair(1, eButton::MOVE_1), {2, eButton::MOVE_3}, {1, eButton::MOVE_3}}) {
        fight.ComeTogether();
        fight.GiveEnergy(side);
        fight.Press(side, special);
        ASSERT_TRUE(fight.RunUntil([&] { return fight.Fighter(side).currentMove != nullptr; }, 2.0f));
        ASSERT_TRUE(fight.RunUntil(isOver));
        fight.RunFrames(40);
    }
    EXPECT_EQ(replays.GetFinalReplayList().size(), 3u);
    KRN::OnRoundEnds(KRN::GetPlayer1(), KRN::GetPlayer2());
    const auto best = replays.GetFinalReplayList();
    ASSERT_EQ(best.size(), 2u) << "the loser's aren't seen again";
    EXPECT_EQ(best[0].card->m_specialTier, eCardTier::SP_SHARED) << "the last one comes first";
    EXPECT_EQ(best[1].card->m_specialTier, eCardTier::SP_SUPER);

    std::vector<eCardTier> looks;
    const Connection moments = ArenaEvents::OnSetSPMomentEvent.Connect([&](bool isOn, eRarity, eCardTier tier) {
        if (isOn) looks.push_back(tier);
    });
    replays.ReplayAllMoves();
    for (const size_t next : {0, 1, 0}) {
        const std::string& name = best[next].move->name;
        EXPECT_TRUE(fight.RunUntil([&] { return player.currentMove && player.currentMove->name == name; })) << name;
    }
    EXPECT_TRUE(player.isReplaying);
    EXPECT_THAT(looks, testing::AllOf(testing::SizeIs(testing::Ge(2)), testing::Each(eCardTier::NONE)))
        << "a super has its colours back";
}

TEST(ReplayManager, ShowsNothingOfTheLoser)
{
    RealFight fight;
    auto& replays = LevelManager::_instance->Object().Add<ReplayManager>();
    ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
    const Ptr<MoveInfo> move = KRN::Objects().Make<MoveInfo>();
    move->name = "Airplane Spin";
    ControlsScript::OnSpecialMove(move, &fight.Fighter(2));
    KRN::OnRoundEnds(KRN::GetPlayer1(), KRN::GetPlayer2());
    EXPECT_TRUE(replays.GetFinalReplayList().empty()) << "the winner has no move worth seeing";

    ControlsScript::OnSpecialMove(move, &fight.Fighter(1));
    ControlsScript::OnSpecialMove(move, &fight.Fighter(2));
    const auto shown = replays.GetFinalReplayList();
    ASSERT_EQ(shown.size(), 1u) << "both can do the same move";
    EXPECT_EQ(shown[0].controls.Get(), &fight.Fighter(1));
}

TEST(ReplayManager, ShowsTheMovesInTheirCage)
{
    Pairing::rules = eMatchType::CAGE;
    RealFight fight;
    Pairing::rules = eMatchType::STANDARD;
    const auto& replays = LevelManager::_instance->Object().Add<ReplayManager>();
    ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
    ASSERT_TRUE(Scenes::FindObject("Cage_Star"));
    const Ptr<MoveInfo> move = KRN::Objects().Make<MoveInfo>();
    move->name = "Airplane Spin";
    ControlsScript::OnSpecialMove(move, &fight.Fighter(1));
    replays.ReplayMove(replays.GetFinalReplayList().front());
    EXPECT_TRUE(Scenes::FindObject("Cage_Star"));
}
