// Effects of single kinds of abilities at the moment they begin, mostly on the opponent's abilities.
#include "fight/abilities/AbilityCollection.h"
#include "fight/abilities/AbilityModifierRules.h"
#include "fight/abilities/AdvanceAbility.h"
#include "fight/abilities/RunningAbilities.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/events/SpecialEvents.h"
#include "fight/flow/LevelManager.h"
#include "fight/hands/Hands.h"

#include <algorithm>
#include <cmath>

namespace {

using Category = eAbilityCategoryType;
using Kind = eCharacterAbility;

// Written to m_probabilityLerped by RaiseOwnProbabilities and FlipPassives for abilities that have
// to begin when their moment comes.
constexpr float certain = 100.0f;

// A negative index gives null. BanBuff, RemoveOpponents and FlipPassives therefore test the
// returned pointer and not the list they pass in.
template <class T> T* PickAny(std::vector<T*>& candidates)
{
    const int index = AbilityBase::GetRandomAbilityIndex(static_cast<int>(candidates.size()));
    return index < 0 ? nullptr : candidates[static_cast<size_t>(index)];
}

/// How many abilities the effect reaches: a whole number, at least one.
int CountInParam(const AbilityBase& ability)
{
    const float param = ability.Param1();
    // The cap of 1000 comes before the cast, because converting a float that is too large for an
    // int is undefined. So 2.9 gives 2, 0.4 is cut to 0 and raised to 1, 5000 gives 1000, and NaN
    // or infinity gives 1.
    return std::isfinite(param) ? std::clamp(static_cast<int>(std::min(param, 1000.0f)), 1, 1000) : 1;
}

}

// Goes through the same steps for whichever ability begins. A step is either guarded here by kind
// or category, or tests that itself and returns, so a single ability triggers few of them. What
// has to be given back is undone by UndoChanges when the ability ends.
void AbilityBase::ApplyStartEffects()
{
    ShortenOpponents();
    SetHealthRules(true);
    ForceMoves();
    if (m_eAbility == Kind::PROB_ALL_MAX) RaiseOwnProbabilities();
    if (m_eAbility == Kind::OPP_ABILITY_PROB) SetOpponentsProbabilities(Param1());
    if (m_eAbility == Kind::RANDOM_NO_oBUFF) BanBuff();
    // The first three are recognised by kind, copying by category. StealAbility makes the same
    // distinction inside, so a new kind of theft has to be considered in both places.
    if (m_eAbility == Kind::RANDOM_oBUFF_STEAL || m_eAbility == Kind::PASSIVE_STEAL ||
        m_eAbility == Kind::GAIN_PASSIVE || m_eAbilityType == Category::RANDOM_COPY)
        StealAbility();
    EndOthersAbilities();
    CountRegeneration();
    // A passive ability of this category doesn't tag at its start. Others do so if their fighter
    // has no health left at this moment.
    if (m_eAbilityType == Category::AUTO_TAG && m_eTriggerType != eAbilityTriggerType::PASSIVE &&
        Owner().m_healthManager->m_CurrentHealth <= 0.0f)
        Owner().AutoTag();

    // Asked after the steps above, so an ability that isn't active any more at this point gets no
    // cooldown.
    if (IsActive()) AbilityModifierRules::StartCooldown(*this);
    if (m_eAbility == Kind::FLIP) FlipPassives();
    BanMoves(true);
    // Damage abilities begin with fresh combo counts in their modifiers, so moves from before this
    // start don't carry over.
    if (m_eAbilityType == Category::DAMAGE || m_eAbilityType == Category::DAMAGE_CHARGE ||
        m_eAbilityType == Category::DAMAGE_SPECIAL || m_eAbilityType == Category::DAMAGE_SIGNATURE)
        for (AbilityModifier& modifier : AbilityModifierList) modifier.ResetComboMoves();
    // Depends on BanBuff and StealAbility having run, since they set randomType. A passive ability
    // that has drawn something flashes for its own duration, and one without a draw stays lit.
    if (isPassive) randomType != Kind::NONE ? FlashFor(m_durationLerped) : StayLit();
}

/// Shortens the opponent's buffs or debuffs that run already. Only abilities of player 1 do this. Buffs and debuffs
/// that begin later are shortened by abilities of both players (ApplyDurationReducers).
void AbilityBase::ShortenOpponents()
{
    const bool isForBuffs = m_eAbilityType == Category::REDUCE_oBUFF_DURATION;
    if (m_PlayerNum != 1 || (!isForBuffs && m_eAbilityType != Category::REDUCE_DEBUFF_DURATION)) return;
    for (const Ptr<AbilityBase>& ability : CharacterAbilities::GetAllAbilities(*Opponent().m_CharacterDetailsRef)) {
        // Abilities without a timer have nothing to shorten, and idle ones get their duration when
        // they begin.
        if (!ability->IsActive() || !ability->IsTimed()) continue;
        if (isForBuffs ? !ability->GetIsBuff() : !ability->GetIsDeBuff()) continue;
        // The factor replaces an earlier one, while the running timer is multiplied. With a
        // parameter of 0.5, a timer at 8 goes to 4. StopAbility sets the factor back to 1.
        ability->m_durationModifer = m_AbilityParam1Lerped;
        if (AbilityTimer* timer = ability->LatestActiveTimer()) timer->m_Timer *= m_AbilityParam1Lerped;
    }
}

// Called with true from ApplyStartEffects and with false from UndoChanges, so one switch holds
// both ends of each rule. A category that needs work at one end alone has to test isStart.
void AbilityBase::SetHealthRules(bool isStart)
{
    HealthManager& mine = *Owner().m_healthManager;
    switch (m_eAbilityType) {
    case Category::RELEASE_DMG_CHARGE:
        // Damage is gathered from zero for each run. The end leaves the sum as it is, and the next
        // start clears it.
        if (isStart) mine.m_StoredDmg = 0.0f;
        break;
    case Category::HEALTH_BASED_DAMAGE:
        if (isStart) mine.m_HealthLostDuringAbility = 0.0f;
        break;
    case Category::MAX_HEALTH:
        // The raised maximum is applied at the start and taken back at the end. UndoChanges
        // reports the end to listeners right after this.
        isStart ? mine.ProcessFullHealth() : mine.resetFullHealth();
        break;
    case Category::HEALTH_BLEED_ON_CRIT:
        // Runs at the start and at the end alike, so bleeding that is still armed from an earlier
        // run neither leaks into this one nor outlives it. The regeneration case below works the
        // same way, but on the ability's own fighter.
        Opponent().m_healthManager->DisarmCriticalBleed();
        break;
    case Category::HEALTH_REGEN_ON_CRIT:
        mine.DisarmCriticalRegeneration();
        break;
    default:
        break;
    }
}

// These categories act through the fighter's input: a taunt goes to the fighter itself, the
// attacks to the hands of the same player. The buttons run against the strength of the move:
// MOVE_1 is the super, MOVE_2 the signature and MOVE_3 the special.
void AbilityBase::ForceMoves()
{
    if (m_eAbilityType == Category::TAUNT_MOVE) Owner().ForceTaunt();
    if (m_eAbilityType == Category::CHARGE_MOVE) Hands::Of(m_PlayerNum).ForceAttack(eButton::CHARGE);
    if (m_eAbilityType == Category::SPECIAL_MOVE) Hands::Of(m_PlayerNum).ForceAttack(eButton::MOVE_3);
    if (m_eAbilityType == Category::SIGNATURE_MOVE) Hands::Of(m_PlayerNum).ForceAttack(eButton::MOVE_2);
    if (m_eAbilityType == Category::SUPER_MOVE) Hands::Of(m_PlayerNum).ForceAttack(eButton::MOVE_1);
}

// --- How likely others begin

void AbilityBase::RaiseOwnProbabilities()
{
    // Abilities of the same category are left out. RestoreProbabilities leaves out the same ones,
    // and both conditions have to stay alike, or an ability would keep the raised value or be
    // reset without need.
    for (const Ptr<AbilityBase>& ability : CharacterAbilities::GetAllAbilities(*Owner().m_CharacterDetailsRef))
        if (ability->m_eAbilityType != Category::PROB_ALL_MAX) ability->m_probabilityLerped = certain;
}

// Decides which of the opponent's abilities OPP_ABILITY_PROB touches. It is asked at the start to
// set the value and again at the end to restore it, so it must rest on things that don't change
// while the ability runs.
bool AbilityBase::ChangesProbabilityOf(const AbilityBase& other) const
{
    // Two abilities of this category leave each other's probability alone.
    if (other.m_eAbilityType == Category::OPP_ABILITY_PROB) return false;
    // The modifier's values are floats, so the section is converted to a float before the search.
    // Several modifiers may each name sections, and one match is enough.
    const auto isNamed = [&](eAbilitySection section) {
        for (const AbilityModifier& modifier : AbilityModifierList)
            if (modifier.modifierType == eAbilityModifierTypes::ABILITY_SECTION &&
                std::ranges::find(modifier.modifierValueList, static_cast<float>(section)) !=
                    modifier.modifierValueList.end())
                return true;
        return false;
    };
    // The tests go from the special to the general, and the first that fits decides. An advance
    // ability is settled here in either case and doesn't reach the tests for power, signature or
    // base abilities.
    if (const auto* advance = dynamic_cast<const AdvanceAbility*>(&other))
        return advance->Design().m_DisplaySection == eAbilitySection::ADVANCE_ABILITY &&
               isNamed(eAbilitySection::ADVANCE_ABILITY);
    if (other.isPowerAbility) return isNamed(eAbilitySection::POWER_ABILITY);
    if (other.m_IsSigMoveAbility) return isNamed(eAbilitySection::SIGNATURE_MOVE_ABILITY);
    // What is left counts as a base ability unless it is passive.
    return !other.isPassive && isNamed(eAbilitySection::BASE_ABILITY);
}

void AbilityBase::SetOpponentsProbabilities(float probability)
{
    // Overwrites the value without saving the old one. RestoreProbabilities computes it anew from
    // the ability's own data.
    for (const Ptr<AbilityBase>& ability : CharacterAbilities::GetAllAbilities(*Opponent().m_CharacterDetailsRef))
        if (ChangesProbabilityOf(*ability)) ability->m_probabilityLerped = probability;
}

// --- Losses of the opponent

/// Ends one of the opponent's buffs, drawn at random. It can't begin again as long as this ability runs.
void AbilityBase::BanBuff()
{
    CharacterDetails& theirs = *Opponent().m_CharacterDetailsRef;
    std::vector<AbilityBase*> buffs;
    for (const Ptr<AbilityBase>& ability : CharacterAbilities::GetAllAbilities(theirs)) {
        // Parts of something larger are kept out of the draw: an advance ability that hangs on a
        // parent, or a regular one that is a power ability.
        const bool isPart = ability->m_bIsAdvanceAbility ? bool(ability->m_ParentAbility) : ability->isPowerAbility;
        // IsActive isn't asked here, so a buff that isn't running at the moment can be drawn as
        // well. Abilities of this ability's own category are spared.
        if (ability->GetIsBuff() && !ability->isPassive && !isPart &&
            ability->m_eAbilityType != Category::RANDOM_NO_oBUFF)
            buffs.push_back(ability.Get());
    }
    AbilityBase* banned = PickAny(buffs);
    // All three fields are written even if nothing was drawn, so that a result of an earlier run
    // doesn't remain. ApplyStartEffects reads randomType afterwards to choose the glow.
    randomAbilityRef = banned;
    randomType = banned ? banned->m_eAbility : Kind::NONE;
    randomCategoryType = banned ? banned->m_eAbilityType : Category::NONE;
    // The cancellation goes by category, not by the single ability that was drawn.
    if (banned) CharacterAbilities::CancelSpecificAbility(theirs, Opponent().playerNum, randomCategoryType);
}

void AbilityBase::EndOthersAbilities()
{
    ControlsScript &mine = Owner(), &theirs = Opponent();
    if (m_eAbility == Kind::STOP_PASSIVE)
        for (const Ptr<AbilityBase>& ability : CharacterAbilities::GetAllAbilities(*theirs.m_CharacterDetailsRef))
            if (ability->isPassive && ability->IsActive())
                CharacterAbilities::CancelPassiveAbility(*theirs.m_CharacterDetailsRef, theirs.playerNum,
                                                         ability->m_eAbilityType);
    // Both fighters are affected, including the one who owns this ability. Abilities of its own
    // category are skipped, otherwise it would cancel itself in the middle of its start.
    if (m_eAbility == Kind::STOP_ALL_ABILITY)
        for (ControlsScript* fighter : {&mine, &theirs})
            for (const Ptr<AbilityBase>& ability : CharacterAbilities::GetAllAbilities(*fighter->m_CharacterDetailsRef))
                if (ability->m_eAbilityType != Category::STOP_ALL_ABILITY && ability->IsActive())
                    CharacterAbilities::CancelSpecificAnyAbility(*fighter->m_CharacterDetailsRef, fighter->playerNum,
                                                                 ability->m_eAbilityType);
    if (m_eAbilityType == Category::REMOVE_OPP_ACTIVE_ABILITIES) RemoveOpponents();
    if (m_eAbilityType != Category::DISABLE_OPP_ABILITIES_DYNAMIC) return;
    // The reference lets the opponent's abilities find this one when they end
    // (ResetDisabledAbilities), and lets ResetBlockerAbilityParameters tell whether this ability
    // is the one in charge.
    mine.m_CharacterDetailsRef->m_BlockerAbility = this;
    // BlockerAbilityReroll counts the entries of both lists against its limit, so they have to be
    // empty before the first choice.
    mine.m_CharacterDetailsRef->m_DisalbedAbilitiesOpp.clear();
    mine.m_CharacterDetailsRef->m_DisalbedAdvanceAbilitiesOpp.clear();
    BlockerAbilityReroll();
}

/// Removes some of the opponent's abilities, drawn at random, for the rest of the fight.
void AbilityBase::RemoveOpponents()
{
    const CharacterDetails& theirs = *Opponent().m_CharacterDetailsRef;
    const auto isThere = [](const AbilityBase& ability) { return !ability.isRemoved && !ability.isDisabled; };
    // Several abilities may belong to one design; `designs` gets the first ability of each.
    std::vector<AbilityBase*> regular, designs;
    // Stolen and passive abilities can't be removed this way.
    for (const Ptr<AbilityBase>& ability : theirs.m_MyCharAbilities)
        if (isThere(*ability) && !ability->isStolenAbility && !ability->isPassive) regular.push_back(ability.Get());
    for (const Ptr<AbilityBase>& ability : theirs.m_MyCharAdvAbilities) {
        const auto& advance = static_cast<const AdvanceAbility&>(*ability);
        if (isThere(*ability) && advance.IsFirst() &&
            advance.Design().m_DisplaySection != eAbilitySection::PASSIVE_ABILITY)
            designs.push_back(ability.Get());
    }
    for (int left = CountInParam(*this); left > 0; --left) {
        // The list is drawn first and the entry second, so the two groups have the same chance
        // however many entries they hold. With no designs, the regular abilities are used.
        const bool isDesign = GetRandomAbilityIndex(2) == 1 && !designs.empty();
        if (AbilityBase* taken = PickAny(isDesign ? designs : regular)) {
            // A design goes as a whole: its first ability stands for it in the draw, and the
            // others are stopped and marked with it. For a regular ability, OfSameDesign returns
            // just that one.
            for (const Ptr<AbilityBase>& ability : taken->OfSameDesign()) {
                ability->StopAbility(true);
                ability->isRemoved = true;
            }
            std::erase(regular, taken);
        }
        Glow();
    }
}

// --- Counting, flipping, forbidding

/// Counts the starts of healing abilities, since some are stronger at every third start, for example.
void AbilityBase::CountRegeneration()
{
    if (m_eAbilityType != Category::HEALTH_REGEN && m_eAbilityType != Category::HEALTH_STEAL &&
        m_eAbilityType != Category::HEALTH_REGEN_CRIT_DMG_UP_CRIT_RATE_DOWN &&
        m_eAbilityType != Category::HEALTH_REGEN_ON_CRIT)
        return;
    // A start counts for both fighters, whoever owns the ability.
    for (int player : {1, 2}) {
        int& count = FighterOf(player).m_healthManager->healthRegenCount;
        // The count returns to 0 before it is raised, so it runs in a circle. With a COUNT of 3,
        // the starts give 1, 2, 3, and the fourth finds 3, sets 0 and gives 1 again.
        for (const AbilityModifier& modifier : AbilityModifierList)
            if (const auto turn = modifier.ValueOf(eModifierAttribute::COUNT); turn && static_cast<int>(*turn) == count)
                count = 0;
        ++count;
    }
}

/// Ends a passive ability of the opponent, and starts the one that the modifier names in its place. The opponent gets
/// the new ability, too, unless it is a debuff: this ability's fighter gets that, and uses it against the opponent.
void AbilityBase::FlipPassives()
{
    ControlsScript &mine = Owner(), &theirs = Opponent();
    for (const AbilityModifier& modifier : AbilityModifierList) {
        if (modifier.modifierType != eAbilityModifierTypes::FLIP_ABILITY) continue;
        // Taken anew for each modifier, so that it shows what earlier flips have changed. It is a
        // list of its own, which Join doesn't alter when it adds to the fighter's abilities.
        const Abilities present = CharacterAbilities::GetAllAbilities(*theirs.m_CharacterDetailsRef);
        const auto find = [&](Kind kind) -> AbilityBase* {
            const auto found = std::ranges::find_if(
                present, [&](const Ptr<AbilityBase>& a) { return a->m_eAbility == kind && a->isPassive; });
            return found == present.end() ? nullptr : found->Get();
        };
        // Mappings whose passive ability the opponent doesn't have are dropped before the draw, so
        // a draw isn't wasted on them.
        std::vector<const FlipAbilityMapping*> possible;
        for (const FlipAbilityMapping& mapping : modifier.flipAbilityMappings)
            if (find(mapping.abilityToFlip)) possible.push_back(&mapping);
        const FlipAbilityMapping* chosen = PickAny(possible);
        const AbilityDefinition* flipped =
            chosen ? AbilityCollection::Current().GetDefinition(chosen->flippedAbility) : nullptr;
        // Checked before anything is changed: if nothing could be drawn or the catalogue lacks the
        // new ability, the original keeps running.
        if (!flipped) continue;
        // Can't be null, since the chosen mapping got into the list through the same search in the
        // same snapshot.
        AbilityBase& original = *find(chosen->abilityToFlip);
        const Ptr<AbilityBase> ability = Join(GetIsDeBuff(flipped->m_eAbilityType) ? mine : theirs, *flipped);
        // The new ability takes over the parameter of the one it replaces, not the one from its
        // own definition.
        ability->m_AbilityParam1 = original.m_AbilityParam1;
        // Trigger and probability have to be set before StartAbility below, so that the start
        // isn't held up by the conditions in the new ability's definition.
        ability->m_eTriggerType = eAbilityTriggerType::START_MATCH;
        ability->m_probabilityLerped = certain;
        original.StopAbility(true);
        ability->StartAbility();
    }
}

/// Bans one kind of the opponent's specials when this ability begins, and allows it again at the end, unless another
/// ability like it still runs.
void AbilityBase::BanMoves(bool isStart)
{
    static const std::map<Kind, eMoveType> banned{{Kind::DISABLE_SUPER, eMoveType::SUPER},
                                                  {Kind::DISABLE_SIGNATURE, eMoveType::SIGNATURE},
                                                  {Kind::DISABLE_SPECIAL, eMoveType::SPECIAL_MOVE}};
    const auto ban = banned.find(m_eAbility);
    if (ban == banned.end()) return;
    // This ability is left out of the count because it still runs during its own end: StopAbility
    // calls UndoChanges before it clears m_IsActive. If two of them run, the first to end finds
    // one other and leaves the ban in place, and the second lifts it.
    int others = 0;
    ForEachRunning(*Owner().m_CharacterDetailsRef, m_eAbilityType,
                   [&](const AbilityBase& ability) { others += &ability != this; });
    if (others > 0) return;
    (isStart ? SpecialEvents::OnDeactivateSPMove : SpecialEvents::OnActivateSPMove)(ban->second, m_PlayerNum != 1);
}
