// How the players' talents change abilities while these run.
#include "determinism/services/Det.h"
#include "engine/base/Contains.h"
#include "engine/base/Fields.h"
#include "engine/scene/StepRoutine.h"
#include "fight/abilities/RunningAbilities.h"
#include "fight/abilities/Talents.h"
#include "fight/abilities/character/CharacterAbilities.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"

#include <algorithm>
#include <array>

namespace {

using Kind = eCharacterAbility;

// Kinds that count as healing here. The list decides both which parameters the healing talents
// raise and which abilities of a character WeakenHealing looks up.
constexpr std::array healing{Kind::HEALTH_REGEN,           Kind::HEALTH_REGEN_CRIT_DMG_UP_CRIT_RATE_DOWN,
                             Kind::HEALTH_REGEN_L,         Kind::HEALTH_REGEN_ON_CRIT,
                             Kind::HEALTH_REGEN_SIGNATURE, Kind::HEALTH_STEAL,
                             Kind::TAG_IN_HEALTH_GAIN,     Kind::BURST_HEAL,
                             Kind::BURST_HEALTH_STEAL};

bool Heals(Kind kind) { return Contains(healing, kind); }

// Bleeding counts as well as healing, but the two burst kinds are left out.
bool WorksBitByBit(Kind kind)
{
    return kind == Kind::HEALTH_BLEED || (Heals(kind) && kind != Kind::BURST_HEAL && kind != Kind::BURST_HEALTH_STEAL);
}

// Counts only active debuffs. A null `without` excludes none, since no ability in the list is
// compared equal to it unless its pointer is null.
int CountDebuffs(const CharacterDetails& character, const AbilityBase* without)
{
    return static_cast<int>(
        std::ranges::count_if(CharacterAbilities::GetAllAbilities(character), [&](const Ptr<AbilityBase>& ability) {
            return ability.Get() != without && ability->IsActive() && ability->GetIsDeBuff();
        }));
}

}

// A buff that isn't passive is handled first and never reaches the stun check. For a stun both
// sides' talents count: the player's own raises the duration, then the opponent's lowers the
// raised value, not the original one.
float AbilityBase::DurationWithTalents(int player, float seconds) const
{
    using enum eTalentType;
    const int opponent = player == 1 ? 2 : 1;
    if (GetIsBuff() && !isPassive) return Talents::LoweredBy(opponent, REDUCE_ACTIVE_BUFF_DURATION, seconds);
    if (!IsStun()) return seconds;
    return Talents::LoweredBy(opponent, DECREASE_STUN_DURATION,
                              Talents::RaisedBy(player, INCREASE_STUN_DURATION, seconds));
}

// The two talents can add up. HEALTH_REGEN passes through both, BURST_HEAL only through the first,
// and HEALTH_BLEED only through the second. Other kinds get their parameter back unchanged.
float AbilityBase::ParamWithTalents(int player, float param) const
{
    using enum eTalentType;
    if (Heals(m_eAbility)) param = Talents::RaisedBy(player, INCREASE_ALL_HEALING, param);
    return WorksBitByBit(m_eAbility) ? Talents::RaisedBy(player, INCREASE_BLEED_HEALTHSTEAL_REGEN, param) : param;
}

/// Makes the opponent's healing weaker as long as debuffs run, if the player has the talent for it. The healing that is
/// left is multiplied by the number of debuffs, so a single debuff weakens healing most.
void AbilityBase::WeakenHealing(bool isStart)
{
    constexpr auto talent = eTalentType::REDUCE_ACTIVE_DEBUFF_HEALING;
    if (!Talents::Owns(m_PlayerNum, talent)) return;
    const CharacterDetails& theirs = *Opponent().m_CharacterDetailsRef;
    // When a debuff stops it may still be active, so it is left out of the count by its pointer.
    // At a start nothing is left out.
    const int debuffs = CountDebuffs(theirs, isStart ? nullptr : this);
    // The debuff that starts counts as at least one, even if the list doesn't show it as active.
    // At a stop 0 is a valid result and means that healing gets its full strength back.
    const int times = isStart ? std::max(debuffs, 1) : debuffs;
    // Sending 1.0 through the talent yields the share of healing that is left. The clamp keeps it
    // a valid factor, so healing can neither turn negative nor grow.
    const float weaker = std::clamp(Talents::LoweredBy(m_PlayerNum, talent, 1.0f), 0.0f, 1.0f);
    const Abilities all = CharacterAbilities::GetAbilitiesByKeyList(theirs, healing);
    for (const Ptr<AbilityBase>& ability : all) {
        // A stop only updates abilities that an earlier start has marked. Healing without the mark
        // keeps its factor.
        if (!ability->isSaltInTheWoundTalentActive && !isStart) continue;
        ability->isSaltInTheWoundTalentActive = times > 0;
        // With a share of 0.3, one debuff leaves 0.3 of the healing, two leave 0.6, and four reach
        // the cap of 1.0. Without debuffs the factor is 1.0 again.
        ability->m_saltInTheWound = times > 0 ? std::min(weaker * static_cast<float>(times), 1.0f) : 1.0f;
    }
    if (!all.empty() && isStart)
        Talents::ShowNotice(m_PlayerNum, talent, eTalentNotification::TALENT_DEBUFF_REDUCE_HEALTH_EFFECTS);
}

// The ability must be active already, as nothing happens otherwise. The first steps concern the
// talents of the ability's own player, the later ones those of the opponent who suffers the
// debuff.
void AbilityBase::StartTalents()
{
    if (!IsActive()) return;
    if (GetIsDeBuff() && !isPassive) WeakenHealing(true);
    // The parameter 1.0 goes in, so the result is a plain factor. It stays 1.0 for kinds that are
    // neither healing nor bleeding.
    if (!isPassive) m_raisedByTalents = ParamWithTalents(m_PlayerNum, 1.0f);
    if (!GetIsDeBuff()) return;
    ControlsScript& defender = Opponent();
    constexpr auto heal = eTalentType::HEAL_HEALTH_PER_SECOND;
    if (Talents::Owns(defender.playerNum, heal)) {
        // The regeneration lasts no longer than the debuff that caused it: a talent of 8 seconds
        // against a debuff of 5 gives 5.
        const float seconds = std::min(Talents::Seconds(defender.playerNum, heal), Duration());
        defender.m_healthManager->StartHealthTalentRegen(seconds, heal, 0.0f);
        Talents::ShowNotice(defender.playerNum, heal, eTalentNotification::TALENT_INC_HEALTH_OVER_TIME);
    }
    constexpr auto shell = eTalentType::DECREASE_CRIT_DAMAGE_OVER_TIME;
    if (Talents::Owns(defender.playerNum, shell)) {
        const float seconds = std::min(Talents::Seconds(defender.playerNum, shell), Duration());
        // The defender owns the talent, but the critical damage that drops is that of the
        // ability's own character. The defender's player number picks the set of stacks.
        CharacterAbilities::StartCritDamageTalentReduction(*a_charRef, Owner(), seconds, defender.playerNum);
        Talents::ShowNotice(defender.playerNum, shell, eTalentNotification::TALENT_DEC_OPP_CRIT_DMG_OVER_TIME);
    }
}

void AbilityBase::StopTalents()
{
    // The exchange clears the flag while reading it, so a second stop can't put the old duration
    // back again.
    if (std::exchange(isDurationReductionTalentActive, false)) m_durationLerped = durationBeforeTalentApplication;
    m_raisedByTalents = 1.0f;
    // Player number 0 is neither of the two sides, so the method leaves before it needs an
    // opponent.
    if (m_PlayerNum == 0 || !GetIsDeBuff() || isPassive) return;
    WeakenHealing(false);
    CharacterAbilities::StopCritDamageTalentReduction(*a_charRef, Opponent().playerNum);
}

// --- Critical hits that a talent of the opponent's player weakens

namespace {

/// Ends a talent's reduction of critical damage after some seconds, unless it has ended earlier.
struct ToughShell : StepRoutine
{
    Ptr<CharacterDetails> character;
    int seat = 0;
    float seconds = 0.0f;
    // Exactly what the start subtracted. It is kept here so that the end adds back the same
    // amount, whatever the critical damage is by then.
    float taken = 0.0f;

    Wait Step() override
    {
        ROUTINE_BEGIN;
        ROUTINE_WAIT(Seconds(seconds));
        CharacterAbilities::EndCritDamageTalentReduction(*character, seat, taken);
        ROUTINE_END;
    }
    void Describe(Fields& f) override
    {
        StepRoutine::Describe(f);
        MEMBERS(f, character, seat, seconds, taken);
    }
};

}

// Both members refer to fields of the character, so writing to them changes the character itself.
struct ToughShellOf
{
    int& stacks;
    float& base;
};
// Seat 2 has its own pair of fields and any other seat uses the first pair, so the talents of the
// two players are counted apart.
static ToughShellOf ToughShellOfSeat(CharacterDetails& character, int seat)
{
    return seat == 2 ? ToughShellOf{character.m_toughShellSeat2Stacks, character.m_toughShellSeat2BaseCritDamage}
                     : ToughShellOf{character.m_toughShellStacks, character.m_toughShellBaseCritDamage};
}

void CharacterAbilities::StartCritDamageTalentReduction(CharacterDetails& character, ControlsScript& fighter,
                                                        float seconds, int seat)
{
    // The const applies to the pair, not to what its references point at, so stacks and base can
    // still be written.
    const auto [stacks, base] = ToughShellOfSeat(character, seat);
    // The value is remembered with the first stack only. Later stacks find it already lowered, and
    // storing it then would lose the original.
    if (stacks++ == 0) base = character.m_CritDamageClassBonus;
    const auto reduction = KRN::Objects().Make<ToughShell>();
    reduction->character = &character;
    reduction->seat = seat;
    reduction->seconds = seconds;
    // Each stack is computed from the remembered base, not from the lowered value. If the talent
    // turns a base of 50 into 40, every stack takes 10: the first leaves 40, the second 30.
    reduction->taken = base - Talents::LoweredBy(seat, eTalentType::DECREASE_CRIT_DAMAGE_OVER_TIME, base);
    character.m_CritDamageClassBonus -= reduction->taken;
    Det::StartCoroutine(fighter, reduction);
}

void CharacterAbilities::EndCritDamageTalentReduction(CharacterDetails& character, int seat, float taken)
{
    const auto [stacks, base] = ToughShellOfSeat(character, seat);
    // Without stacks there is nothing to give back. A routine whose wait ends after
    // StopCritDamageTalentReduction has set the count to 0 leaves here.
    if (stacks < 1) return;
    character.m_CritDamageClassBonus += taken;
    // -1 marks that no base is stored. The next first stack overwrites it.
    if (--stacks == 0) base = -1.0f;
}

// Ends all stacks of the seat at once by writing the remembered base back, instead of returning
// each stack's share.
void CharacterAbilities::StopCritDamageTalentReduction(CharacterDetails& character, int seat)
{
    const auto [stacks, base] = ToughShellOfSeat(character, seat);
    if (stacks < 1) return;
    character.m_CritDamageClassBonus = base;
    stacks = 0;
    base = -1.0f;
}
