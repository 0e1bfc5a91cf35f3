// Matches in a row: fighters keep their wounds, and beginners meet weaker opponents.
#include "core/balancing/GameVariables.h"
#include "fight/cards/Card.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/events/SpecialEvents.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/ModeProgression.h"
#include "fight/flow/Reversals.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/moves/MoveSetScript.h"
#include "fight/teams/TagManager.h"
#include "fight/teams/TagPlayer.h"
#include "game/GameManager.h"
#include "player/PlayerData.h"
#include "roster/teams/Team.h"
#include "roster/teams/TeamOwner.h"
#include "support/RealFight.h"

#include <gmock/gmock.h>

#include <set>

namespace {

/// A mode in which a team of two wrestlers fights several matches, one after the other.
struct Way : ModeProgression, TeamOwner
{
    Way()
    {
        for (const Ptr<CharacterDetails>& member : TagManager::Current().m_playerTagTeam->m_CharDetailsList) {
            team.m_characterSlots.emplace_back().m_SlotUnlocked = 1;
            team.SetCharacterForSlot(std::make_shared<CharacterDetails>(*member), team.Count() - 1);
        }
    }
    MatchOutcome HandleWin() override { return {}; }
    Team* GetWoundedTeam() override { return &team; }
    void SetOpponentHealthAfterFight(int, float health) override { opponentHealth = health; }

    int PlayerLevel() const override { return 50; }
    std::shared_ptr<CharacterDetails> FindCharacter(const std::string&) const override { return nullptr; }
    std::shared_ptr<TeamManager> FindManager(const std::string&) const override { return nullptr; }
    bool IsResting(const CharacterDetails&) const override { return false; }

    Team team{*this};
    float opponentHealth = 0.0f;
};

}

TEST(MatchesOnAWay, WoundsLast)
{
    for (const auto& [hasWon, hasQuit] : {std::pair(true, false), {false, false}, {false, true}}) {
        RealFight fight("Titan", "Falcon", "Oak");
        ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
        const auto way = std::make_shared<Way>();
        ModeProgression::current = way;
        fight.Fighter(1).m_healthManager->m_CurrentHealth = 400.0f;
        fight.Fighter(2).m_healthManager->m_CurrentHealth = 250.0f;
        const KRN::Player player = KRN::GetPlayer1(), opponent = KRN::GetPlayer2();
        LevelManager::_instance->m_fightQuit = hasQuit;
        hasWon ? KRN::FireGameEnds(player, opponent) : KRN::FireGameEnds(opponent, player);
        const auto left = [&](int slot) { return way->team.GetCharacterForSlot(slot)->m_CurrentHealthFactor; };
        EXPECT_FLOAT_EQ(left(0), hasWon ? 0.4f : 0.0f) << "who loses in the ring has nothing left";
        EXPECT_FLOAT_EQ(left(1), 1.0f);
        EXPECT_FLOAT_EQ(way->opponentHealth, 0.25f * fight.Fighter(2).m_CharacterDetailsRef->m_Health)
            << "the opponent should stay wounded even if the player gives up";
        ModeProgression::current = nullptr;
    }
}

TEST(MatchesOnAWay, TheComputerTurnsNothingRoundForBeginners)
{
    RealFight fight;
    ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
    fight.ComeTogether();
    fight.GiveEnergy(1);
    fight.GiveEnergy(2);
    fight.Press(1, eButton::MOVE_3);
    ASSERT_TRUE(fight.RunUntil([&] { return fight.Fighter(1).myMoveSetScript->IsReversible(); }, 3.0f));
    GameManager::m_instance->Make<PlayerData>();
    int& level = PlayerData::Current().m_XpLevels.m_CurrentXpLevel;
    level = 2;
    EXPECT_TRUE(Reversals::Offered(fight.Fighter(2)).empty());
    level = 3;
    EXPECT_FALSE(Reversals::Offered(fight.Fighter(2)).empty());
    fight.Fighter(2).special.hasTurnedLast = true;
    EXPECT_TRUE(Reversals::Offered(fight.Fighter(2)).empty()) << "not one after the other";
    level = GameVariables::Instance().GameplayVariables.AIRevOfReversalLevel;
    EXPECT_FALSE(Reversals::Offered(fight.Fighter(2)).empty());
}

TEST(MatchesOnAWay, TheComputerInterruptsNoSpecialOfBeginners)
{
    for (const auto& [level, interruptions] : {std::pair(2, 0), {3, 1}}) {
        RealFight fight;
        ASSERT_TRUE(fight.IsReady() && fight.RunToBell());
        fight.ComeTogether();
        fight.GiveEnergy(1);
        GameManager::m_instance->Make<PlayerData>();
        PlayerData::Current().m_XpLevels.m_CurrentXpLevel = level;
        int heard = 0;
        const Connection hears = SpecialEvents::OnSpecialFailedEvent.Connect(
            [&](int player, auto failure) { heard += player == 1 && failure == SpecialEvents::Failure::Interrupted; });
        fight.Press(2, eButton::TAP);
        ASSERT_TRUE(fight.RunUntil([&] { return fight.Fighter(2).currentMove != nullptr; }, 1.0f));
        fight.Press(1, eButton::MOVE_3);
        fight.RunFrames(30);
        EXPECT_EQ(heard, interruptions) << level;
        EXPECT_EQ(KRN::IsInSpecial(), interruptions == 0) << level;
    }
}

TEST(MatchesOnAWay, BeginWithTheSignatureThatABeginnerKnows)
{
    RealFight fight;
    ASSERT_TRUE(fight.IsReady());
    GameManager::m_instance->Make<PlayerData>();
    int& level = PlayerData::Current().m_XpLevels.m_CurrentXpLevel;
    const auto drawn = [&](int side) {
        std::set<std::string> signatures;
        for (int match = 0; match < 20; ++match) {
            const Ptr<MoveMapBase> moves = KRN::Objects().Make<MoveMapBase>();
            moves->Init(fight.Fighter(side).GetMyMoveMap()->CurrentPlayerConfig());
            signatures.insert(moves->GetCard(eButton::MOVE_2)->m_key);
        }
        return signatures;
    };
    level = 2;
    EXPECT_THAT(drawn(1), testing::ElementsAre("press_slam"));
    EXPECT_EQ(drawn(2).size(), 2u) << "the computer knows them all";
    level = 3;
    EXPECT_THAT(drawn(1), testing::ElementsAre("chin_lock", "press_slam"));
}
