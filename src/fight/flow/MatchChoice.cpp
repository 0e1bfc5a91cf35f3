#include "fight/flow/MatchChoice.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Contains.h"
#include "engine/base/Random.h"
#include "engine/data/Preferences.h"
#include "engine/data/Text.h"
#include "game/GameManager.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "roster/master/OpponentChoice.h"

#include <algorithm>

namespace {

using Names = CharMasterCollection::Names;

constexpr const char *sizeKey = "MatchSize", *difficultyKey = "MatchDifficulty", *rulesKey = "MatchRules",
                     *playersKey = "MatchPlayers", *metKey = "MatchMet";

const CharMasterCollection& Roster() { return Warehouse::Current().m_CharMasterCollection; }
const PlayerData& Player() { return PlayerData::Current(); }

/// The best wrestler of that name that the player owns; null if there is none.
std::shared_ptr<COwnedCharacter> BestOwned(eCharacterNames name)
{
    for (const auto& owned : Player().GetTopCharacters(static_cast<int>(Player().m_ownedCharacters.size())))
        if (owned->ActualName() == name) return owned;
    return nullptr;
}

/// The player's own wrestlers, the best first, then all others.
Names Everybody()
{
    Names names;
    const auto add = [&names](eCharacterNames name) {
        if (!Contains(names, name)) names.push_back(name);
    };
    for (const auto& owned : Player().GetTopCharacters(static_cast<int>(Player().m_ownedCharacters.size())))
        add(owned->ActualName());
    for (const auto& [key, character] : Roster().CharacterDictionary())
        if (!character->m_disableCharacter) add(character->m_IsActualChar);
    return names;
}

Names StoredNames(const char* key)
{
    Names names;
    for (const std::string& kept : Text::SplitWithoutEmpty(Preferences::GetText(key), ","))
        if (const auto name = EnumFrom<eCharacterNames>(kept)) names.push_back(*name);
    return names;
}

void Keep(const char* key, const Names& names)
{
    std::vector<std::string> texts;
    for (const eCharacterNames name : names) texts.push_back(EnumText(name));
    Preferences::SetText(key, Text::Join(texts, ","));
}

/// The player's own wrestlers among those chosen for the last match.
Names LastTeam()
{
    Names names = StoredNames(playersKey);
    std::erase_if(names, [](eCharacterNames name) { return !BestOwned(name); });
    return names;
}

/// Makes a wrestler with about that rating, with the fewest stars that allow it, or else the most possible.
std::shared_ptr<CharacterDetails> MakeGuest(eCharacterNames name, float rating)
{
    auto variants = Roster().GetAllCharactersWithIsActualChar(name, true);
    // if all variants of the wrestler are disabled, uses these, since the player owns one of them
    if (variants.empty()) variants = Roster().GetAllCharactersWithIsActualChar(name, false);
    std::ranges::sort(variants, {}, &CharacterDetails::m_MaxCharRating);
    const auto strongEnough = std::ranges::lower_bound(variants, rating, {}, &CharacterDetails::m_MaxCharRating);
    return MakeWithRating(strongEnough == variants.end() ? *variants.back() : **strongEnough, rating);
}

/// The factor on the first fighter's rating that follows from the classes of both.
float ClassFactor(const CharacterDetails& own, const CharacterDetails& opponent)
{
    const CLASS_BONUS_CONFIG& config = GameVariables::Instance().ClassBonusConfig;
    const int bonus = CharacterDetails::checkClassBonus(own.m_characterColors, opponent.m_characterColors);
    const float percent = bonus > 0   ? config.PositiveBonus.m_fRatingPercent
                          : bonus < 0 ? config.NegativeBonus.m_fRatingPercent
                                      : 0.0f;
    return 1.0f + percent / 100.0f;
}

/// The next name in the roster that suits, starting again at its beginning; the same name if no other suits.
eCharacterNames NextAfter(eCharacterNames name, const auto& suits)
{
    Names names = Everybody();
    if (auto place = std::ranges::find(names, name); place != names.end()) std::ranges::rotate(names, std::next(place));
    auto next = std::ranges::find_if(names, suits);
    return next == names.end() ? name : *next;
}

}

MatchChoice::MatchChoice()
    : m_difficulty(static_cast<eDifficulty>(Preferences::GetInt(difficultyKey, static_cast<int>(eDifficulty::MEDIUM)))),
      m_rules(static_cast<eMatchType>(Preferences::GetInt(rulesKey, static_cast<int>(eMatchType::STANDARD))))
{
    SetSize(Preferences::GetInt(sizeKey, 1));
}

void MatchChoice::SetSize(int size)
{
    m_players = LastTeam();
    for (const eCharacterNames name : Everybody())
        if (!Contains(m_players, name)) m_players.push_back(name);
    m_players.resize(std::min(m_players.size(), static_cast<size_t>(std::clamp(size, 1, largestTeam))));
    Preferences::SetInt(sizeKey, Size());
    DrawOpponents();
}

void MatchChoice::SetDifficulty(eDifficulty difficulty)
{
    m_difficulty = difficulty;
    Preferences::SetInt(difficultyKey, static_cast<int>(difficulty));
    for (size_t seat = 0; seat < m_opponents.size(); ++seat)
        if (IsTooHard(seat, m_opponents[seat])) return DrawOpponents();
}

void MatchChoice::SetRules(eMatchType rules)
{
    m_rules = rules;
    Preferences::SetInt(rulesKey, static_cast<int>(rules));
}

/// Draws random opponents. If possible, they have the gender that the player's fighters meet, aren't too hard for the
/// chosen difficulty, and didn't fight in the last match.
void MatchChoice::DrawOpponents()
{
    const Names met = StoredNames(metKey);
    m_opponents.assign(m_players.size(), eCharacterNames::None);
    for (size_t seat = 0; seat < m_opponents.size(); ++seat) {
        Names names = Everybody();
        const auto keepOnly = [&names](const auto& suits) {
            Names left;
            std::ranges::copy_if(names, std::back_inserter(left), suits);
            if (!left.empty()) names = std::move(left);
        };
        keepOnly([&](eCharacterNames name) { return IsFree(name); });
        keepOnly([&](eCharacterNames name) { return IsMatched(seat, name); });
        keepOnly([&](eCharacterNames name) { return !IsTooHard(seat, name); });
        keepOnly([&](eCharacterNames name) { return !Contains(met, name); });
        m_opponents[seat] = names[static_cast<size_t>(Random::Range(0, static_cast<int>(names.size())))];
    }
}

void MatchChoice::MeetAgain()
{
    const Names met = StoredNames(metKey);
    if (met.size() >= m_opponents.size()) std::copy_n(met.begin(), m_opponents.size(), m_opponents.begin());
}

bool MatchChoice::ReplacePlayer(size_t seat)
{
    const eCharacterNames before = m_players.at(seat);
    const bool isGuest = !BestOwned(before);
    m_players[seat] = NextAfter(
        before, [&](eCharacterNames name) { return !Contains(m_players, name) && !BestOwned(name) == isGuest; });
    Keep(playersKey, m_players);
    for (size_t other = 0; other < m_opponents.size(); ++other)
        if (Contains(m_players, m_opponents[other]) || !IsMatched(other, m_opponents[other])) ReplaceOpponent(other);
    return m_players[seat] != before;
}

/// Replaces the opponent by the next free wrestler of the roster, if possible one of the gender that the player's
/// fighter meets.
bool MatchChoice::ReplaceOpponent(size_t seat)
{
    const auto isFree = [this](eCharacterNames name) { return IsFree(name); };
    const eCharacterNames before = m_opponents.at(seat);
    m_opponents[seat] = NextAfter(before, [&](eCharacterNames name) { return isFree(name) && IsMatched(seat, name); });
    if (m_opponents[seat] == before) m_opponents[seat] = NextAfter(before, isFree);
    return m_opponents[seat] != before;
}

bool MatchChoice::IsFree(eCharacterNames name) const
{
    return !Contains(m_players, name) && !Contains(m_opponents, name);
}

bool MatchChoice::IsMatched(size_t seat, eCharacterNames opponent) const
{
    return Roster().GetCharacterMale(m_players.at(seat)) == Roster().GetCharacterMale(opponent);
}

/// Whether this opponent's class beats that of the player's fighter in the same place of the team (`seat`), although
/// the match isn't hard. Only hard matches may have such opponents.
bool MatchChoice::IsTooHard(size_t seat, eCharacterNames opponent) const
{
    const auto classOf = [](eCharacterNames name) {
        const CharacterDetails* character = Roster().GetCharacterOfLowestRarity(name, true);
        return character ? character->m_characterColors : eCharacterColors{};
    };
    return m_difficulty != eDifficulty::HARD &&
           CharacterDetails::checkClassBonus(classOf(opponent), classOf(m_players.at(seat))) > 0;
}

bool MatchChoice::HasGuest() const
{
    return std::ranges::any_of(m_players, [](eCharacterNames name) { return !BestOwned(name); });
}

QuestMatch::Squad MatchChoice::Players() const
{
    QuestMatch::Squad squad;
    const float guestsRating = Player().GetAverageTopCharacterRating(1);
    for (const eCharacterNames name : m_players) {
        const auto owned = BestOwned(name);
        squad.push_back(owned ? owned->m_character->ForQuickMatch() : MakeGuest(name, guestsRating));
    }
    return squad;
}

QuestMatch::Squad MatchChoice::Opponents(const QuestMatch::Squad& players) const
{
    constexpr float weaker = 0.75f, stronger = 1.05f;
    const float strength = m_difficulty == eDifficulty::EASY   ? weaker
                           : m_difficulty == eDifficulty::HARD ? stronger
                                                               : 1.0f;
    QuestMatch::Squad squad;
    for (size_t seat = 0; seat < m_opponents.size(); ++seat)
        squad.push_back(MakeGuest(m_opponents[seat], strength * players.at(seat)->m_CharRating));
    if (squad.size() != 1) return squad; // in a fight between teams, the classes don't change the ratings
    const CharacterDetails &own = *players.front(), &opponent = *squad.front();
    const float factor = ClassFactor(own, opponent) / ClassFactor(opponent, own);
    return {MakeGuest(m_opponents.front(), strength * own.m_CharRating * factor)};
}

void MatchChoice::SetRivals(eCharacterNames player, eCharacterNames opponent)
{
    m_players = {player};
    m_opponents = {opponent};
}

void MatchChoice::Begin() const
{
    if (m_players.empty()) return;
    constexpr size_t remembered = 3;
    Names met = m_opponents;
    std::ranges::copy(StoredNames(metKey), std::back_inserter(met));
    met.resize(std::min(met.size(), remembered));
    Keep(metKey, met);
    const QuestMatch::Squad players = Players();
    QuestMatch::Begin(players, Opponents(players), m_difficulty, m_rules);
}
