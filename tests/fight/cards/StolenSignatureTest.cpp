// Whoever has a ticket for it plays one of the opponent's signatures.
#include "fight/cards/Card.h"
#include "fight/cards/Deck.h"
#include "fight/cards/PlayerDeck.h"
#include "fight/controller/ControlsScript.h"
#include "fight/episodes/FightBase.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"
#include "support/RealFight.h"

#include <gmock/gmock.h>

#include <set>

using testing::Contains;
using testing::ElementsAre;
using testing::Not;

/// In many matches by such rules; "" for nothing.
static std::set<std::string> Stolen(const std::string& thief, const std::string& victim, eMatchType rules)
{
    constexpr int matches = 30;
    const RealFight fight(thief, victim);
    GameManager::CurrentFight()->m_matchType = rules;
    CharacterDetails& him = *fight.Fighter(1).m_CharacterDetailsRef;
    him.m_iCountAppliedStealSkill = 1;
    std::set<std::string> keys;
    for (int i = 0; i < matches; ++i) {
        Heap heap;
        const Ptr<Deck> deck = PlayerDeck::GetDeckForKey(
            heap, him, {.checkMatch = true, .opponent = fight.Fighter(2).m_CharacterDetailsRef.Get()});
        const Ptr<Card> card = deck->GetStolenSignature();
        keys.insert(card ? card->m_key : "");
    }
    return keys;
}

TEST(StolenSignature, IsOneThatTheThiefHasNotGotHimself)
{
    EXPECT_THAT(Stolen("Anvil", "Walrus", eMatchType::STANDARD), ElementsAre("side_slam"));
}

TEST(StolenSignature, NeedsALadderOnlyWhereThereAreWeapons)
{
    EXPECT_THAT(Stolen("Anvil", "Falcon", eMatchType::STANDARD), Not(Contains("ladder_splash")));
    EXPECT_THAT(Stolen("Anvil", "Falcon", eMatchType::NoDQ), Contains("ladder_splash"));
}
