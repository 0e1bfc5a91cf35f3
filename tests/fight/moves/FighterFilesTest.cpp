// Whether the wrestlers have all files for their cards.
#include "core/helpers/StringIdentifier.h"
#include "engine/base/program/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Resources.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/data/Texts.h"
#include "engine/ui/layout/ObjectTemplate.h"
#include "fight/FightTypes.h"
#include "fight/cards/Card.h"
#include "fight/cards/CardCollection.h"
#include "fight/cards/Deck.h"
#include "fight/cards/PlayerDeck.h"
#include "fight/combat/FrameLink.h"
#include "fight/engine/KRN.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/moves/BasicMoves.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveLoaders.h"
#include "fight/moves/MoveLookUpInfo.h"
#include "roster/CharacterDetails.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <filesystem>

using testing::IsEmpty;

namespace {

// One fighter with everything the checks look at: the character, its info file, its deck, and its
// moves both as a list and in a `MoveLookUpInfo`.
struct Starter
{
    CharacterDetails character;
    std::shared_ptr<KRNCharacterInfo> info;
    Ptr<Deck> deck;
    std::vector<Ptr<MoveInfo>> known;
    MoveLookUpInfo moves;

    // The order matters: the deck is looked up through `character`, so its name and deck key are
    // set first, and the lookup gets `known` only when the deck's moves have joined the basic
    // attacks. The info file must hold at least one entry in `moves`.
    Starter(const std::string& name, bool isMale)
    {
        character.m_IsMale = isMale;
        character.m_name = name;
        character.m_currentDeckKey = "Deck_" + name;
        info = Resources::Load<KRNCharacterInfo>("06_CharacterAssets/" + StringIdentifier::GetMaleFemaleString(isMale) +
                                                 "/" + name);
        deck = PlayerDeck::GetDeckForKey(KRN::Objects(), character);
        known = info->moves.front().attackMoves;
        for (Ptr<MoveInfo> move : MoveLoaders::LoadActions(*deck, character)) known.push_back(move);
        moves.SetCharacterMoves(known);
    }
};

// Finds the fighters by their files, so a new one is checked without being listed here: "X.json"
// in a folder becomes the name "X". The types are registered first because the constructor of
// `Starter` already loads files.
std::vector<std::unique_ptr<Starter>> AllStarters()
{
    RegisterFightTypes();
    std::vector<std::unique_ptr<Starter>> starters;
    for (bool isMale : {true, false}) {
        const std::string folder = "content/06_CharacterAssets/" + StringIdentifier::GetMaleFemaleString(isMale);
        for (const auto& file : std::filesystem::directory_iterator(folder))
            if (file.path().extension() == ".json")
                starters.push_back(std::make_unique<Starter>(file.path().stem().string(), isMale));
    }
    return starters;
}

}

/// Collects what is missing in a fighter's files. Each text says what is missing, and for which move or card.
class Gaps
{
public:
    std::vector<std::string> all;

    // Runs all checks at once, so `all` is complete after construction. Only a reference to the
    // starter is kept, which must outlive this object.
    explicit Gaps(Starter& starter) : m_starter(starter)
    {
        for (const auto& [key, card] : starter.deck->m_cardDict) CheckCard(*card);
        for (const Ptr<MoveInfo>& move : starter.known) CheckMove(*move);
        CheckBody(*starter.info->moves.front().basicMoves);
        Expect(!!starter.moves.GetStandupMove(eStandUpType::IsStanding), "stand-up", "after a special");
    }

private:
    // Adds to the list instead of failing on the spot, so a single run names every gap of a
    // fighter.
    void Expect(bool isThere, const std::string& what, const std::string& of)
    {
        if (!isThere) all.push_back(m_starter.character.m_name + ": the " + what + " of " + of);
    }
    void CheckCard(const Card& card)
    {
        MoveLookUpInfo& moves = m_starter.moves;
        Expect(moves.GetInitButtonPressByCard(card) != ButtonPress::NONE, "button", card.m_key);
        // Ordinary cards need nothing but a button; the moves below are asked for special ones
        // only.
        if (!card.isSpecial()) return;
        // Works both ways: a submission without the HOLD icon is a gap, and so is the icon on a
        // card that is no submission.
        Expect(card.m_isSubmission == (card.m_icon == eCardIcon::HOLD), "sign that is only for holds", card.m_key);
        Expect(Texts::Has(card.m_name), "name " + card.m_name, card.m_key);
        Expect(!!moves.GetInitMoveForCard(card), "beginning", card.m_key);
        Expect(!!moves.GetLoopMoveForCard(card), "loop", card.m_key);
        Expect(!!moves.GetSuccessMoveForCard(card), "success", card.m_key);
        // a fighter who leaves the ring pins nobody, so such a card needs no move for a pin
        const bool isGoing = card.m_type == eMoveType::TAG_TRANSITION;
        Expect(isGoing || !!moves.GetInitMoveForPin(card.m_pinType), "pin", card.m_key);
    }
    /// Moves that follow without input must be among the fighter's own moves, since only those have their clips loaded.
    void CheckMove(const MoveInfo& move)
    {
        Expect(move.animationClip != nullptr, "clip", move.name);
        for (const Ptr<FrameLink>& link : move.frameLinks)
            for (const Ptr<MoveInfo>& next : link->linkableMoves)
                if (next && link->ignoreInputs)
                    Expect(std::ranges::count(m_starter.known, next) > 0, "link to " + next->name, move.name);
    }
    void CheckBody(const BasicMoves& body)
    {
        using Body = BasicMoves;
        // Pointers to members, so one loop covers all the moves. Each of these moves must exist,
        // since `clip1` is read through it.
        for (auto needed :
             {&Body::idle, &Body::moveForward, &Body::moveBack, &Body::blockingHighPose, &Body::blockingHighHit,
              &Body::getHitHigh, &Body::getHitLow, &Body::fallDown, &Body::standUp})
            Expect((body.*needed)->clip1 != nullptr, "clip", (body.*needed)->name);
    }

    Starter& m_starter;
};

TEST(FighterFiles, MissNoClipButtonPinStandUpOrLink)
{
    const auto starters = AllStarters();
    // Without a minimum the loop would pass on empty folders, having checked nobody.
    EXPECT_GE(starters.size(), 8u);
    for (const auto& starter : starters) {
        EXPECT_GE(starter->deck->GetCardsOfType(true).size(), 4u) << starter->character.m_name;
        EXPECT_THAT(Gaps(*starter).all, IsEmpty());
    }
}

TEST(FighterFiles, ABadCardCostsThatCardAlone)
{
    // Three cards, of which only the middle one names an unknown button. The third shows that
    // loading goes on after the bad one.
    const TemporaryFolder folder;
    ASSERT_TRUE(Files::Write(folder.Path() + "/Cards.json", R"({"m_cards": [{"m_key": "one", "m_myButton": "Body_Slam"},
        {"m_key": "two", "m_myButton": "Wheel_Slam"}, {"m_key": "three", "m_myButton": "Drill"}]})"));
    Resources::AddRoot(folder.Path());
    RegisterFightTypes();
    std::string said;
    // Joins all messages into one text, so the check at the end looks for a part of it. The
    // listener writes to the local `said` and is removed before the first assertion on the result,
    // which could leave the test early.
    const int listener =
        Log::AddListener([&](LogKind, std::string_view message, std::string_view) { said += message; });
    const auto cards = Resources::Load<CardCollection>("Cards");
    Log::RemoveListener(listener);
    ASSERT_TRUE(cards);
    ASSERT_EQ(cards->m_cards.size(), 2u);
    EXPECT_EQ(cards->m_cards.back().m_key, "three");
    // The index in the message counts from 0 and follows the file, so the second card is 1. In the
    // loaded list that place belongs to "three".
    EXPECT_THAT(said, testing::HasSubstr("Cards: m_cards[1] is left out: m_myButton: \"Wheel_Slam\" is no eMyButton"));
}
