/*
 * Turns the cards of a deck, and the character who plays them, into paths of move files, and
 * gathers the moves that MoveLibrary finds there. The public functions each fill a Collection
 * through the Add... helpers, which build names from the texts of the cards' enums and from the
 * side, action or reaction. A path without a file is skipped, so the helpers can try every name
 * that a card might have. The moves come out in the order in which they were first added. Only the
 * choice of an outro also depends on the current fight.
 */
#include "fight/moves/MoveLoaders.h"

#include "core/helpers/StringIdentifier.h"
#include "engine/base/Contains.h"
#include "engine/data/Resources.h"
#include "fight/cards/Card.h"
#include "fight/cards/Deck.h"
#include "fight/engine/KRNCharacterInfo.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/MoveRelation.h"
#include "fight/moves/MoveInfo.h"
#include "fight/moves/MoveLibrary.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"

#include <algorithm>

namespace {

using MoveLoaders::Moves;

// Both words are parts of file names. AddInitsAndLoops compares `side` with `action` as a pointer,
// not by its letters, so callers must pass these constants themselves.
constexpr const char* action = "Action";
constexpr const char* reaction = "Reaction";

/// Collects the existing moves below one character's folder, each once.
class Collection
{
public:
    // Paths given to Find and Add are relative to this folder and have no ".json", which
    // MoveLibrary appends.
    explicit Collection(const CharacterDetails& character)
        : m_folder("16_MoveAssets/" + StringIdentifier::GetMaleFemaleString(character.m_IsMale) + "/")
    {}

    Ptr<MoveInfo> Find(const std::string& path) const { return MoveLibrary::Load(m_folder + path); }
    void Add(const std::string& path)
    {
        // The library returns the same object for the same path, so a move that several cards
        // share is found again here and keeps its first place in the list.
        const Ptr<MoveInfo> move = Find(path);
        if (move && !Contains(moves, move)) moves.push_back(move);
    }

    Moves moves;

private:
    std::string m_folder;
};

void AddInitsAndLoops(Collection& found, const Card& card, const char* side)
{
    // With the loop type L and the kind K, the first action is "Specials/Inits&Loops/L/L Init
    // Action 1 K".
    const std::string loop = EnumText(card.m_loopType), kind = EnumText(card.m_blockableType);
    const std::string folder = "Specials/Inits&Loops/" + loop + "/", name = folder + loop + " ";
    const std::string first = name + "Init Action 1 " + kind;
    // A reaction has no "1" file of its own name. What the opponent does then is set by the
    // overrides of the first action, so that move is loaded only to read their names, and isn't
    // added itself.
    if (side == action)
        found.Add(first);
    else if (Ptr<MoveInfo> seizes = found.Find(first))
        for (const OpponentOverride& forced : seizes->opponentOverride) found.Add(folder + forced.moveName);
    // The loop's name lacks the kind, so cards that differ only in kind lead to the same loop,
    // which Add keeps once.
    found.Add(name + "Init " + side + " 2 " + kind);
    found.Add(name + "Loop " + side);
}

void AddSuccess(Collection& found, const Card& card, const char* side)
{
    const std::string button = EnumText(card.m_myButton);
    const std::string name = "Specials/Success/" + button + "/" + button;
    // A submission has no such move; LoadSuccess takes the parts of its hold instead.
    if (!card.m_isSubmission) found.Add(name + " Success " + side);
    if (card.m_myButton != eMyButton::Ladder_Attempt) return;
    for (const char* part : {" Break ", " Hit Success "}) found.Add(name + part + side);
}

std::string PinNameOf(const Card& card)
{
    // The pin's text is both the folder and the beginning of the file's name, so callers only
    // append the part and the side.
    const std::string pin = EnumText(card.m_pinType);
    return std::string(card.m_isSubmission ? "Specials/Submissions/" : "Specials/Pins/") + pin + "/" + pin;
}

void AddPin(Collection& found, const Card& card, const char* side)
{
    if (card.m_pinType == ePinType::None || card.m_pinType == ePinType::MAX) return;
    const std::string name = PinNameOf(card);
    for (const char* part : {" Pin Break ", " Pin Init ", " Pin Hold ", " Pin Loop ", " Pin Success ", " Pin LoopHit "})
        found.Add(name + part + side);
    // Generic pins try 4 parts with 3 variants each, so 12 paths besides the 6 above. The spelling
    // of the variants has to match the files letter for letter, as a name that doesn't match is
    // skipped without a message.
    if (card.m_pinType != ePinType::Generic) return;
    for (const char* part : {" Pin Break ", " Pin Init ", " Pin Loop ", " Pin Success "})
        for (const char* variant : {" Aggressive Var 1", " Agressive", " Var 1"})
            found.Add(name + part + side + variant);
}

void AddSpecials(Collection& found, const Deck& deck, const char* side)
{
    // Three passes keep the moves grouped over all cards: first the inits and loops, then the
    // successes, then the pins.
    const Deck::Cards specials = deck.GetCardsOfType(true);
    for (Ptr<Card> card : specials) AddInitsAndLoops(found, *card, side);
    for (Ptr<Card> card : specials) AddSuccess(found, *card, side);
    for (Ptr<Card> card : specials) AddPin(found, *card, side);
}

std::vector<eLoopType> LoopTypes(const Deck& deck)
{
    // Each type is listed once, so LoadAllReversals doesn't go through the same pair of types
    // again for every further card.
    std::vector<eLoopType> types;
    for (Ptr<Card> card : deck.GetCardsOfType(true))
        if (!Contains(types, card->m_loopType)) types.push_back(card->m_loopType);
    return types;
}

void AddReversals(Collection& found, eLoopType source, eLoopType target, const char* side)
{
    const std::string name =
        "Specials/Reversals/Reverse " + EnumText(source) + " " + EnumText(target) + " " + std::string(side);
    found.Add(name);
    // Variations count from 1: a count of 2 adds " VAR_1" and " VAR_2" to the plain name, and a
    // count of 0 adds nothing.
    for (int i = 1; i <= MoveRelation::GetReversalVariationCount(source, target); ++i)
        found.Add(name + " VAR_" + std::to_string(i));
}

const std::string genericOutro = "Outro_Generic_Win_01";

bool IsAmongGreatest(const CharacterDetails& character)
{
    return character.m_characterRarity == eRarity::STAR_5 || character.m_characterRarity == eRarity::STAR_6;
}

/// Returns the outro that all winners of such a match share: after fights for a title, on ladders and in some events.
/// Empty if the winner celebrates in their own way. `isPlayer`: the winner is the player's wrestler.
std::string SharedOutro(const CharacterDetails& character, bool isPlayer)
{
    const FightBase* fight = GameManager::CurrentFight();
    if (!fight) return {};
    const bool isForTitle = FightBase::GetFightTitle(fight->m_fightType);
    // Ladders are checked before titles, so a title match on a ladder gets a ladder outro and not
    // the shared one for titles.
    if (FightBase::GetFightLadder(fight->m_matchType)) {
        const std::string outro = "Ladder_Attempt/Ladder_Attempt_Outro";
        if (!isForTitle) return outro + "_01";
        const auto& episode = GameManager::m_instance->m_currentEpisode;
        const bool isForPrize = episode && episode->m_showType == eShowType::SPECIAL_10;
        // If the opponent wins a title match, the name ends in "_Outro_Opp" in a SPECIAL_10
        // episode and in "_Outro_Opp_Belt" otherwise; for the player, "_Opp" is missing.
        return outro + (isPlayer ? "" : "_Opp") + (isForPrize ? "" : "_Belt");
    }
    if (isForTitle) return "Shared/TitleMatch_Outro";
    return fight->m_matchType == eMatchType::EVENT_B && IsAmongGreatest(character) ? genericOutro : "";
}

/// Returns the outro of an elimination match. There, wrestlers with 5 or 6 stars use that of their variant with fewer
/// stars; all others use their own.
Ptr<MoveInfo> OutroOfLesserSelf(const CharacterDetails& character, Ptr<MoveInfo> own)
{
    const FightBase* fight = GameManager::CurrentFight();
    if (!fight || fight->m_matchType != eMatchType::ELIMINATION || !IsAmongGreatest(character)) return own;
    const CharacterDetails* lesser =
        Warehouse::Current().m_CharMasterCollection.GetCharacterForGenericOutro(character.m_eNames);
    const auto record = lesser ? Resources::Load<KRNCharacterInfo>(
                                     "06_CharacterAssets/" + StringIdentifier::GetMaleFemaleString(lesser->m_IsMale) +
                                     "/" + lesser->m_charAssetName)
                               : nullptr;
    // Without a variant, its record or any moves in it, the character's own outro stays. The
    // variant's outro can itself be null, which LoadOutro handles.
    return record && !record->moves.empty() ? record->moves.front().cinematicOutro : own;
}

}

Moves MoveLoaders::LoadActions(const Deck& deck, const CharacterDetails& character)
{
    Collection found(character);
    for (Ptr<Card> card : deck.GetTauntCards()) found.Add("Taunts/" + EnumText(card->m_myButton));
    AddSpecials(found, deck, action);
    // A charge is made of three files: for the button B, these are "Basic/B/B_In",
    // "Basic/B/B_Loop" and "Basic/B/B_Strike".
    for (Ptr<Card> card : deck.GetCardsOfType(false, eMoveType::CHARGE)) {
        const std::string button = EnumText(card->m_myButton);
        for (const char* part : {"_In", "_Loop", "_Strike"}) found.Add("Basic/" + button + "/" + button + part);
    }
    return found.moves;
}

Moves MoveLoaders::LoadSuccess(const Card& card, const CharacterDetails& character)
{
    Collection found(character);
    AddSuccess(found, card, action);
    // The parts are added in the order in which the hold runs. Unlike in AddPin, the break and the
    // "LoopHit" are left out, since here the special succeeds.
    if (card.m_isSubmission)
        for (const char* part : {" Pin Init ", " Pin Hold ", " Pin Loop ", " Pin Success "})
            found.Add(PinNameOf(card) + part + action);
    return found.moves;
}

Moves MoveLoaders::LoadReactions(const Deck& opponentsDeck, const CharacterDetails& character)
{
    Collection found(character);
    // The opponent's cards decide the names, but the files come from the folder for this
    // character.
    AddSpecials(found, opponentsDeck, reaction);
    return found.moves;
}

/// Loads the moves in which one fighter reverses the other's special. In their names, "Reaction" is the move of the
/// fighter who reverses.
Moves MoveLoaders::LoadAllReversals(const Deck& deck, const Deck& opponentsDeck, const CharacterDetails& character)
{
    Collection found(character);
    for (eLoopType own : LoopTypes(deck))
        for (eLoopType opponents : LoopTypes(opponentsDeck)) {
            // The type of the special that is reversed comes first. If this fighter has type A and
            // the opponent type B, the names are "Reverse B A Reaction" for reversing and "Reverse
            // A B Action" for being reversed.
            AddReversals(found, opponents, own, reaction);
            AddReversals(found, own, opponents, action);
        }
    return found.moves;
}

Ptr<MoveInfo> MoveLoaders::LoadOutro(const CharacterDetails& character, bool isPlayer, Ptr<MoveInfo> own)
{
    const std::string shared = SharedOutro(character, isPlayer);
    const Ptr<MoveInfo> usual = OutroOfLesserSelf(character, own);
    // A shared outro goes before the usual one. If there is neither, the generic outro is tried.
    if (usual && shared.empty()) return usual;
    Collection found(character);
    found.Add("IntroOutro/" + (shared.empty() ? genericOutro : shared));
    // If the file for the shared outro doesn't exist, the winner falls back on the usual one,
    // which may be null.
    return found.moves.empty() ? usual : found.moves.front();
}
