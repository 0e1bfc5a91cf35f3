/*
 * Folds an ability's modifiers, in list order, into one ModifiedEffect: the parameter, the
 * operator, the caps and whether the condition failed. Evaluate hands each modifier to Process,
 * which chooses a handler by type; a handler that holds ends the walk, so the modifiers act as
 * alternatives. Several handlers read the values of the ability's whole modifier list, not only
 * those of the modifier in hand. Some also write to the ability's memory, to its character or to
 * the modifier itself, so a second evaluation can give another result than the first.
 */
#include "fight/abilities/AbilityModifierRules.h"

#include "fight/abilities/AbilityBase.h"
#include "fight/abilities/AbilityCollection.h"
#include "fight/abilities/SideDraw.h"
#include "fight/cards/Card.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/episodes/FightBase.h"
#include "fight/teams/TagManager.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"

#include <algorithm>
#include <span>

namespace {

using Type = eAbilityModifierTypes;
using Attribute = eModifierAttribute;
using Characters = std::span<const Ptr<CharacterDetails>>;

/// Calls `use` with every value that the ability's modifiers give for the attribute, in their order.
template <class Use> void ForEachValue(const AbilityBase& ability, Attribute attribute, Use use)
{
    // Attributes and values are parallel lists: value i belongs to attribute i, so the value list
    // must be at least as long as the attribute list.
    for (const AbilityModifier& modifier : ability.AbilityModifierList)
        for (size_t i = 0; i < modifier.modifierAttributes.size(); ++i)
            if (modifier.modifierAttributes[i] == attribute) use(modifier, modifier.modifierValueList[i]);
}

// If several modifiers give the attribute, the last one wins; the result is empty if none does,
// which callers tell apart from a value of 0.
std::optional<float> LastValue(const AbilityBase& ability, Attribute attribute)
{
    std::optional<float> last;
    ForEachValue(ability, attribute, [&](const AbilityModifier&, float value) { last = value; });
    return last;
}

// The result is a view into the team's own list, not a copy, so it must not be kept while that
// list may change. Without a team it is empty.
Characters MembersOf(int player)
{
    const Ptr<TagTeam>& team = TagManager::Current().TeamOf(player);
    return team ? Characters(team->m_CharDetailsList) : Characters();
}

// An empty or absent team has neither men nor women, so both questions get false.
bool HasMemberOfGender(int player, bool isMale)
{
    return std::ranges::any_of(MembersOf(player), [&](const auto& character) { return character->m_IsMale == isMale; });
}

/// Whether the number of hits, blocks or reversals is exactly the one that the ability's modifiers ask for.
bool AppliesAtExactCount(AbilityBase& ability, ModifiedEffect& effect)
{
    const auto counts = [](const AbilityModifier& modifier) {
        // Relies on the order of the enumeration: a type inserted between these two would be
        // treated as a count, here and in Process.
        return modifier.modifierType >= Type::HIT_COUNT && modifier.modifierType <= Type::OPP_BLOCK_COUNT_ANY;
    };
    // The result is used unchecked. That holds because Process comes here only for a modifier of
    // this range, which must be in the ability's own list.
    const auto first = std::ranges::find_if(ability.AbilityModifierList, counts);
    const ControlsScript& opponent = ability.Opponent();
    // Reversals and blocks are the opponent's, of this round; all other types in the range use the
    // hit count kept by the ability.
    const int count = first->modifierType == Type::OPP_REVERSAL_COUNT_ANY ? opponent.inRound.reversalCount
                      : first->modifierType == Type::OPP_BLOCK_COUNT_ANY  ? opponent.inRound.blockCount
                                                                          : ability.TempDamageHitCount;
    const std::optional<float> wanted = first->ValueOf(Attribute::COUNT);
    // With a wanted count of 3, only a count of exactly 3 gives the modified effect; 2 and 4 leave
    // it plain, as does a modifier without COUNT.
    effect.isPlain = !wanted || static_cast<int>(*wanted) != count;
    // True even if the count differs, so that Evaluate stops here and no later modifier can
    // overwrite isPlain.
    return true;
}

/// Whether the fighter plays a special of one of the wanted tiers, and has played as many of them as the modifier
/// wants.
bool PlaysCountedSpecial(AbilityBase& ability)
{
    const ControlsScript& owner = ability.Owner();
    const Ptr<Card> card = owner.GetCurrentCard();
    // One equal value anywhere in the ability's modifiers is enough. Values are stored as floats
    // and lose their fraction before the comparison.
    const auto isListed = [&](Attribute attribute, int wanted) {
        bool isFound = false;
        ForEachValue(ability, attribute,
                     [&](const AbilityModifier&, float value) { isFound |= static_cast<int>(value) == wanted; });
        return isFound;
    };
    if (!card || !isListed(Attribute::CARD_TYPE_LIST, static_cast<int>(card->m_specialTier))) return false;
    // Each tier has its own counter for the round; -1 stands for a tier without one.
    const int played = card->m_specialTier == eCardTier::SP_CHARGE      ? owner.inRound.ChargeCount
                       : card->m_specialTier == eCardTier::SP_SHARED    ? owner.inRound.SP1Count
                       : card->m_specialTier == eCardTier::SP_SIGNATURE ? owner.inRound.SP2Count
                       : card->m_specialTier == eCardTier::SP_SUPER     ? owner.inRound.SP3Count
                                                                        : -1;
    // With COUNT values 2 and 4, a signature passes when SP2Count is 2 or 4, but not at 3.
    return isListed(Attribute::COUNT, played);
}

// Replaces the parameter with the number of team members of the wanted class: three of them give
// 3, whatever the parameter was before. With none, the parameter stays and the condition fails.
// Only the last class that the modifiers list counts.
bool RaiseByClassmates(AbilityBase& ability, ModifiedEffect& effect)
{
    const auto wanted = static_cast<eCharacterColors>(LastValue(ability, Attribute::CLASS_TYPE_LIST).value_or(0.0f));
    if (wanted == eCharacterColors::TRANSPERENT) return false;
    const auto count =
        std::ranges::count_if(MembersOf(ability.m_PlayerNum), [&](const Ptr<CharacterDetails>& character) {
            return character->m_characterColors == wanted;
        });
    if (count > 0) effect.param = static_cast<float>(count);
    return count > 0;
}

// True if one of the listed types is that of the current fight. Without a fight, or with a fight
// of type NONE, it is false even if NONE is listed.
bool IsInFight(AbilityBase& ability)
{
    const FightBase* fight = GameManager::CurrentFight();
    bool isListed = false;
    ForEachValue(ability, Attribute::FIGHT_TYPE_LIST, [&](const AbilityModifier&, float value) {
        isListed |= fight && fight->m_fightType != eFightType::NONE &&
                    fight->m_fightType == static_cast<eFightType>(static_cast<int>(value));
    });
    return isListed;
}

/// The ability's modifiers ask for a man, or for a woman, in one of the two teams. Returns whether that team has one.
/// "My team" is always player 1's, even for an ability of player 2.
bool HasTeamOfGender(AbilityBase& ability)
{
    bool holds = false;
    // The modifiers may list several wishes; one that is met is enough.
    ForEachValue(ability, Attribute::TEAM_GENDER_TYPE, [&](const AbilityModifier&, float value) {
        const auto wanted = static_cast<eTeamGenderType>(static_cast<int>(value));
        holds |= (wanted == eTeamGenderType::MY_TEAM_MALE && HasMemberOfGender(1, true)) ||
                 (wanted == eTeamGenderType::OPP_TEAM_MALE && HasMemberOfGender(2, true)) ||
                 (wanted == eTeamGenderType::MY_TEAM_FEMALE && HasMemberOfGender(1, false)) ||
                 (wanted == eTeamGenderType::OPP_TEAM_FEMALE && HasMemberOfGender(2, false));
    });
    return holds;
}

/// How often a kind of move of the fighter, or of the opponent, has hit. Taunts only have to be completed.
int CountHits(const AbilityBase& ability, const AbilityModifier& modifier)
{
    constexpr int own = 1;
    // A modifier without PLAYER_TYPE means the fighter's own moves; any value other than 1 means
    // the opponent's.
    const int side = static_cast<int>(modifier.ValueOf(Attribute::PLAYER_TYPE).value_or(own));
    const std::optional<float> type = modifier.ValueOf(Attribute::MOVE_TYPE_LIST);
    if (!type) return 0;
    const auto move = static_cast<eMoveType>(static_cast<int>(*type));
    if (move == eMoveType::TAUNT) return (side == own ? ability.memory.moves : ability.memory.oppMoves).Taunt;
    return (side == own ? ability.memory.hits : ability.memory.oppHits).Count(move);
}

/// Lets the effect grow with each hit. Returns false if no hit counts yet.
bool RaiseByHits(AbilityBase& ability, ModifiedEffect& effect)
{
    // Adds up all modifiers of the ability in one call. With a parameter of 1, a value of 0.1
    // after 3 hits and one of 0.2 after 1 hit give 1 + 0.3 + 0.2 = 1.5. Nothing is added twice,
    // because a true result ends Evaluate's loop and a false one means that nothing was added.
    bool isAny = false;
    for (const AbilityModifier& modifier : ability.AbilityModifierList) {
        const int hits = CountHits(ability, modifier);
        const std::optional<float> more = modifier.ValueOf(Attribute::PARAM_VALUE);
        if (hits < 1 || !more) continue;
        effect.param += *more * static_cast<float>(hits);
        isAny = true;
    }
    return isAny;
}

/// Makes the effect stronger for some seconds after enough hits. Returns false if there were too few.
bool RaiseForAWhile(AbilityBase& ability, ModifiedEffect& effect)
{
    bool isAny = false;
    for (const AbilityModifier& modifier : ability.AbilityModifierList) {
        // The length is only set while no such period is active, so evaluating again doesn't
        // change a period that has begun. If several modifiers give a length, the last one counts,
        // since the flag changes only after the loop.
        if (const auto seconds = modifier.ValueOf(Attribute::DURATION_INTERVAL);
            seconds && !ability.memory.isAbilityModifierHitCountActive)
            ability.memory.hitCountDuration = std::trunc(*seconds);
        const std::optional<float> more = modifier.ValueOf(Attribute::PARAM_VALUE);
        const int wanted = static_cast<int>(modifier.ValueOf(Attribute::COUNT).value_or(0.0f));
        // The move type must be checked on its own: without one, CountHits returns 0, which would
        // satisfy a modifier whose COUNT is 0 or missing.
        if (!more || !modifier.Has(Attribute::MOVE_TYPE_LIST) || CountHits(ability, modifier) < wanted) continue;
        effect.param += *more;
        isAny = true;
    }
    // Only ever sets the flag; a later evaluation with too few hits doesn't end the period here.
    ability.memory.isAbilityModifierHitCountActive |= isAny;
    return isAny;
}

/// Lets the effect grow with each ground move that follows an aerial one. Returns false if there is none yet.
bool RaiseByHighAndLow(AbilityBase& ability, ModifiedEffect& effect)
{
    if (!ability.memory.m_ActivateHighFly_Bonus || ability.memory.m_HighLowBonusCount < 1) return false;
    // A value of 0.1 with a bonus count of 3 adds 0.3.
    ForEachValue(ability, Attribute::PARAM_VALUE, [&](const AbilityModifier&, float value) {
        effect.param += value * static_cast<float>(ability.memory.m_HighLowBonusCount);
    });
    return true;
}

// Adds the values of all modifiers if the fighter has less health than the opponent. Current
// health is compared as it is, not as a part of the maximum, and equal health doesn't count as
// being behind.
bool RaiseWhenBehind(AbilityBase& ability, ModifiedEffect& effect)
{
    const auto more = LastValue(ability, Attribute::PARAM_VALUE);
    if (!more ||
        ability.Owner().m_healthManager->m_CurrentHealth >= ability.Opponent().m_healthManager->m_CurrentHealth)
        return false;
    ForEachValue(ability, Attribute::PARAM_VALUE, [&](const AbilityModifier&, float value) { effect.param += value; });
    return true;
}

/// `ability` stands for one of several others. Draws which one it is, and gives that one to the fighter.
bool DrawMaskedAbility(AbilityModifier& modifier, AbilityBase& ability)
{
    const std::vector<AbilityMapping>& possible = modifier.abilityMappings;
    // Each modifier draws at most once: the flag is set before the lookup, so later evaluations
    // return false and keep the first choice. The test for an empty list comes first and leaves
    // the flag alone.
    if (possible.empty() || std::exchange(modifier.isMaskedAbilityChosen, true)) return false;
    const int index = RandomBelow(static_cast<int>(possible.size()));
    const AbilityMapping& mask = possible[static_cast<size_t>(index)];
    const AbilityDefinition* known = AbilityCollection::Current().GetDefinition(mask.ability);
    if (!known) return false;
    // A copy, so that the values of the mask don't change the catalogue's entry for everyone else.
    AbilityDefinition definition = *known;
    definition.m_eTriggerType = mask.trigger;
    definition.m_triggerOnOppSuccess = mask.triggerOnOppSuccess;
    definition.m_AbilityParam1 = mask.abilityParam1;
    definition.m_duration = mask.duration;
    definition.m_probability = mask.probability;

    CharacterDetails& character = *ability.Owner().m_CharacterDetailsRef;
    const Ptr<AbilityBase> masked = character.AbilityHeap().Make<AbilityBase>(definition);
    masked->a_charRef = &character;
    masked->m_PlayerNum = ability.m_PlayerNum;
    masked->m_IsAbilityMasked = true;
    // Happens before the search for duplicates: the masking ability refers to the drawn one even
    // if the character already has that kind and the new object isn't added to the list.
    ability.SetMaskVariables(masked);
    const auto isSame = [&](const Ptr<AbilityBase>& other) { return other->m_eAbility == mask.ability; };
    if (std::ranges::none_of(character.m_MyCharAbilities, isSame)) character.m_MyCharAbilities.push_back(masked);
    return true;
}

// Writes the threshold to the character rather than to the effect, so it outlasts this evaluation.
// Without a value, the character keeps the threshold it had.
bool SetThreshold(AbilityBase& ability)
{
    const auto threshold = LastValue(ability, Attribute::DAMAGE_THRESHOLD);
    if (threshold) ability.a_charRef->damageThreshold = *threshold;
    return threshold.has_value();
}

// Replaces the parameter while the fighter has made fewer moves than COUNT. With a COUNT of 3 and
// a factor of 1.5, the parameter is 0.5 after 0, 1 or 2 moves; from the third move on, the
// condition fails. The active flag is set in both cases, but not if the count or the factor is
// missing.
bool RaiseForNextMoves(AbilityBase& ability, ModifiedEffect& effect)
{
    const int limit = static_cast<int>(LastValue(ability, Attribute::COUNT).value_or(0.0f));
    const float factor = LastValue(ability, Attribute::PARAM_VALUE).value_or(0.0f);
    if (limit < 1 || factor <= 0.0f) return false;
    ability.memory.isAbilityModifierNextXMovesActive = true;
    if (ability.memory.moves.Any >= limit) return false;
    ability.memory.moveCountLimit = limit;
    effect.param = factor - 1.0f;
    return true;
}

// Multiplies instead of adding: a parameter of 0.2 with a factor of 1.5 becomes 0.3, and a
// parameter of 0 stays 0.
bool RaiseAfterCombo(AbilityBase& ability, ModifiedEffect& effect)
{
    const auto factor = LastValue(ability, Attribute::PARAM_VALUE);
    if (!ability.memory.m_ActivateComboMoveBonus || !factor) return false;
    effect.param *= *factor;
    return true;
}

/// Whether the modifier's condition holds; absent for types that are handled elsewhere.
std::optional<bool> ApplyIfItHolds(AbilityModifier& modifier, AbilityBase& ability, ModifiedEffect& effect)
{
    switch (modifier.modifierType) {
    case Type::CARD_TYPE_COUNT:
        return PlaysCountedSpecial(ability);
    case Type::INCREASE_PARAM_ON_CLASS_COUNT:
        return RaiseByClassmates(ability, effect);
    case Type::FIGHT_TYPE:
        return IsInFight(ability);
    case Type::TEAM_GENDER_TYPE:
        return HasTeamOfGender(ability);
    case Type::INCREASE_PARAM_ON_MOVE_TYPE_HIT:
        return RaiseByHits(ability, effect);
    case Type::INCREASE_PARAM_ON_MOVE_TYPE_HITCOUNT_FOR_DURATION:
        return RaiseForAWhile(ability, effect);
    case Type::INCREASE_PARAM_ON_HIGHLOW:
        return RaiseByHighAndLow(ability, effect);
    case Type::INCREASE_PARAM_ON_OPP_HP_ADVANTAGE:
        return RaiseWhenBehind(ability, effect);
    case Type::MASK_ABILITY_UNTIL_TRIGGERED:
        return DrawMaskedAbility(modifier, ability);
    case Type::CHECK_DAMAGE_THRESHOLD:
        return SetThreshold(ability);
    case Type::INCREASE_DAMAGE_ON_NEXT_MOVES:
        return RaiseForNextMoves(ability, effect);
    case Type::APPLY_COMBO_DAMAGE_BONUS:
        return RaiseAfterCombo(ability, effect);
    default:
        // Differs from false: Process then leaves isPlain as an earlier modifier set it.
        return std::nullopt;
    }
}

}

// The lower limit is tested first and may be 0, whereas an upper limit of 0 means that there is
// none. With limits 0.1 and 0.5, 0.05 becomes 0.1 and 0.7 becomes 0.5; with an upper limit of 0,
// 0.7 stays.
float ModifiedEffect::Capped(float value) const
{
    if (least && value < *least) return *least;
    return most && *most != 0.0f && value > *most ? *most : value;
}

bool AbilityModifierRules::Process(AbilityModifier& modifier, AbilityBase& ability, ModifiedEffect& effect)
{
    if (modifier.modifierType >= Type::HIT_COUNT && modifier.modifierType <= Type::OPP_BLOCK_COUNT_ANY)
        return AppliesAtExactCount(ability, effect);
    const std::optional<bool> holds = ApplyIfItHolds(modifier, ability, effect);
    if (!holds) return false;
    // Overwrites the result of earlier modifiers: a condition that holds after a failed one makes
    // the effect modified again.
    effect.isPlain = !*holds;
    return *holds;
}

ModifiedEffect AbilityModifierRules::Evaluate(AbilityBase& ability, float param)
{
    ModifiedEffect effect{.param = param};
    for (AbilityModifier& modifier : ability.AbilityModifierList) {
        // Operator and caps are taken before Process, so that the modifier that ends the loop
        // still contributes its own; those after it contribute nothing. The caps are only
        // collected: the parameter returned isn't limited until the caller uses Capped.
        if (modifier.operatorType != eOperatorType::NONE) effect.operatorType = modifier.operatorType;
        if (const auto most = modifier.ValueOf(Attribute::CAP_MAX)) effect.most = most;
        if (const auto least = modifier.ValueOf(Attribute::CAP_MIN)) effect.least = least;
        if (Process(modifier, ability, effect)) break;
    }
    return effect;
}

// Asks the same questions as Evaluate, but needs no effect to write to, so it can be called before
// the ability starts.
bool AbilityModifierRules::KeepsFromStart(AbilityModifier& modifier, AbilityBase& ability)
{
    if (modifier.modifierType == Type::TEAM_GENDER_TYPE) return !HasTeamOfGender(ability);
    return modifier.modifierType != Type::FIGHT_TYPE || !IsInFight(ability);
}

void AbilityModifierRules::StartCooldown(AbilityBase& ability)
{
    if (!ability.FindModifier(Type::COOLDOWN_ABILITY_UNTIL_DURATION)) return;
    const auto seconds = LastValue(ability, Attribute::COOLDOWN_DURATION);
    AbilityTimer* timer = ability.LatestActiveTimer();
    // A stack whose cooldown was already triggered is left alone, so a second call doesn't restart
    // it. Without a start time, 0 is used.
    if (seconds && timer && !timer->IsCooldownTriggered)
        timer->SetCooldownParameters(LastValue(ability, Attribute::COOLDOWN_START_TIME).value_or(0.0f), *seconds);
}
