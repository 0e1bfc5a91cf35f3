// An item (a skill ticket) lets a wrestler steal signature moves. The fighter steals one from the opponent, and plays
// it.
#include "fight/abilities/AbilityBase.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/cards/Card.h"
#include "fight/cards/Deck.h"
#include "fight/cards/PlayerDeck.h"
#include "fight/controller/ControlsScript.h"
#include "fight/episodes/FightBase.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/teams/TagManager.h"
#include "fight/teams/TagTeam.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"
#include "support/RealFight.h"

#include <gmock/gmock.h>

#include <set>

using testing::Contains;
using testing::ElementsAre;
using testing::Not;

/// The signatures that are stolen in many matches with these rules; "" stands for none.
static std::set<std::string> Stolen(const std::string& thief, const std::string& victim, eMatchType rules)
{
    // One theft gives just one of the signatures that may be stolen, so it is repeated and the
    // keys are gathered in a set. A test that expects a certain key relies on thirty draws being
    // enough to bring it up at least once.
    constexpr int matches = 30;
    const RealFight fight(thief, victim);
    // The rules belong to the fight that is current, so the match must have been built before they
    // can be changed.
    GameManager::CurrentFight()->m_matchType = rules;
    CharacterDetails& details = *fight.Fighter(1).m_CharacterDetailsRef;
    details.m_iCountAppliedStealSkill = 1;
    std::set<std::string> keys;
    for (int i = 0; i < matches; ++i) {
        // Each round has a heap and a deck of its own. The key outlives both, since the set holds
        // strings of its own.
        Heap heap;
        const Ptr<Deck> deck = PlayerDeck::GetDeckForKey(
            heap, details, {.checkMatch = true, .opponent = fight.Fighter(2).m_CharacterDetailsRef.Get()});
        const Ptr<Card> card = deck->GetStolenSignature();
        keys.insert(card ? card->m_key : "");
    }
    return keys;
}

TEST(StolenSignature, IsOneThatTheThiefLacks)
{
    // The set must hold this key and nothing else, so a single draw that yields no card, and thus
    // "", fails the test too.
    EXPECT_THAT(Stolen("Anvil", "Walrus", eMatchType::STANDARD), ElementsAre("side_slam"));
}

TEST(StolenSignature, NeedsALadderOnlyWhereThereAreWeapons)
{
    EXPECT_THAT(Stolen("Anvil", "Falcon", eMatchType::STANDARD), Not(Contains("ladder_splash")));
    EXPECT_THAT(Stolen("Anvil", "Falcon", eMatchType::NoDQ), Contains("ladder_splash"));
}

TEST(StolenSignature, BringsTheAbilityThatItsOwnerHasWithIt)
{
    RealFight fight("Titan", "Falcon");
    ASSERT_TRUE(fight.RunToBell());
    CharacterDetails& thief = *fight.Fighter(1).m_CharacterDetailsRef;
    const SignatureMoveAbility& original = fight.Fighter(2).m_CharacterDetailsRef->m_SigMoveAbility1;
    const Ptr<Card> card = fight.Fighter(1).GetMyMoveMap()->GetCard(eButton::MOVE_2);
    // The card is marked as stolen by hand and given the button of the owner's ability, so the
    // test needs no lucky draw from a deck.
    card->m_isStolenSignature = true;
    card->m_myButton = original.abilityMove;
    const TagManager& teams = TagManager::Current();
    teams.m_playerTagTeam->SetAbilityForStolenMove(*teams.m_opponentTagTeam);
    // Chance mustn't decide whether the ability starts. This comes after the call above, so that
    // an ability which that call adds to the list is raised to 100 as well.
    for (const Ptr<AbilityBase>& ability : thief.m_MyCharAbilities) ability->m_probabilityLerped = 100.0f;
    const auto isRunning = [&] {
        return CharacterAbilities::HasRunningAbility(thief, eAbilityCategoryType::HEALTH_BLEED);
    };
    // Without this check, an ability that was running before the trigger would pass for one that
    // the trigger started.
    EXPECT_FALSE(isRunning());
    CharacterAbilities::CheckSignatureMoveAbilityTrigger(thief, 1, original.abilityMove, false, false, -1.0f);
    EXPECT_TRUE(isRunning());
}
