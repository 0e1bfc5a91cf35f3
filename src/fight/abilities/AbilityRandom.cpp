// Abilities that turn into another one each time they begin: how they draw it, and how they become themselves again.
#include "determinism/services/Det.h"
#include "fight/abilities/AbilityCollection.h"
#include "fight/abilities/AdvanceAbility.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "roster/CharacterDetails.h"

#include <algorithm>
#include <cmath>
#include <numeric>

namespace {

using Category = eAbilityCategoryType;
using Kind = eCharacterAbility;

/// A kind of ability that turns into another one at random, and the kinds that it may become. If `becomes` is empty,
/// the ability's definition lists them (`m_randomAbilityList`).
struct RandomKind
{
    // the kind that ResetRandomVariables gives back to the ability
    Kind kind;
    // the category by which SetRandomVariables recognises the ability
    Category category;
    std::vector<Kind> becomes;
};

const std::vector<RandomKind>& RandomKinds()
{
    using K = Kind;
    // Built once and shared: callers compare an iterator from one call with the end from another,
    // which needs the same vector each time.
    static const std::vector<RandomKind> all{
        {K::RANDOM_BUFF,
         Category::RANDOM_BUFF,
         {K::CRITICAL_DAMAGE, K::CRITICAL_RATE, K::DAMAGE, K::DAMAGE_CHARGE, K::DAMAGE_SIGNATURE, K::DAMAGE_SPECIAL,
          K::DAMAGE_T2T, K::AUTO_REVERSE_ALL, K::CHARGE_UNBLOCKABLE, K::ENERGY_GAIN, K::HEALTH_REGEN}},
        {K::RANDOM_DEBUFF,
         Category::RANDOM_DEBUFF,
         {K::ENERGY_BLEED, K::HEALTH_BLEED, K::REDUCE_BLOCK, K::REDUCE_CRITICAL_ALL, K::REDUCE_DAMAGE}},
        {K::HOT_TAG, Category::HOT_TAG, {K::CRITICAL_RATE, K::DAMAGE, K::ENERGY_GAIN}},
        {K::RANDOM_DAMAGE,
         Category::RANDOM_DAMAGE,
         {K::DAMAGE, K::DAMAGE_CHARGE, K::DAMAGE_T2T, K::DAMAGE_SPECIAL, K::DAMAGE_SIGNATURE}},
        {K::RANDOM_ENERGY, Category::RANDOM_ENERGY, {K::ENERGY_BLEED, K::ENERGY_GAIN, K::ENERGY_STEAL}},
        {K::RANDOM_HEALTH, Category::RANDOM_HEALTH, {K::HEALTH_BLEED, K::HEALTH_REGEN, K::HEALTH_STEAL}},
        {K::RANDOM_CHARGE,
         Category::RANDOM_CHARGE,
         {K::DAMAGE_CHARGE, K::NO_REVERSE_CHARGE, K::CRITICAL_NEXT_CHARGE, K::RELEASE_DMG_CHARGE,
          K::CRITICAL_DAMAGE_CHARGE, K::CRITICAL_RATE_CHARGE}},
        {K::RANDOM_SPECIAL,
         Category::RANDOM_SPECIAL,
         {K::DAMAGE_SPECIAL, K::NO_REVERSE_SPECIAL, K::CRITICAL_NEXT_SPECIAL}},
        {K::RANDOM_SIGNATURE,
         Category::RANDOM_SIGNATURE,
         {K::DAMAGE_SIGNATURE, K::NO_REVERSE_SIGNATURE, K::CRITICAL_NEXT_SIGNATURE}},
        {K::RANDOM_NO_REVERSE,
         Category::RANDOM_NO_REVERSE,
         {K::NO_REVERSE_ALL, K::NO_REVERSE_CHARGE, K::NO_REVERSE_SPECIAL, K::NO_REVERSE_SIGNATURE}},
        {K::RANDOM_CRITICAL_NEXT,
         Category::RANDOM_CRITICAL_NEXT,
         {K::CRITICAL_NEXT_ALL, K::CRITICAL_NEXT_CHARGE, K::CRITICAL_NEXT_SPECIAL, K::CRITICAL_NEXT_SIGNATURE}},
        {K::RANDOM_T2T,
         Category::RANDOM_T2T,
         {K::DAMAGE_T2T, K::DAMAGE_DOUBLE_LIGHT, K::PIERCE_BLOCK_LIGHT, K::DAMAGE_DOUBLE_HEAVY, K::PIERCE_BLOCK_HEAVY}},
        {K::RANDOM_CRITICAL,
         Category::RANDOM_CRITICAL,
         {K::CRITICAL_RATE, K::CRITICAL_DAMAGE, K::CRITICAL_RATE_CHARGE, K::CRITICAL_RATE_SP,
          K::CRITICAL_RATE_SIGNATURE, K::CRITICAL_RATE_HEAVY, K::CRITICAL_RATE_LIGHT}},
        {K::RANDOM_ABILITY_FROM_POOL, Category::RANDOM_ABILITY_FROM_POOL, {}}};
    return all;
}

/// Draws one of the kinds that don't run for the character yet; NONE if all of them run.
Kind DrawFrom(std::vector<Kind> kinds, const CharacterDetails& character)
{
    // Works on its own copy of the kinds, so the shared table keeps them all. If none is left, the
    // index is -1 and the result NONE.
    std::erase_if(kinds, [&](Kind kind) { return CharacterAbilities::GetAbilityActive(character, kind); });
    const int index = AbilityBase::GetRandomAbilityIndex(static_cast<int>(kinds.size()));
    return index < 0 ? Kind::NONE : kinds[static_cast<size_t>(index)];
}

/// Draws one of the kinds. If the ability's modifiers have a percentage for each kind, these are the probabilities, and
/// the result is NONE if all are 0. Otherwise, all kinds are equally probable.
Kind DrawFromPool(const std::vector<Kind>& pool, const AbilityBase& ability)
{
    // Collected across all modifiers in their order; the first percentage belongs to the first
    // kind of the pool, and so on.
    std::vector<float> weights;
    for (const AbilityModifier& modifier : ability.AbilityModifierList)
        for (size_t i = 0; i < modifier.modifierAttributes.size(); ++i)
            if (modifier.modifierAttributes[i] == eModifierAttribute::PERCENTAGE)
                weights.push_back(modifier.modifierValueList[i]);
    // Percentages count only if there is exactly one for each kind; a single kind needs no
    // weighing.
    if (weights.size() != pool.size() || pool.size() < 2) {
        const int index = AbilityBase::GetRandomAbilityIndex(static_cast<int>(pool.size()));
        return index < 0 ? Kind::NONE : pool[static_cast<size_t>(index)];
    }
    // The percentages needn't add up to 100, since the draw goes up to their sum. With 20, 30 and
    // 50 and a draw of 35, the first kind leaves 15 and the second makes it negative, so the
    // second is chosen. A kind with 0 is passed over.
    float left = Det::Rng().Range(0.0f, std::accumulate(weights.begin(), weights.end(), 0.0f));
    for (size_t i = 0; i < pool.size(); ++i)
        if ((left -= weights[i]) < 0.0f) return pool[i];
    return Kind::NONE;
}

}

int AbilityBase::GetRandomAbilityIndex(int count)
{
    // Uses up no random number if there is nothing to choose: 0 gives -1, which callers turn into
    // NONE, and 1 gives the index 0.
    if (count < 2) return count - 1;
    return Det::Rng().Range(0, count);
}

// Turns this object itself into the drawn kind instead of making a new one. It is recognised by
// its category, which the draw overwrites, so ResetRandomVariables has to restore that before the
// next draw.
void AbilityBase::SetRandomVariables()
{
    const auto random = std::ranges::find(RandomKinds(), m_eAbilityType, &RandomKind::category);
    if (random == RandomKinds().end()) return;
    const bool isFromPool = random->becomes.empty();
    const auto* advance = dynamic_cast<const AdvanceAbility*>(this);
    // Only an AdvanceAbility has a list of its own; without one, or with an empty one, the ability
    // stays as it is.
    if (isFromPool && (!advance || advance->Design().m_randomAbilityList.empty())) return;
    const Kind drawn =
        isFromPool ? DrawFromPool(advance->Design().m_randomAbilityList, *this) : DrawFrom(random->becomes, *a_charRef);

    const AbilityDefinition* definition = AbilityCollection::Current().GetDefinition(drawn);
    // A kind that the catalogue doesn't know leaves the ability with NONE for kind and category.
    // randomType is still set below, so that the reset can undo this too.
    m_eAbility = definition ? drawn : Kind::NONE;
    m_eAbilityType = definition ? definition->m_eAbilityType : Category::NONE;
    if (random->kind != Kind::HOT_TAG) isPersistent = false;
    randomType = random->kind;
    if (!definition) return;
    // A draw from the definition's own list keeps the ability's duration, while the strength below
    // comes from the drawn kind in both cases. A duration from 4 to 8 gives 6 at a rank part of
    // 0.5.
    if (!isFromPool) m_durationLerped = std::lerp(definition->m_duration, definition->m_durationMax, RankPart());
    m_AbilityParam1Lerped = std::lerp(definition->m_AbilityParam1, definition->m_AbilityParam1Max, RankPart());
}

void AbilityBase::ResetRandomVariables()
{
    // With one of these references set, randomType merely names another ability, as after
    // SetMaskVariables. This ability's own kind was never replaced then and must not be
    // overwritten.
    const bool onlyNamesIt = randomAbilityRef || randomAbilityStealRef;
    if (const auto random = std::ranges::find(RandomKinds(), randomType, &RandomKind::kind);
        !onlyNamesIt && random != RandomKinds().end()) {
        m_eAbility = random->kind;
        m_eAbilityType = random->category;
        randomType = Kind::NONE;
    }
    // Tested after the kind was restored, so the category is the ability's own again. Abilities of
    // other categories return below and keep their references, such as the one to a masked
    // ability.
    const bool bans = m_eAbilityType == Category::RANDOM_NO_oBUFF;
    const bool steals = m_eAbilityType == Category::RANDOM_oBUFF_STEAL || m_eAbilityType == Category::PASSIVE_STEAL ||
                        m_eAbilityType == Category::GAIN_PASSIVE;
    if (!bans && !steals) return;
    randomType = Kind::NONE;
    randomCategoryType = Category::NONE;
    (bans ? randomAbilityRef : randomAbilityStealRef) = nullptr;
}

// Keeps this ability's own kind and category and only notes which ability hides behind it.
// `masked` must not be null.
void AbilityBase::SetMaskVariables(Ptr<AbilityBase> masked)
{
    randomType = masked->m_eAbility;
    randomCategoryType = masked->m_eAbilityType;
    randomAbilityRef = masked;
}
