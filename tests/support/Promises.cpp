#include "support/Promises.h"

#include "fight/cards/Card.h"
#include "fight/combat/EnergySystem.h"
#include "fight/combat/HealthManager.h"
#include "fight/controller/ControlsScript.h"
#include "fight/engine/KRN.h"
#include "fight/moves/MoveInfo.h"
#include "roster/CharacterDetails.h"
#include "roster/stats/InFight.h"

#include <fmt/format.h>

#include <algorithm>
#include <regex>

namespace {

struct Blow
{
    const char* name;
    eMoveType type;
    eCardTier tier;
};
constexpr Blow blows[] = {{"tap", eMoveType::TAP, eCardTier::BASIC},
                          {"swipe", eMoveType::SWIPE, eCardTier::BASIC},
                          {"charge", eMoveType::CHARGE, eCardTier::SP_CHARGE},
                          {"special", eMoveType::SPECIAL_MOVE, eCardTier::SP_SHARED},
                          {"signature", eMoveType::SIGNATURE, eCardTier::SP_SIGNATURE},
                          {"super", eMoveType::SUPER, eCardTier::SP_SUPER}};

/// The damage that the blow would do. Nobody is hurt.
double Strike(ControlsScript& attacker, const Blow& blow, bool isBlocked, double* chanceOfCritical = nullptr)
{
    Heap heap;
    const Ptr<Card> card = heap.Make<Card>(), before = attacker.m_currentCard;
    card->m_type = blow.type;
    card->m_specialTier = blow.tier;
    attacker.m_currentCard = card;
    HealthManager& victim = *attacker.opControlsScript->m_healthManager;
    if (chanceOfCritical) *chanceOfCritical = victim.CriticalRate();
    const float full = victim.m_FullHealth, now = victim.m_CurrentHealth,
                extra = victim.m_AbilityTemporaryCurrentHealth;
    victim.m_CurrentHealth = victim.m_FullHealth = 1e6f; // so much health that no ability for low health begins
    float damage = 1.0f;
    victim.DamageMe(damage, heap.Make<MoveInfo>(), nullptr, isBlocked, true, false, false);
    victim.m_FullHealth = full, victim.m_CurrentHealth = now, victim.m_AbilityTemporaryCurrentHealth = extra;
    attacker.m_currentCard = before;
    return victim.m_TotalDamage;
}

}

Promises::Figures Promises::Look()
{
    Figures figures;
    for (int player : {1, 2}) {
        ControlsScript& fighter = *KRN::GetControlsScript(player);
        const HealthManager& health = *fighter.m_healthManager;
        const std::string side = player == 1 ? "own " : "opponent's ", others = player == 1 ? "opponent's " : "own ";
        figures[side + "health"] = health.m_FullHealth + health.m_AbilityTemporaryMaxHealth;
        float& luck = fighter.m_CharacterDetailsRef->m_CritPercentClassBonus;
        const float usual = luck;
        for (const Blow& blow : blows) {
            luck = usual;
            double& chance = figures[side + "chance of a critical " + blow.name];
            Strike(fighter, blow, false, &chance);
            luck = 0.0f;
            const double open = figures[side + blow.name] = Strike(fighter, blow, false);
            if (&blow == blows) {
                figures[others + "block"] = open - Strike(fighter, blow, true);
                figures[others + "block beyond anybody's"] =
                    figures[others + "block"] - open * InFight::BlockedPart(0.0f);
            }
            luck = 1000.0f; // makes every blow critical
            const double critical = figures[side + "critical " + blow.name] = Strike(fighter, blow, false);
            figures[side + "extra of a critical " + blow.name] = critical - open;
        }
        luck = usual;
        EnergySystem& energy = *fighter.MyEnergySystem();
        const float before = std::exchange(energy.m_energy, 0.0f);
        energy.AddEnergyOnHit();
        figures[side + "energy by a hit"] = std::exchange(energy.m_energy, before);
    }
    return figures;
}

void Promises::Changes::Compare(const Figures& before, const Figures& after)
{
    for (const auto& [name, value] : after)
        if (const auto old = before.find(name);
            old != before.end() && std::abs(value - old->second) > 1e-3 * std::abs(old->second) + 1e-6)
            percent.emplace_back(name, 100.0 * (value / old->second - 1.0));
}

std::string Promises::Broken(const std::string& sentence, const Changes& changes)
{
    static const std::regex colors(R"(\[[^\]]*\])"), thousands("([0-9])[.,]([0-9]{3})(?![0-9])"),
        number("([0-9]+(?:[.,][0-9]+)?)((?:\xC2\xA0)?%)?"); // also matches a percent sign after a non-breaking space
    const std::string plain = std::regex_replace(std::regex_replace(sentence, colors, ""), thousands, "$1$2");
    std::string wrong;
    bool saysNumbers = false;
    for (std::sregex_iterator found(plain.begin(), plain.end(), number), end; found != end; ++found) {
        std::string text = (*found)[1];
        std::ranges::replace(text, ',', '.');
        const double said = std::stod(text);
        const auto& list = (*found)[2].length() > 0 ? changes.percent : changes.amounts;
        saysNumbers = true;
        if (std::ranges::none_of(list, [&](const auto& change) {
                return std::abs(std::abs(change.second) - said) <= 0.03 * said + 0.1;
            }))
            wrong += " " + found->str();
    }
    const bool changesNothing = changes.percent.empty() && changes.amounts.empty();
    if (wrong.empty() && (saysNumbers || !changesNothing)) return {};
    std::string all = changesNothing ? "; nothing changes" : "";
    for (const auto* list : {&changes.percent, &changes.amounts})
        for (const auto& [name, value] : *list)
            all += fmt::format("; {} {:+.1f}{}", name, value, list == &changes.percent ? " %" : "");
    return "\"" + plain + "\" isn't kept:" + wrong + all;
}
