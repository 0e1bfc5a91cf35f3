#include "screens/squad/details/SquadSummary.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/stats/InFight.h"
#include "roster/stats/WholeRating.h"
#include "roster/talents/TalentTreeManager.h"
#include "screens/squad/details/PanelPopUpStats.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"

#include <cmath>

LISTED_COMPONENT(SquadSummary);

void SquadSummary::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, labelRank, labelLevel, labelExperience, labelOverDriveInfo, barExperience, barExperienceProj,
            labelHealth, labelFight, labelDefence, labelCrit, HealthBag, AttackBag, DefenseBag, CritBag,
            &SquadSummary::OnButton_Stat, &SquadSummary::OnButton_OverDriveInfo);
    SKIPPED(f, m_who);
}

/// Colours the text green if the chosen training would raise the number.
static std::string Grown(bool isMore, const std::string& text) { return isMore ? "[6BE38A]" + text + "[-]" : text; }
static std::string Grown(float now, float projected, const char* format = "{0:n0}")
{
    return Grown(projected > now + 0.0001f, Texts::Fill(format, projected));
}

/// Returns the number as text: green if the chosen training would raise it; otherwise, if the wrestler has overdrive,
/// in the colour of overdrive.
static std::string Strength(const CharacterDetails& details, float now, float projected)
{
    now = std::ceil(now), projected = std::ceil(projected);
    return Grown(now, projected, details.m_OverDriveLevel > 0 && projected <= now ? "[00D9FF]{0:n0}[-]" : "{0:n0}");
}

void SquadSummary::Show(const CharacterDetails& details)
{
    constexpr const char* percent = "{0:0.##}%";
    m_who = details.Info();
    ShowProgress(details);
    labelHealth->SetText(Strength(details, details.m_Health, details.m_projectedHealth));
    labelFight->SetText(Strength(details, details.m_Damage, details.m_projectedDamage));
    labelDefence->SetText(Grown(InFight::BlockedPart(details.m_BlockPrevent) * 100.0f,
                                InFight::BlockedPart(details.m_projectedBlockPrevent) * 100.0f, percent));
    labelCrit->SetText(Grown(details.m_CritPercent * 100.0f, details.m_projectedCritRate * 100.0f, percent) + "  " +
                       Grown(1.0f + InFight::CriticalExtra(details.m_CritDamage),
                             1.0f + InFight::CriticalExtra(details.m_projectedCritDamage), "x{0:0.##}"));
    ShowTalents();
}

std::string SquadSummary::RatingOf(const CharacterDetails& details)
{
    const int now = WholeRating(details.m_CharRating), then = WholeRating(details.m_projectedRating);
    return Texts::Format("k_RATING_OF",
                         Strength(details, static_cast<float>(now), static_cast<float>(std::max(now, then))));
}

void SquadSummary::ShowProgress(const CharacterDetails& details)
{
    if (!details.HasLadder()) return;
    const int rank = details.m_projectedRank, level = details.m_projectedLevel;
    const bool isHigher = rank > details.m_currentRank || level > details.m_currentLevel;
    const Levels::List& levels = details.m_characterRankList.at(static_cast<size_t>(rank)).GetLevelList();
    const int needed = levels.at(static_cast<size_t>(level)).m_upgradeXp;
    labelRank->SetText(Texts::Format("k_SQUAD_RANK_OF", Grown(rank > details.m_currentRank, std::to_string(rank + 1)),
                                     details.MaxRank() + 1));
    labelLevel->SetText(Texts::Format("k_SQUAD_LEVEL_OF", Grown(isHigher, std::to_string(level + 1)), levels.size()));
    labelExperience->SetText(needed > 0 ? Grown(isHigher || details.m_projectedXp > details.m_currentXp,
                                                Texts::Fill("{0:n0}", details.m_projectedXp)) +
                                              Texts::Fill(" / {0:n0}", needed)
                                        : Texts::Get("k_MAX"));
    const auto part = [needed](int xp) {
        return needed > 0 ? static_cast<float>(xp) / static_cast<float>(needed) : 1.0f;
    };
    barExperience->SetValue(isHigher ? 0.0f : part(details.m_currentXp));
    barExperienceProj->SetValue(part(details.m_projectedXp));
    labelOverDriveInfo->Object().SetActive(details.m_characterRarity > eRarity::STAR_1);
    labelOverDriveInfo->SetText(details.m_OverDriveLevel > 0
                                    ? Texts::Format("k_OVERDRIVE_LEVEL", details.m_OverDriveLevel)
                                    : "[A8BCEC]" + Texts::Get("k_NO_OVERDRIVE") + "[-]");
}

void SquadSummary::ShowTalents()
{
    const TalentTreeManager& talents = TalentTreeManager::Current();
    AttackBag->SetActive(talents.GetAttackRateModifierFromTalents() > 0.0f);
    HealthBag->SetActive(talents.GetHealthModifierFromTalents() != 0.0f);
    DefenseBag->SetActive(talents.GetBlockRateModifierFromTalents() > 0.0f);
    CritBag->SetActive(talents.GetCritRateModifierFromTalents() > 0.0f ||
                       talents.GetCritDamageModifierFromTalents() > 0.0f);
}

void SquadSummary::OnButton_Stat(const std::string& name)
{
    if (const CharacterDetails* own = PlayerData::Current().GetOwnedCharacterDetails(m_who.ID, m_who.Rarity))
        Popups::Open<PanelPopUpStats>(*own, name);
}

void SquadSummary::ExplainOverdrive()
{
    Popups::Open<PanelPopupOk>(
        Texts::Get("k_OVERDRIVE_INFO_HEADER"),
        Texts::Format("k_OVERDRIVE_INFO_TEXT", GameVariables::Instance().CharData.OVERDRIVE_LEVEL_PERCENT), false);
}
