// The starter fighters: what their cards need is there.
#include "core/helpers/StringIdentifier.h"
#include "engine/data/Resources.h"
#include "engine/ui/layout/ObjectTemplate.h"
#include "fight/cards/Card.h"
#include "fight/cards/Deck.h"
#include "fight/cards/PlayerDeck.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveLoaders.h"
#include "fight/moves/MoveLookUpInfo.h"
#include "fight/moves/MoveTypes.h"
#include "roster/CharacterDetails.h"

#include <gmock/gmock.h>

#include <filesystem>

using testing::IsEmpty;

namespace {

struct Starter
{
    CharacterDetails character;
    std::shared_ptr<KRNCharacterInfo> info;
    Ptr<Deck> deck;
    MoveLookUpInfo moves;

    Starter(const std::string& name, bool isMale)
    {
        character.m_IsMale = isMale;
        character.m_name = name;
        character.m_currentDeckKey = "Deck_" + name;
        info = Resources::Load<KRNCharacterInfo>("06_CharacterAssets/" + StringIdentifier::GetMaleFemaleString(isMale) +
                                                 "/" + name);
        deck = PlayerDeck::GetDeckForKey(character);
        auto known = info->moves.front().attackMoves;
        for (Ptr<MoveInfo> move : MoveLoaders::LoadActions(*deck, character)) known.push_back(move);
        moves.SetCharacterMoves(known);
    }
};

std::vector<std::unique_ptr<Starter>> AllStarters()
{
    RegisterMoveTypes();
    DataAsset::Register<KRNCharacterInfo>();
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

TEST(FighterFiles, GiveEveryCardItsMoves)
{
    const auto starters = AllStarters();
    EXPECT_EQ(starters.size(), 8u);
    std::vector<std::string> missing;
    for (const auto& starter : starters) {
        auto expect = [&](bool isThere, const Card& card, const char* what) {
            if (!isThere) missing.push_back(starter->character.m_name + ", " + card.m_key + ": " + what);
        };
        EXPECT_EQ(starter->deck->GetCardsOfType(true).size(), 3u) << starter->character.m_name;
        for (const auto& [key, card] : starter->deck->m_cardDict) {
            expect(starter->moves.GetInitButtonPressByCard(*card) != ButtonPress::NONE, *card, "button");
            if (!card->isSpecial()) continue;
            expect(!!starter->moves.GetInitMoveForCard(*card), *card, "beginning");
            expect(!!starter->moves.GetLoopMoveForCard(*card), *card, "loop");
            expect(!!starter->moves.GetSuccessMoveForCard(*card), *card, "success");
            expect(!!starter->moves.GetInitMoveForPin(card->m_pinType), *card, "pin");
        }
        EXPECT_TRUE(starter->moves.GetStandupMove(eStandUpType::IsStanding)) << starter->character.m_name;
    }
    EXPECT_THAT(missing, IsEmpty());
}
