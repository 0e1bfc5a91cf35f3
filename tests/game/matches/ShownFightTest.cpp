// Whatever both sides press, the screen shows who is in the ring and in which state, which abilities work, and which
// specials can be played.
//     SEED=7 FIGHTS=50 build/game_tests --gtest_filter=ShownFight.*
#include "engine/base/Random.h"
#include "engine/ui/Widgets.h"
#include "fight/abilities/AdvanceAbility.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/cards/Card.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/flow/MatchChoice.h"
#include "fight/flow/QuickTimeEvents.h"
#include "fight/hands/Hands.h"
#include "fight/hud/PanelGamePlayer.h"
#include "fight/hud/PanelGamePlayerAbilityObject.h"
#include "fight/hud/PanelGamePlayerObject.h"
#include "fight/hud/PanelGameSpecial.h"
#include "fight/hud/PanelGameSpecialObject.h"
#include "fight/moves/MoveMapBase.h"
#include "game/StartedGame.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "support/Asked.h"
#include "support/Dice.h"
#include "support/WildHands.h"

#include <fmt/format.h>

namespace {

using State = UIManager::GameState;

// Plays fights drawn at random and compares the screen with them after each frame. Begin draws and
// starts a fight, PressAnything acts for both sides, and Look compares. The fixture's draws come
// from m_dice, so another draw put between them changes what the same seed plays from there on.
class ShownFight : public GameTest
{
protected:
    void Begin()
    {
        constexpr eMatchType rules[] = {eMatchType::STANDARD, eMatchType::NoDQ, eMatchType::SUBMISSION,
                                        eMatchType::CAGE};
        MatchChoice choice;
        // Draw gives 0 to count - 1, so adding 1 makes team sizes from 1 up to the largest.
        choice.SetSize(1 + Draw(MatchChoice::largestTeam));
        choice.SetRules(rules[Draw(std::size(rules))]);
        const QuestMatch::Squad players = choice.Players(), opponents = choice.Opponents(players);
        for (const QuestMatch::Squad& squad : {players, opponents})
            for (const auto& member : squad) member->InitCharacterDetailsForMaxRankAndLevel(); // unlocks all abilities
        QuestMatch::Begin(players, opponents);
        UiPlayer::RunUntil([] { return KRN::newRoundCasted && UIManager::GetStateGame() == State::FIGHT; }, 60.0f);
        // In about half of the fights, the computer also plays side 2, in addition to the random
        // presses.
        KRN::SetCPU(2, Draw(2) == 0);
        // Gives 5 to 19. PressAnything acts for a side when a draw below this number is 0, so with
        // 5 a side presses in one frame of five on average.
        m_rest = static_cast<size_t>(5 + Draw(15));
        // Drops the counts of the fight before, which would otherwise bring a difference in this
        // one closer to the limit.
        m_wrong.clear();
    }

    void PressAnything()
    {
        using enum QuickTimeEvents::EventResult;
        for (const int player : {1, 2}) {
            if (Draw(m_rest) == 0) WildHands(player, m_dice).PressAnything();
            // Fills the energy about once in 200 frames for each side, so that specials also
            // become affordable without a long build-up.
            if (Draw(200) == 0) KRN::GetControlsScript(player)->MyEnergySystem()->fillEnergy();
        }
        // The draw stands last, so the dice are used here only while an event is running. It then
        // ends after 90 frames on average, critically if the player does the pinning, and
        // otherwise as a failure.
        if (const auto type = QuickTimeEvents::_running.type; type != QTEInfo::EventType::NULL_ && Draw(90) == 0)
            QuickTimeEvents::OnQTEResult(type, QuickTimeEvents::_info.IsPlayerPin ? CRITICAL : FAIL,
                                         QuickTimeEvents::fullCount);
    }

    void Look()
    {
        // During a tag, fighter and display change places at different moments. The counts are
        // cleared, so that differences from before the tag don't add to those after it.
        if (Hands::IsAnybodyTagging()) return m_wrong.clear();
        const auto& top = *UIManager::GetInstance()->_pnlGamePlayer->Get<PanelGamePlayer>();
        for (const int player : {1, 2}) {
            const ControlsScript& fighter = *KRN::GetControlsScript(player);
            const HealthManager& health = *fighter.m_healthManager;
            const PanelGamePlayerObject& shown = player == 1 ? *top.playerObj : *top.opponentObj;
            // Both sides of the comparison are rounded to whole percents, so that tiny differences
            // don't count: 0.496 and 0.504 both become 50.
            const auto percent = [](float part) { return static_cast<int>(std::lround(100.0f * part)); };
            Compare(player, "name", shown.labelName->Text(),
                    Text::ToUpper(fighter.m_CharacterDetailsRef->NameDisplay()));
            Compare(player, "health", percent(shown.barHealth->Value()), percent(health.FactorHealth()));
            Compare(player, "lent health", percent(shown.abilityBarHealth->Value()),
                    percent(health.FactorAbilityHealth()));
            Compare(player, "abilities", Shown(player == 1 ? *top.gridAbilityPlayer : *top.gridAbilityOpponent),
                    Running(player));
        }
        const auto& specials = *UIManager::GetInstance()->_pnlGameSpecial->Get<PanelGameSpecial>();
        // Leaves the counts of the specials as they are, unlike the tag above, so a difference
        // goes on counting once the buttons are back.
        if (!specials.GetActive() || KRN::IsInSpecial() || KRN::IsInCinematicMode()) return;
        const ControlsScript& fighter = *KRN::GetControlsScript(1);
        for (int i = 0; i < specials.SpecialObjectCount(); ++i) {
            const PanelGameSpecialObject& button = *specials.GetSpecialObject(i);
            const Ptr<Card> card = fighter.GetMyMoveMap()->GetCard(button.Map());
            if (!card) continue;
            Compare(i, "special", button.labelName->Text(), Texts::Get(card->m_name));
            Compare(i, "lit", button.Ready(), fighter.MyEnergySystem()->m_energy >= card->m_cost);
        }
    }

    // The count must be at least 1, since the range would otherwise end below its start. For this
    // reason m_rest starts at 1 and not at 0.
    int Draw(size_t count) { return std::uniform_int_distribution(0, static_cast<int>(count) - 1)(m_dice); }

private:
    using Kinds = std::multiset<eCharacterAbility>;

    // A multiset, so that two icons of the same kind must stand for two working abilities.
    static Kinds Shown(const Grid& icons)
    {
        Kinds kinds;
        for (const auto* icon : icons.Object().GetAllInChildren<PanelGamePlayerAbilityObject>())
            kinds.insert(icon->Ability());
        return kinds;
    }
    /// The kinds of abilities that work on that side.
    static Kinds Running(int side)
    {
        Kinds kinds;
        // Goes through the abilities of both fighters, since one that belongs to a fighter may
        // work on the opponent. GetAbilityPlayer tells the side on which it works, and only those
        // of the wanted side are counted.
        for (const int owner : {1, 2}) {
            const CharacterDetails& character = *KRN::GetControlsScript(owner)->m_CharacterDetailsRef;
            auto all = CharacterAbilities::GetAllAbilities(character);
            all.push_back(character.m_StunAbility);
            all.push_back(character.m_TauntAbility);
            for (const Ptr<AbilityBase>& ability : all) {
                const auto* design = dynamic_cast<const AdvanceAbility*>(ability.Get());
                // An ability that isn't an AdvanceAbility has no say in whether it is shown, so it
                // counts whenever it is active. The cast of a null pointer gives null, and the
                // first condition then leaves the entry out.
                if (ability && ability->IsActive() && (!design || design->IsShown()) &&
                    AbilityBase::GetAbilityPlayer(ability->m_eAbilityType, owner) == side)
                    kinds.insert(ability->m_eAbility);
            }
        }
        return kinds;
    }

    /// Compares what the screen shows with the fight. Fails if the two differ for too long, since the screen may follow
    /// a moment later.
    template <class T> void Compare(int place, const char* what, const T& shown, const T& is)
    {
        constexpr int patience = 90; // frames for which the screen may differ from the fight
        // The key holds the text as a string, so equal words meet in the same count. The place is
        // a side for the upper panel, and a button's index for the specials.
        int& frames = m_wrong[{place, what}];
        frames = shown == is ? 0 : frames + 1;
        // Compares with == so that a lasting difference is reported once, in its 90th frame. If
        // the two agree again after 89 frames, the count returns to 0 and nothing is reported.
        if (frames == patience) EXPECT_EQ(shown, is) << what << " of " << place;
    }

    std::mt19937 m_dice = NewDice();
    size_t m_rest = 1; // frames between presses, on average
    std::map<std::pair<int, std::string>, int> m_wrong;
};

}

TEST_F(ShownFight, IsTheOneThatIsFought)
{
    constexpr int longest = 60 * 100; // frames after which a fight isn't watched any longer
    StartGame();
    PlayerData::Current().m_XpLevels.m_CurrentXpLevel = 40;
    for (int left = Asked("FIGHTS", 4); left > 0 && !HasFailure(); --left) {
        Begin();
        for (int frame = 0; frame < longest && !HasFailure(); ++frame) {
            // A fight may end before the time is up. Any state but these two ends the watching,
            // since the panels no longer show a running fight.
            const State state = UIManager::GetStateGame();
            if (state != State::FIGHT && state != State::EVENT) break;
            PressAnything();
            UiPlayer::RunFrames();
            Look();
        }
        GameManager::m_instance->AttemptChangeState(eGameState::MENU, true);
        ASSERT_TRUE(RunUntilMenu(UIManager::MenuState::HOME));
    }
}
