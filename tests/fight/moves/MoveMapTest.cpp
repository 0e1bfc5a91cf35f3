/*
 * Deals made-up cards into a deck and checks which card or move a button leads to. The map gets
 * its cards through the player's deck, so tests that use it for cards deal first and then call
 * Init. Moves are handed to its lookup separately and are found by their role, button or pin type.
 * Several tests also count the draws from the shared random generator, because a draw too many or
 * too few would change the results of all later ones.
 */
#include "determinism/services/Det.h"
#include "fight/cards/Card.h"
#include "fight/cards/Deck.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/teams/TagPlayer.h"

#include <gmock/gmock.h>

#include <set>

namespace {

class MoveMap : public testing::Test
{
protected:
    MoveMap()
    {
        player->m_currentDeck = deck;
        // The generator is shared by the whole program. A fixed seed makes each test draw the same
        // numbers, whatever ran before it.
        Det::Rng().Reset(7);
    }

    Ptr<Card> Deal(const std::string& key, eMoveType type, eCardTier tier = eCardTier::BASIC,
                   eMyButton button = eMyButton::NONE)
    {
        const Ptr<Card> card = heap.Make<Card>();
        card->m_key = key;
        card->m_type = type;
        card->m_specialTier = tier;
        card->m_myButton = button;
        // The deck files cards by key, so a second card with the same key would replace the first.
        deck->m_cardDict[key] = card;
        return card;
    }
    Ptr<MoveInfo> Move(eReversalResult role, eMyButton card, ButtonPress button)
    {
        const Ptr<MoveInfo> move = heap.Make<MoveInfo>();
        move->m_reversalType = role;
        move->myButton = {card};
        move->buttonExecution = {button};
        return move;
    }
    int64_t Draws() const { return Det::Rng().DrawCount(); }

    Heap heap;
    Ptr<Deck> deck = heap.Make<Deck>();
    Ptr<TagPlayer> player = heap.Make<TagPlayer>();
    Ptr<MoveMapBase> map = heap.Make<MoveMapBase>();
};

}

TEST_F(MoveMap, LetsSpecialsOfATierTakeTurns)
{
    Deal("a", eMoveType::SUPER, eCardTier::SP_SUPER);
    Deal("b", eMoveType::SUPER, eCardTier::SP_SUPER);
    map->Init(player);
    const Ptr<Card> first = map->GetCard(eButton::MOVE_1);
    // A used card goes behind the others of its tier. With two cards the order is first, second,
    // first, whichever of them began.
    map->RemoveUsedButton(first);
    const Ptr<Card> second = map->GetCard(eButton::MOVE_1);
    EXPECT_NE(first, second);
    map->RemoveUsedButton(second);
    EXPECT_EQ(map->GetCard(eButton::MOVE_1), first);
    EXPECT_FALSE(map->GetCard(eButton::MOVE_3)) << "there is none of that tier";
    EXPECT_EQ(map->GetButtonPress(eButton::MOVE_3, true, nullptr), ButtonPress::NONE);
}

TEST_F(MoveMap, DrawsOneOfTheCardsOnAButtonAndRemembersIt)
{
    for (auto [key, button] :
         {std::pair("one", eMyButton::Tap_1), {"two", eMyButton::Tap_2}, {"three", eMyButton::Tap_3}})
        Deal(key, eMoveType::TAP, eCardTier::BASIC, button);
    map->Init(player);
    map->MyMoveLookUp().SetCharacterMoves({Move(eReversalResult::BASIC, eMyButton::Tap_1, ButtonPress::Button11),
                                           Move(eReversalResult::BASIC, eMyButton::Tap_2, ButtonPress::Button12),
                                           Move(eReversalResult::BASIC, eMyButton::Tap_3, ButtonPress::Button13)});
    std::set<std::string> keys;
    for (int i = 0; i < 50; ++i) {
        const int64_t before = Draws();
        // The key is made of the player's number and the engine button, such as "P2" and
        // "Button11". Each request costs exactly one draw.
        keys.insert(map->GetButtonKey(eButton::TAP, true, nullptr, 2));
        EXPECT_EQ(Draws(), before + 1);
    }
    // The set is sorted and holds each key once. Fifty even draws would miss one of three cards
    // about five times in a billion, and the seed makes the result repeatable.
    EXPECT_THAT(keys, testing::ElementsAre("P2Button11", "P2Button12", "P2Button13"));
    EXPECT_EQ(map->RequestingCard()->m_type, eMoveType::TAP);
    // No card was dealt for this button, so the key ends in NONE.
    EXPECT_EQ(map->GetButtonKey(eButton::TAG, false, nullptr, 1), "P1NONE");
}

TEST_F(MoveMap, TakesTheCardOfTheSameChargeWithoutADraw)
{
    Deal("fist", eMoveType::CHARGE)->m_chargeType = eChargeType::CHARGE_PUNCH;
    const Ptr<Card> boot = Deal("boot", eMoveType::CHARGE);
    boot->m_chargeType = eChargeType::CHARGE_KICK;
    map->Init(player);
    // This card is not in the deck and serves as a pattern: its charge type alone singles out the
    // boot.
    Card wanted;
    wanted.m_chargeType = eChargeType::CHARGE_KICK;
    const int64_t before = Draws();
    EXPECT_EQ(map->PeekCardForButton(eButton::CHARGE, &wanted), boot);
    EXPECT_EQ(Draws(), before);
}

TEST_F(MoveMap, KeepsPinsApartFromWhatBeginsASpecial)
{
    const Ptr<MoveInfo> init = Move(eReversalResult::INIT_1, eMyButton::NONE, ButtonPress::Button1);
    const Ptr<MoveInfo> pin = Move(eReversalResult::INIT_1, eMyButton::NONE, ButtonPress::NONE);
    pin->m_isPinType = true;
    pin->m_pinType = ePinType::Generic;
    MoveLookUpInfo& moves = map->MyMoveLookUp();
    // Both moves have the role INIT_1, and the pin comes first, so a search by role alone would
    // find the wrong one for a plain card.
    moves.SetCharacterMoves({pin, init});
    EXPECT_EQ(moves.GetInitMoveForCard(Card()), init);
    EXPECT_EQ(moves.GetInitMoveForPin(ePinType::Generic), pin);
    EXPECT_EQ(moves.GetInitMoveForPin(ePinType::Generic, false), pin);
    const int64_t before = Draws();
    // With no candidate there is nothing to choose from, so no number may be drawn either.
    EXPECT_FALSE(moves.GetInitMoveForPin(ePinType::Generic, true)) << "there is no aggressive one";
    EXPECT_EQ(Draws(), before);
    Card submission;
    submission.m_isSubmission = true;
    submission.m_pinType = ePinType::Generic;
    // A submission card leads to the beginning of its pin, although that move's role is not
    // SUCCESS.
    EXPECT_EQ(moves.GetSuccessMoveForCard(submission), pin);
}

TEST_F(MoveMap, AsksTheDeckForCardsThatAreLeft)
{
    const Ptr<Card> slam = Deal("slam", eMoveType::SPECIAL_MOVE, eCardTier::SP_SHARED);
    const Ptr<Card> stolen = Deal("stolen", eMoveType::SIGNATURE, eCardTier::SP_SIGNATURE);
    stolen->m_isStolenSignature = true;
    slam->m_loopType = eLoopType::TURNBUCKLE;
    Deal("tap", eMoveType::TAP);
    // The tap card is not counted, which leaves the special move and the signature.
    EXPECT_EQ(deck->GetCardsOfType(true).size(), 2u);
    EXPECT_EQ(deck->GetExclusiveCard({stolen}, eCardTier::SP_SHARED), slam);
    EXPECT_EQ(deck->GetCardOfLoopType(eLoopType::TURNBUCKLE), slam);
    EXPECT_EQ(deck->GetStolenSignature(), stolen);
    const int64_t before = Draws();
    // The cards in the list are excluded. Above, the slam was still left; here nothing of its tier
    // remains, so the result is null and no draw is made.
    EXPECT_FALSE(deck->GetExclusiveCard({slam, stolen}, eCardTier::SP_SHARED));
    EXPECT_EQ(Draws(), before);
}
