/*
 * Shows one fighter's health, damage, rating, class and stars, along with badges for what changes
 * them. SetInfo keeps a pointer to the wrestler, and the single numbers and both popups read from
 * it later, so he has to outlive the display. Numbers with class bonuses are only read here: they
 * must be calculated for the present opponent before SetInfo is called. Badges take a separate
 * path: ToggleBadges sets all of them, and ShowBoosts then adds those of a distant player.
 * WeakenedTo also serves the meter of the chances.
 */
#include "screens/team/SelectVersusInfo.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeNode.h"
#include "fight/flow/TutorialManager.h"
#include "items/tables/Boosts.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "roster/CharacterDetails.h"
#include "roster/stats/InFight.h"
#include "roster/stats/StatRow.h"
#include "roster/stats/WholeRating.h"
#include "screens/squad/PanelPopUpAbility.h"
#include "screens/team/PanelMenuSquadSelectVersusBonusObject.h"
#include "screens/team/popups/PanelPopupSynergy.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

#include <algorithm>
#include <cmath>

LISTED_COMPONENT(SelectVersusInfo);

static const Color green(0.2f, 0.9f, 0.3f), red(1.0f, 0.3f, 0.3f);

void SelectVersusInfo::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, labelName, labelHealth, labelPower, barHealth, spriteAdvantage, spriteClass, labelRating, labelClass,
            gridStars, objHero, spriteHero, objDetails, objPlate, widgetStat, labelStatTitle, labelStat, gridStats,
            gridBonus, bonusHealth, bonusDamage, bonusXP, bonusClass, bonusSuper, bonusEnhance,
            &SelectVersusInfo::OnButton_Abilities, &SelectVersusInfo::OnButton_Synergies);
    // These are set while the screen runs, by SetInfo, ToggleBadges and ShowNextStat.
    SKIPPED(f, m_details, m_isPlayer, m_node, m_stat);
}

/// Returns the wrestler's damage, including the synergies of the team, followed by what the opponent's class adds or
/// takes: "812 +40".
static std::string PowerOf(const CharacterDetails& details)
{
    // Both values are rounded up before the subtraction, so that the shown numbers add up: 811.2
    // and 851.6 become 812 and 852, which gives "812 +40".
    const int power = ToInt(std::ceil(details.m_DamageSynergy));
    const int change = ToInt(std::ceil(details.m_DamageClassBonus)) - power;
    const std::string own = Texts::Fill("{0:n0}", power);
    if (change == 0) return own;
    // The codes in brackets color the change and end the color again. The sign is part of these
    // texts, hence the absolute value.
    return own + (change > 0 ? " [6BE38A]+" : " [FF4040]-") + Texts::Fill("{0:n0}", std::abs(change)) + "[-]";
}

// Also used where most of the widgets are absent: the name, the class with the stars, and the
// single numbers are each skipped if their widget is null.
void SelectVersusInfo::SetInfo(const CharacterDetails* details, std::optional<float> healthFactor)
{
    constexpr float asGoodAsWhole = 0.99f;
    m_details = details;
    const float left = details ? healthFactor.value_or(details->m_CurrentHealthFactor) : 0.0f;
    // More than 99% counts as full, so a trifling loss leaves no gap in the bar. The label below
    // uses the same part and agrees with the bar.
    const float part = left > asGoodAsWhole ? 1.0f : std::max(left, 0.0f);
    barHealth->SetValue(part);
    if (labelName)
        labelName->SetText(details ? Text::ToUpper(details->GetNameDisplay()) : Texts::Get("k_NARRATION_UNKNOWN"));
    labelPower->SetText(details ? PowerOf(*details) : "");
    labelHealth->SetText("");
    if (details) {
        // The part is applied to the health with the class bonus. Half of 2001 is 1000.5 and is
        // shown as "1,001 / 2,001" where commas group the digits; rounding up keeps a wrestler
        // with a little health left from being shown with 0.
        const int most = ToInt(std::ceil(details->m_HealthClassBonus));
        const int now = ToInt(std::ceil(part * details->m_HealthClassBonus));
        labelHealth->SetText(Texts::Fill("{0:n0} / {1:n0}", now, most));
    }
    if (spriteClass) ShowClassAndStars();
    if (labelStat) ShowStat();
}

// Compares the health with what the rating promises. If the rating is 800 where 1000 is usual for
// this rank and level, 0.8 of the usual health is expected. With a usual health of 5000, that is
// 4000, so 2400 gives 0.6. Health that is lowered in step with the rating doesn't count as
// weakened. Differences below 1% are ignored.
float SelectVersusInfo::WeakenedTo(const CharacterDetails& who)
{
    constexpr float nearly = 0.99f;
    const int rank = who.m_currentRank, level = who.m_currentLevel;
    const float worth = std::min(who.m_CharRating / who.GetUpgradedRating(rank, level), 1.0f);
    const float part = who.m_Health / (worth * who.GetUpgraded(Stats::health, rank, level));
    return part < nearly ? part : 1.0f;
}

/// Returns the rating. Empty for opponents who were weakened for beginners, since their rating would promise more
/// health than they have.
static std::string RatingOf(const CharacterDetails& who)
{
    // The comparison with exactly 1 works because WeakenedTo returns 1 for everything that isn't
    // below 0.99. ShowGainOfClass uses the empty text as the sign of a weakened opponent.
    const bool isWeakened = SelectVersusInfo::WeakenedTo(who) < 1.0f;
    return isWeakened ? "" : Texts::Fill("{0:n0}", WholeRating(who.m_CharRatingClassBonus));
}

/// Shows how much the opponent's class changes the rating, since the map has shown the rating without this. For an
/// opponent who was weakened for beginners, says so.
void SelectVersusInfo::ShowGainOfClass()
{
    constexpr Color good{0.42f, 0.89f, 0.54f, 1.0f}, bad{1.0f, 0.61f, 0.55f, 1.0f};
    const bool isWeakened = m_details && RatingOf(*m_details).empty();
    // Both ratings are made whole before the subtraction, so the gain matches the difference of
    // the numbers that the player sees.
    const int gain = m_details && !isWeakened
                         ? WholeRating(m_details->m_CharRatingClassBonus) - WholeRating(m_details->m_CharRatingSynergy)
                         : 0;
    // Hidden if the class changes nothing, so the text chosen below for a gain of 0 is never seen.
    labelClass->Object().SetActive(isWeakened || gain != 0);
    labelClass->SetText(
        isWeakened ? Texts::Get("k_PREFIGHT_WEAKENED")
                   : Texts::Format(gain > 0 ? "k_PREFIGHT_CLASS_STRONG" : "k_PREFIGHT_CLASS_WEAK", std::abs(gain)));
    labelClass->SetColor(isWeakened || gain > 0 ? good : bad);
}

void SelectVersusInfo::ShowClassAndStars()
{
    const int advantage = m_details ? m_details->m_ClassBonus : 0;
    spriteAdvantage->Object().SetActive(advantage != 0);
    if (advantage != 0) {
        spriteAdvantage->SetSpriteName(advantage > 0 ? "ClassAdvantageUp" : "ClassAdvantageDown");
        spriteAdvantage->SetColor(advantage > 0 ? green : red);
    }
    spriteClass->Object().SetActive(m_details != nullptr);
    labelRating->SetText(m_details ? RatingOf(*m_details) : Texts::Get("k_NARRATION_UNKNOWN"));
    ShowGainOfClass();
    objHero->SetActive(false);
    if (!m_details) {
        // An unknown fighter gets a full row of disabled stars. Each one is switched on, in case
        // it was hidden before.
        for (Sprite* star : gridStars->Object().GetAllInChildren<Sprite>(true)) {
            star->SetSpriteName("SquadStarDisabled");
            star->Object().SetActive(true);
        }
        return gridStars->Reposition();
    }
    spriteClass->SetSpriteName(PanelMenuSquadObject::GetTypeSprite(m_details->m_characterColors));
    PanelMenuSquadObject::ShowStars(*gridStars, objHero.Get(), spriteHero.Get(), *m_details);
}

// The node comes from ToggleBadges and is null until that has been called.
void SelectVersusInfo::OnButton_Abilities()
{
    if (m_details) Popups::Open<PanelPopUpAbility>(*m_details, m_isPlayer, m_node);
}

void SelectVersusInfo::OnButton_Synergies()
{
    if (m_details) PanelPopupSynergy::OpenForFight(*m_details, m_isPlayer);
}

void SelectVersusInfo::ShowDetails(bool areShown)
{
    objDetails->SetActive(areShown);
    objPlate->SetActive(!areShown);
}

// --- One number after the other

void SelectVersusInfo::ShowNextStat()
{
    // Grows without being reset; ShowStat brings it into the range of the table. SetInfo leaves it
    // alone, so the same number stays in view when another wrestler is shown.
    ++m_stat;
    ShowStat();
}

void SelectVersusInfo::ShowStat()
{
    // A text key and the function that formats the number. A new row in the table below joins the
    // cycle by itself, but needs its own dot in gridStats.
    struct Stat
    {
        const char* title;
        std::string (*value)(const CharacterDetails& details);
    };
    static constexpr Stat stats[] = {
        {"k_SQUAD_STAT_LEVEL",
         [](const CharacterDetails& who) {
             // Ranks and levels are counted from 0 but shown from 1, and the highest level depends
             // on the rank: level index 9 in a rank with 20 levels gives "10/20".
             const CharacterRank& rank = who.m_characterRankList[static_cast<size_t>(who.m_currentRank)];
             return Text::Format("{0}/{1}", who.m_currentLevel + 1, rank.GetLevelList().size());
         }},
        {"k_SQUAD_STAT_RANK",
         [](const CharacterDetails& who) {
             return Text::Format("{0}/{1}", who.m_currentRank + 1, who.m_characterRankList.size());
         }},
        {"k_SQUAD_STAT_CRIT_CHANCE",
         [](const CharacterDetails& who) { return Texts::Fill("{0:0.##}%", who.m_CritPercentClassBonus * 100.0f); }},
        {"k_SQUAD_STAT_CRIT_DAMAGE",
         [](const CharacterDetails& who) {
             return Texts::Fill("x{0:0.##}", 1.0f + InFight::CriticalExtra(who.m_CritDamageClassBonus));
         }},
        {"k_SQUAD_STAT_SPECIAL",
         [](const CharacterDetails& who) {
             // Relative to a hit without a bonus, so no bonus gives "x1".
             return Texts::Fill("x{0:0.##}",
                                InFight::EnergyOfHit(who.m_EnergyGainClassBonus) / InFight::EnergyOfHit(0.0f));
         }},
    };
    // With five rows, the count 7 leads to row 2, the chance of a critical hit.
    const size_t shown = static_cast<size_t>(m_stat) % std::size(stats);
    const Stat& stat = stats[shown];
    labelStatTitle->SetText(Texts::Get(stat.title));
    labelStat->SetText(m_details ? stat.value(*m_details) : Texts::Get("k_NARRATION_UNKNOWN"));
    constexpr float pale = 0.3f;
    const auto dots = gridStats->Object().GetAllInChildren<Sprite>();
    for (size_t i = 0; i < dots.size(); ++i) dots[i]->SetAlpha(i == shown ? 1.0f : pale);
}

// --- Badges for what changes the numbers

/// Shows a badge for each of the player's boosts that helps the wrestler, and for an opponent whom the node has made
/// stronger.
void SelectVersusInfo::ToggleBadges(const CharacterDetails* details, bool isPlayer, const EpisodeNode& node)
{
    m_isPlayer = isPlayer;
    m_node = &node;
    // For an opponent this is always null, so the player's own boosts don't appear on his side.
    const auto active = [&](eBoostType type) {
        return isPlayer ? PlayerData::Current().m_inventory->GetActiveBoostOfType(type) : nullptr;
    };
    const auto helps = [&](const BoostBase* boost) {
        return boost && details &&
               boost->IsFor(details->m_characterColors, details->m_characterRarity, details->GetCharacterKey());
    };
    const BoostBase* super = active(eBoostType::SUPER_BOOST);
    // A super boost appears on one of two badges, depending on whether it is meant for a class.
    // The other badge gets null, and both do if the boost doesn't help this wrestler.
    const bool isOfClass = super && BoostBase::GetBoostClassType(super->m_eBoostID);
    bonusHealth->EnableBadge(active(eBoostType::HP_BOOST));
    bonusDamage->EnableBadge(active(eBoostType::ATK_BOOST));
    bonusXP->EnableBadge(active(eBoostType::XP_BOOST));
    bonusClass->EnableBadge(isOfClass && helps(super) ? super : nullptr);
    bonusSuper->EnableBadge(!isOfClass && helps(super) ? super : nullptr);
    // Has to follow the calls above, which hand null to the badges of an opponent and would undo
    // this.
    if (!isPlayer && details) {
        const eOpponentOverride raised = details->m_StatOverride;
        const bool isBoth = raised == eOpponentOverride::HEALTH_DAMAGE;
        if (isBoth || raised == eOpponentOverride::HEALTH) bonusHealth->EnableBadge();
        if (isBoth || raised == eOpponentOverride::DAMAGE) bonusDamage->EnableBadge();
    }
    bonusEnhance->EnableBadge(isPlayer, node);
    gridBonus->Reposition();
}

/// Hides the badges during lessons, in which the player couldn't tap them for an explanation.
void SelectVersusInfo::OnFrame()
{
    // Repeated in each frame, because a lesson can begin or end while the screen is open.
    if (gridBonus) gridBonus->Object().SetActive(!TutorialManager::TutorialActive());
}

// Only adds badges and clears none, so it has to be called after ToggleBadges. IDs that aren't in
// the table are skipped.
void SelectVersusInfo::ShowBoosts(std::span<const eBoostID> boosts)
{
    for (eBoostID id : boosts) {
        const BoostBase* boost = ItemTables::Current().m_BoostCollection.Find(&BoostBase::m_eBoostID, id);
        if (!boost) continue;
        const bool isOfClass = BoostBase::GetBoostClassType(id);
        // The type decides first; only boosts of other types are split into those for a class and
        // the rest.
        const auto& badge = boost->m_eBoostType == eBoostType::HP_BOOST    ? bonusHealth
                            : boost->m_eBoostType == eBoostType::ATK_BOOST ? bonusDamage
                            : boost->m_eBoostType == eBoostType::XP_BOOST  ? bonusXP
                            : isOfClass                                    ? bonusClass
                                                                           : bonusSuper;
        badge->EnableBadge(boost);
    }
    gridBonus->Reposition();
}
