// Two who press everything at every moment of all kinds of fights: whatever has happened, each can still do each thing.
//     SEED=7 FIGHTS=50 build/fight_tests --gtest_filter=FreeHands.*
#include "engine/base/Random.h"
#include "engine/scene/SceneObject.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/cards/Card.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/Decisions.h"
#include "fight/flow/QuickTimeEvents.h"
#include "fight/hands/Hands.h"
#include "fight/moves/MoveInfo.h"
#include "fight/teams/TagManager.h"
#include "fight/teams/TagPlayer.h"
#include "fight/teams/TagTeam.h"
#include "game/arena/BareFight.h"
#include "game/arena/Pairing.h"
#include "roster/CharacterDetails.h"
#include "roster/kinds/eAbilityTriggerType.h"
#include "support/Dice.h"

#include <fmt/format.h>
#include <fmt/ranges.h>
#include <gtest/gtest.h>

#include <functional>

namespace {

using Wish = Hands::Wish;

class WildBout
{
public:
    WildBout(const Pairing::Teams& teams, std::mt19937& dice) : m_fight(teams[0], teams[1]), m_dice(dice)
    {
        for (const auto& team : {TagManager::Current().m_playerTagTeam, TagManager::Current().m_opponentTagTeam})
            for (const auto& member : team->m_CharDetailsList) member->InitCharacterDetailsForMaxRankAndLevel();
    }

    bool RunToBell() { return m_fight.RunToBell(); }
    bool IsOver() const { return m_isOver; }

    void PressEverything(int frames)
    {
        for (; frames > 0 && !m_isOver; --frames) {
            for (int player : {1, 2})
                if (Draw(m_rest) == 0) PressAnything(player);
            if (Draw(100) == 0) HappenAnything(1 + Draw(2));
            RunFrame();
        }
    }

    /// One of them tries one thing again and again, whatever state he is in. He may walk all the while.
    std::string FindLost()
    {
        const int player = 1 + Draw(2);
        for (int side : {1, 2})
            for (Wish held : {Wish::Block, Wish::EndCharge}) Make(side, held);
        const auto plays = [&](auto fits) {
            return [this, player, fits, before = m_fight.Fighter(player).currentMove] {
                const ControlsScript& fighter = m_fight.Fighter(player);
                return fighter.currentMove && fighter.currentMove != before && fighter.m_currentCard &&
                       fits(*fighter.m_currentCard);
            };
        };
        const auto playsA = [&](eMoveType type) {
            return plays([type](const Card& card) { return card.m_type == type; });
        };
        const auto charges = plays([](const Card& card) {
            return card.m_type == eMoveType::CHARGE || card.m_specialTier == eCardTier::SP_CHARGE;
        });
        const auto playsSpecial = plays(
            [](const Card& card) { return card.isSpecial() || card.m_isMatchSpecificMove == eMatchType::LADDER; });
        const TagTeam& team = *m_fight.Fighter(player).m_myTagPlayer->m_myTeam;
        const int partner = Draw(team.GetSize());
        const auto comesIn = [&] { return team.m_currentPlayerIndex == partner || !team.CanComeIn(partner); };
        const auto press = [](eButton button) { return static_cast<int>(button); };
        const Deed deeds[] = {
            {"strike", Wish::Press, press(eButton::TAP), playsA(eMoveType::TAP)},
            {"swipe", Wish::SwipeRight, 1, playsA(eMoveType::SWIPE)},
            {"block", Wish::Block, 1, [&] { return m_fight.Fighter(player).isBlocking; }},
            {"taunt", Wish::Press, press(eButton::TAUNT), playsA(eMoveType::TAUNT)},
            {"dash", Wish::Press, press(eButton::DASH_BACK), playsA(eMoveType::DASH_BACKWARD)},
            {"charge", Wish::Press, press(eButton::CHARGE), charges},
            {"begin a special", Wish::Press, press(eButton::MOVE_1), playsSpecial, true},
            {"begin a special", Wish::Press, press(eButton::MOVE_2), playsSpecial, true},
            {"begin a special", Wish::Press, press(eButton::MOVE_3), playsSpecial, true},
            {"call a partner", Wish::Tag, partner, comesIn},
            {"call a partner", Wish::Tag, partner, comesIn},
        };
        const Deed& deed = deeds[Draw(std::size(deeds))];
        const bool can = RunUntil(deed.isDone, [&](int frame) {
            if (deed.isSpecial) m_fight.Fighter(player).MyEnergySystem()->fillEnergy();
            const bool isFar = deed.isSpecial && m_fight.Fighter(player).DistancePercent() > Hands::DISTANCE_STRIKE;
            if (frame % 60 == 0)
                isFar ? Make(player, Wish::Press, press(eButton::DASH_FORWARD)) : Make(player, deed.wish, deed.what);
            if (frame % 60 == 45) Make(player, deed.wish == Wish::Block ? Wish::Block : Wish::EndCharge);
        });
        return can ? "" : fmt::format("player {} can't {}{}", player, deed.name, State());
    }

private:
    struct Deed
    {
        const char* name;
        Wish wish;
        int what;
        std::function<bool()> isDone;
        bool isSpecial = false; // which must be paid for, and reach him
    };

    int Draw(int count) { return static_cast<int>(m_dice() % static_cast<unsigned>(count)); }
    static void Make(int player, Wish wish, int what = 0)
    {
        Decisions::Make(player, Decisions::Kind::Wish, static_cast<int>(wish), what);
    }

    void PressAnything(int player)
    {
        constexpr eButton buttons[] = {eButton::TAP,   eButton::MOVE_1, eButton::MOVE_2,       eButton::MOVE_3,
                                       eButton::TAUNT, eButton::CHARGE, eButton::DASH_FORWARD, eButton::DASH_BACK};
        switch (const auto wish = static_cast<Wish>(Draw(12))) {
        case Wish::SwipeRight:
        case Wish::Block:
            return Make(player, wish, Draw(2));
        case Wish::Walk:
        case Wish::Assist:
            return Make(player, wish, Draw(3) - 1);
        case Wish::Tag:
            return Make(player, wish, Draw(3));
        case Wish::LetGo:
        case Wish::EndCharge:
            return Make(player, wish);
        default:
            Make(player, Wish::Press, static_cast<int>(buttons[Draw(std::size(buttons))]));
        }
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

    /// Whoever is held gets free after a while.
    void RunFrame()
    {
        using enum QuickTimeEvents::EventResult;
        if (const auto type = QuickTimeEvents::_running.type; type != QTEInfo::EventType::NULL_ && Draw(60) == 0)
            QuickTimeEvents::OnQTEResult(type, QuickTimeEvents::_info.IsPlayerPin ? CRITICAL : FAIL,
                                         QuickTimeEvents::fullCount);
        m_fight.RunFrames();
    }

    /// While nobody loses. Also true once the fight is over.
    template <class Holds, class Press> bool RunUntil(Holds holds, Press press)
    {
        constexpr int longest = 60 * 60; // frames
        for (int frame = 0; frame < longest && !m_isOver && !holds(); ++frame) {
            for (int player : {1, 2}) {
                HealthManager& health = *m_fight.Fighter(player).m_healthManager;
                if (!IsDeciding()) health.m_CurrentHealth = health.m_FullHealth;
            }
            if (KRN::timer < 30.0f) KRN::SetTimer(90.0f);
            press(frame);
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
    int m_rest = 2 + Draw(30); // frames between presses, on average
    bool m_isOver = false;
    const Connection m_end = KRN::OnRoundEnds.Connect([this](auto&&...) { m_isOver = true; });
};

}

TEST(FreeHands, CanDoEverythingHoweverWildTheFightWas)
{
    constexpr eMatchType rules[] = {eMatchType::STANDARD, eMatchType::NoDQ, eMatchType::SUBMISSION, eMatchType::LADDER,
                                    eMatchType::EVENT_B,  eMatchType::CAGE, eMatchType::ELIMINATION};
    const char* asked = std::getenv("FIGHTS");
    std::mt19937 dice = NewDice();
    for (int left = asked ? std::atoi(asked) : 3; left > 0 && !HasFailure(); --left) {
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
