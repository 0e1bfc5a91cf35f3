// Two players press every button at any moment of all kinds of fights. Whatever has happened, each must still be able
// to do everything. The computer may play one side, or take a player's place for a while, and must always go on
// fighting.
//     SEED=7 FIGHTS=50 build/fight_tests --gtest_filter=FreeHands.*
#include "engine/base/Random.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/ai/TindraRandomAI.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/AutoPlay.h"
#include "fight/flow/QuickTimeEvents.h"
#include "fight/moves/MoveInfo.h"
#include "fight/teams/TagManager.h"
#include "fight/teams/TagPlayer.h"
#include "fight/teams/TagTeam.h"
#include "game/GameManager.h"
#include "game/arena/BareFight.h"
#include "game/arena/Pairing.h"
#include "roster/CharacterDetails.h"
#include "roster/kinds/eAbilityTriggerType.h"
#include "support/Asked.h"
#include "support/Dice.h"
#include "support/WildHands.h"

#include <fmt/format.h>
#include <fmt/ranges.h>
#include <gtest/gtest.h>

namespace {

class WildBout
{
public:
    WildBout(const Pairing::Teams& teams, std::mt19937& dice) : m_fight(teams[0], teams[1]), m_dice(dice)
    {
        for (const auto& team : {TagManager::Current().m_playerTagTeam, TagManager::Current().m_opponentTagTeam})
            for (const auto& member : team->m_playerList) {
                member->m_charDetail->InitCharacterDetailsForMaxRankAndLevel();
                // full health: otherwise, the first blow that the partners strike together would end the match
                member->m_controlScript->InitHealthManager();
            }
        KRN::SetCPU(2, Draw(2) == 0);
        TindraRandomAI::Of(2)->SetDifficulty(Draw(101));
        GameManager::m_instance->m_gameMode = mode;
    }
    ~WildBout() { AutoPlay::TogglePlayerAI(mode, false); }

    bool RunToBell() { return m_fight.RunToBell(); }
    bool IsOver() const { return m_isOver; }

    void PressEverything(int frames)
    {
        for (; frames > 0 && !m_isOver; --frames) {
            const bool isTogether = Draw(40) == 0; // both players press in the same step
            for (WildHands& hands : m_hands)
                if (isTogether || Draw(m_rest) == 0) hands.PressAnything();
            if (Draw(100) == 0) HappenAnything(1 + Draw(2));
            if (Draw(600) == 0) HandOver();
            RunFrame();
        }
    }

    /// One player tries one action repeatedly, whatever the fighter is doing, and may walk at the same time. Returns
    /// what the player can't do; empty if all is well.
    std::string FindLost()
    {
        for (WildHands& hands : m_hands) hands.LetGo();
        const int player = 1 + Draw(2);
        WildHands& hands = m_hands[static_cast<size_t>(player - 1)];
        hands.BeginToTry();
        const bool can = RunUntil([&] { return hands.HasDone(); },
                                  [&] {
                                      if (hands.TriesSpecial()) m_fight.Fighter(player).MyEnergySystem()->fillEnergy();
                                      hands.Try();
                                  });
        return can ? "" : fmt::format("player {} can't {}{}", player, hands.Tried(), State());
    }

private:
    static constexpr eGameMode mode = eGameMode::ROAD_TO_GLORY; // a mode in which the computer can fight for the player

    int Draw(int count) { return static_cast<int>(m_dice() % static_cast<unsigned>(count)); }

    /// Hands control over to the computer, or back to the player.
    void HandOver()
    {
        m_hands[0].LetGo();
        AutoPlay::TogglePlayerAI(mode, !KRN::GetCPU(1));
    }

    void HappenAnything(int player)
    {
        ControlsScript& fighter = m_fight.Fighter(player);
        if (Draw(3) == 0) fighter.MyEnergySystem()->fillEnergy();
        if (Draw(6) == 0 && !IsDeciding())
            fighter.m_healthManager->m_CurrentHealth =
                fighter.m_healthManager->m_FullHealth * static_cast<float>(5 + Draw(96)) / 100.0f;
        constexpr int triggers = 60;
        CharacterAbilities::CheckForAbilityTriggers(*fighter.m_CharacterDetailsRef, player,
                                                    static_cast<eAbilityTriggerType>(Draw(triggers)));
    }

    static bool IsDeciding()
    {
        return KRN::IsInSpecial() || QuickTimeEvents::_running.type != QTEInfo::EventType::NULL_;
    }

    /// Runs one frame, and frees fighters who have been held for a while.
    void RunFrame()
    {
        using enum QuickTimeEvents::EventResult;
        if (const auto type = QuickTimeEvents::_running.type; type != QTEInfo::EventType::NULL_ && Draw(60) == 0)
            QuickTimeEvents::OnQTEResult(type, QuickTimeEvents::_info.IsPlayerPin ? CRITICAL : FAIL,
                                         QuickTimeEvents::fullCount);
        if (Draw(300) == 0) Loop::Frame(0.4f); // simulates a machine that stalls for 0.4 s
        m_fight.RunFrames();
    }

    /// Runs until the condition holds, and keeps both fighters from losing meanwhile. Also returns true if the fight
    /// ends first.
    template <class Holds, class Press> bool RunUntil(Holds holds, Press press)
    {
        constexpr int longest = 60 * 60; // frames; no fight may take longer
        for (int left = longest; left > 0 && !m_isOver && !holds(); --left) {
            for (int player : {1, 2}) {
                HealthManager& health = *m_fight.Fighter(player).m_healthManager;
                if (!IsDeciding()) health.m_CurrentHealth = health.m_FullHealth;
            }
            if (KRN::timer < 30.0f) KRN::SetTimer(90.0f);
            press();
            RunFrame();
        }
        return m_isOver || holds();
    }

    std::string State() const
    {
        std::string all;
        for (int player : {1, 2}) {
            const ControlsScript& fighter = m_fight.Fighter(player);
            all +=
                fmt::format("; {} is in {}", player, fighter.currentMove ? fighter.currentMove->moveName : "no move");
        }
        return all;
    }

    BareFight m_fight;
    std::mt19937& m_dice;
    std::array<WildHands, 2> m_hands{{{1, m_dice}, {2, m_dice}}};
    int m_rest = 2 + Draw(30); // frames between presses, on average
    bool m_isOver = false;
    const Connection m_end = KRN::OnRoundEnds.Connect([this](auto&&...) { m_isOver = true; });
};

}

TEST(FreeHands, CanDoEverythingHoweverWildTheFightWas)
{
    constexpr eMatchType rules[] = {eMatchType::STANDARD, eMatchType::NoDQ, eMatchType::SUBMISSION, eMatchType::LADDER,
                                    eMatchType::EVENT_B,  eMatchType::CAGE, eMatchType::ELIMINATION};
    std::mt19937 dice = NewDice();
    for (int left = Asked("FIGHTS", 3); left > 0 && !HasFailure(); --left) {
        Random::Start(dice());
        Pairing::rules = rules[dice() % std::size(rules)];
        Pairing::teamSize = static_cast<int>(1 + dice() % 3);
        const Pairing::Teams teams = Pairing::Draw({});
        const std::string who = fmt::format("{} {} against {}", EnumText(Pairing::rules), fmt::join(teams[0], ", "),
                                            fmt::join(teams[1], ", "));
        WildBout bout(teams, dice);
        ASSERT_TRUE(bout.RunToBell()) << who;
        for (int rounds = 20; rounds > 0 && !bout.IsOver() && !HasFailure(); --rounds) {
            bout.PressEverything(static_cast<int>(dice() % 600));
            EXPECT_EQ(bout.FindLost(), "") << who;
        }
    }
    Pairing::rules = eMatchType::STANDARD;
    Pairing::teamSize = 1;
}
