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
#include "screens/squad/upgrades/TrainingLadder.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"

#include <cmath>

LISTED_COMPONENT(SquadSummary);

void SquadSummary::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, ladder, labelOverDriveInfo, labelHealth, labelFight, labelDefence, labelCrit, HealthBag, AttackBag,
            DefenseBag, CritBag, &SquadSummary::OnButton_Stat, &SquadSummary::OnButton_OverDriveInfo);
    SKIPPED(f, m_who);
}

/// Returns the number as text, with the gain from the chosen training. Numbers of wrestlers who have overdrive are in
/// its colour.
static std::string Strength(const CharacterDetails& details, float now, float projected)
{
    const std::string text = TrainingLadder::Grown(std::ceil(now), std::ceil(projected));
    return details.m_OverDriveLevel > 0 ? "[00D9FF]" + text + "[-]" : text;
}

void SquadSummary::Show(const CharacterDetails& details)
{
    constexpr const char* percent = "{0:0.##}%";
    m_who = details.Info();
    ShowProgress(details);
    labelHealth->SetText(Strength(details, details.m_Health, details.m_projectedHealth));
    labelFight->SetText(Strength(details, details.m_Damage, details.m_projectedDamage));
    using Ladder = TrainingLadder;
    labelDefence->SetText(Ladder::Grown(InFight::BlockedPart(details.m_BlockPrevent) * 100.0f,
                                        InFight::BlockedPart(details.m_projectedBlockPrevent) * 100.0f, percent));
    const std::string chance =
        Ladder::Grown(details.m_CritPercent * 100.0f, details.m_projectedCritRate * 100.0f, percent);
    const std::string strength =
        Ladder::Grown(1.0f + InFight::CriticalExtra(details.m_CritDamage),
                      1.0f + InFight::CriticalExtra(details.m_projectedCritDamage), "x{0:0.##}");
    const bool hasGain = details.m_projectedLevel > details.m_currentLevel;
    labelCrit->SetText(chance + (hasGain ? "\n" : "  ") + strength);
    ShowTalents();
}

std::string SquadSummary::RatingOf(const CharacterDetails& details)
{
    const auto whole = [](float rating) { return static_cast<float>(WholeRating(rating)); };
    return Texts::Format("k_RATING_OF",
                         Strength(details, whole(details.m_CharRating), whole(details.m_projectedRating)));
}

void SquadSummary::ShowProgress(const CharacterDetails& details)
{
    if (!details.HasLadder()) return;
    ladder->Show(details.m_currentRank, details.MaxRank(),
                 details.m_characterRankList.at(static_cast<size_t>(details.m_currentRank)).GetLevelList(),
                 {details.m_currentLevel, details.m_currentXp}, {details.m_projectedLevel, details.m_projectedXp});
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
