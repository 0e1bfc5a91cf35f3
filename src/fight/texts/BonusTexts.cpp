/*
 * Builds the texts for enhancements and synergies from enum names and factors. The title and the
 * description of an enhancement share one base key, whose ending tells an increase from a
 * decrease, while the number itself is shown without a sign. Synergy texts are empty for values
 * that stand for none.
 */
#include "fight/texts/BonusTexts.h"

#include "engine/data/Texts.h"
#include "roster/kinds/eCharStatTypeID.h"
#include "roster/kinds/eEnhancementPlayer.h"
#include "roster/kinds/eEnhancementType.h"
#include "roster/kinds/eSynergyID.h"

#include <cmath>

std::string GameTexts::GetEnhancementPlayerTypeString(eEnhancementPlayer player)
{
    return Texts::Get(player == eEnhancementPlayer::PLAYER ? "k_ENHANCE_PLAYER_ONLY"
                      : player == eEnhancementPlayer::AI   ? "k_ENHANCE_OPPONENT_ONLY"
                                                           : "k_ENHANCE_BOTH");
}

std::string GameTexts::GetGameplayEnhancementValuePercent(float value)
{
    // Gives the distance from 1 without a sign or percent mark: 1.25 and 0.75 both give "25".
    return Texts::Fill("{0:0.#}", std::abs(value - 1.0f) * 100.0f);
}

static std::string KeyOf(eEnhancementType type, float value)
{
    // A factor of exactly 1 counts as an increase; 0.75 gets the "_R" ending.
    return "k_" + EnumText(type) + (value >= 1.0f ? "" : "_R");
}

std::string GameTexts::GetGameplayEnhancementTitle(eEnhancementType type, float value)
{
    return Texts::Get(KeyOf(type, value) + "_TITLE");
}
std::string GameTexts::GetGameplayEnhancementDesc(eEnhancementType type, float value, eEnhancementPlayer player)
{
    return Texts::Format(KeyOf(type, value), GetGameplayEnhancementValuePercent(value),
                         GetEnhancementPlayerTypeString(player));
}

std::string GameTexts::GetSynergyName(eSynergyID synergy)
{
    return synergy == eSynergyID::None ? "" : Texts::Get("k_" + Text::ToUpper(EnumText(synergy)) + "_SYNERGY_NAME");
}

static std::string SynergyDesc(eCharStatTypeID stat, const char* ending)
{
    // None and Max only mark the ends of the enum and have no text, so both comparisons are
    // strict.
    bool hasText = stat > eCharStatTypeID::None && stat < eCharStatTypeID::Max;
    return hasText ? Texts::Get("k_" + Text::ToUpper(EnumText(stat)) + ending) : "";
}
std::string GameTexts::GetSynergyDesc(eCharStatTypeID stat) { return SynergyDesc(stat, "_SYNERGY_DESC"); }
std::string GameTexts::GetSynergyDescShort(eCharStatTypeID stat) { return SynergyDesc(stat, "_SYNERGY_DESC_S"); }
