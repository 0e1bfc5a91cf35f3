/*
 * Fills the summary of a wrestler with his progress, health, damage and defence, each beside its
 * value after the chosen training. Show does all of this in one pass and takes the projected
 * values from the details as they are, so the caller has to project the training first. The bars
 * for health and damage are measured against a copy of the wrestler at his highest rank and level,
 * which is kept between calls. RatingOf and ExplainOverdrive need no instance and can serve other
 * screens.
 */
#include "screens/squad/details/SquadSummary.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "roster/stats/InFight.h"
#include "roster/stats/WholeRating.h"
#include "roster/talents/TalentTreeManager.h"
#include "screens/squad/details/PanelPopUpStats.h"
#include "screens/squad/upgrades/GainBar.h"
#include "screens/squad/upgrades/TrainingLadder.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>
#include <cmath>

LISTED_COMPONENT(SquadSummary);

void SquadSummary::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, ladder, labelOverDriveInfo, labelHealth, labelFight, labelDefence, barHealth, barFight, barDefence,
            HealthBag, AttackBag, DefenseBag, CritBag, &SquadSummary::OnButton_Stat,
            &SquadSummary::OnButton_OverDriveInfo);
    SKIPPED(f, m_who, m_shown, m_best);
}

/// Returns the number as text, with the gain from the chosen training. Numbers of wrestlers who have overdrive are in
/// its colour.
static std::string Strength(const CharacterDetails& details, float now, float projected)
{
    // Both numbers are rounded up before they are joined, so 1200.2 appears as 1201.
    const std::string text = TrainingLadder::Grown(std::ceil(now), std::ceil(projected));
    return details.m_OverDriveLevel > 0 ? "[00D9FF]" + text + "[-]" : text;
}

void SquadSummary::Show(const CharacterDetails& details)
{
    // OnButton_Stat may read this long after the call, so the details have to outlive their
    // display here.
    m_shown = &details;
    // The copy is made again only for another wrestler, so trying out different trainings doesn't
    // repeat the work. If none could be made, the next call tries again.
    if (!m_best || m_who != details.Info()) {
        m_who = details.Info();
        const auto best = Warehouse::Current().m_CharMasterCollection.MakeCharacter(m_who.ID, m_who.Rarity);
        if (best) best->InitCharacterDetailsForMaxRankAndLevel();
        m_best = best;
    }
    ShowProgress(details);
    labelHealth->SetText(Strength(details, details.m_Health, details.m_projectedHealth));
    labelFight->SetText(Strength(details, details.m_Damage, details.m_projectedDamage));
    // Turns the blocked part into a whole percentage: 0.254 becomes 25.
    const auto blocked = [](float block) { return std::round(InFight::BlockedPart(block) * 100.0f); };
    const float block = blocked(details.m_BlockPrevent), blockThen = blocked(details.m_projectedBlockPrevent);
    labelDefence->SetText(TrainingLadder::Grown(block, blockThen, "{0:0}%"));
    // Without the copy, the wrestler's present numbers serve as the full bar.
    const CharacterDetails& most = m_best ? *m_best : details;
    const auto show = [](GainBar& bar, float now, float then, float best) {
        // The larger of both numbers is the scale, so a wrestler who is already beyond the copy's
        // value gets a full bar and not more. With a best of 2000, a rise from 500 to 800 gives
        // 0.25 and 0.4; a present 2500 gives 1.
        bar.Show(now / std::max(best, now), then / std::max(best, then));
    };
    show(*barHealth, details.m_Health, details.m_projectedHealth, most.m_Health);
    show(*barFight, details.m_Damage, details.m_projectedDamage, most.m_Damage);
    // Defence is already a percentage, so its bar is full at 100 and doesn't depend on the copy.
    show(*barDefence, block, blockThen, 100.0f);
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
    // The ladder and the overdrive label stay untouched for a wrestler without ranks, whose rank
    // list isn't read.
    if (!details.HasRanksAndLevels()) return;
    // The current rank is used directly as an index into the rank list, so it counts from zero;
    // at() throws if it is out of range.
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
    // Either of the two critical hit bonuses is enough to show this sign.
    CritBag->SetActive(talents.GetCritRateModifierFromTalents() > 0.0f ||
                       talents.GetCritDamageModifierFromTalents() > 0.0f);
}

void SquadSummary::OnButton_Stat(const std::string& name)
{
    const CharacterDetails* own = PlayerData::Current().GetOwnedCharacterDetails(m_who.ID, m_who.Rarity);
    // The player's own wrestler takes precedence over the details on display. Before the first
    // Show there may be neither, and then the tap does nothing.
    if (own || m_shown) Popups::Open<PanelPopUpStats>(own ? *own : *m_shown, name);
}

void SquadSummary::ExplainOverdrive()
{
    // The percentage comes from the game's balancing, so the explanation follows a change there.
    Popups::Open<PanelPopupOk>(
        Texts::Get("k_OVERDRIVE_INFO_HEADER"),
        Texts::Format("k_OVERDRIVE_INFO_TEXT", GameVariables::Instance().CharData.OVERDRIVE_LEVEL_PERCENT), false);
}
