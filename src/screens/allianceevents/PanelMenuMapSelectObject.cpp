/*
 * Fills the cards from which a map or a group is chosen and those that sum up earlier sets. Each
 * Enable method writes the event's data into the labels; map and group cards also keep the indexes
 * their buttons need. The buttons do nothing on the spot but raise the static events of
 * PanelMenuBattleGroupSelect with these indexes, so a card has to be enabled before it is pressed.
 */
#include "screens/allianceevents/PanelMenuMapSelectObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/BattleGroupEpisodeData.h"
#include "player/PlayerData.h"
#include "screens/allianceevents/PanelMenuBattleGroupSelect.h"
#include "social/events/AllianceEventProgressionData.h"
#include "ui/shared/PriceTag.h"

#include <cmath>

LISTED_COMPONENT(PanelMenuMapSelectObject);
LISTED_COMPONENT(PanelMenuBattleGroupSelectObject);
LISTED_COMPONENT(PanelMenuBattleGroupHistoryObject);

// A recommendation of zero or less falls back to the size of a group: with groups of 10, a
// recommendation of 5 gives 5 and one of 0 gives 10.
static int MembersFor(const AllianceEventProgressionData& sets, int map)
{
    const int recommended = sets.GroupEpisode()->GetDifficulty(map)->m_RecommendedUserCount;
    return recommended > 0 ? recommended : sets.GroupEpisode()->m_usersPerBattleGroup;
}

// --- A map

void PanelMenuMapSelectObject::Describe(Fields& f)
{
    PanelMenuEpisodeSelectObject::Describe(f);
    MEMBERS(f, labelMapMultiplier, labelNeeded);
    SKIPPED(f, m_map, m_price);
}

/// Shows a map and its price: a sum with an icon or, if several currencies are needed, a line of text.
void PanelMenuMapSelectObject::EnableMap(const AllianceEventProgressionData& sets, int map,
                                         const AllianceWallet::Price& price)
{
    m_map = map;
    PanelMenuEpisodeSelect::Card card{.title = Texts::Format("k_BATTLEGROUP_MAP_NAME", map + 1)};
    // An empty price has no first entry to read, so the card's cost is then left at its default.
    if (!price.empty()) card.cost = {price.begin()->first, static_cast<float>(price.begin()->second)};
    EnableDifficulty(sets, map, sets.GroupEpisode(), PlayerData::Level(), card);
    m_price = price;
    // The entry with the icon holds exactly one currency. With none or several it is hidden, and
    // the text covers the whole price.
    priceEntry->Object().SetActive(price.size() == 1);
    ShowPrice();
    labelPriceText->SetText(price.size() == 1 ? Texts::Get("k_BATTLEGROUP_PRICE") : AllianceWallet::TextOf(price));
    labelMapMultiplier->SetText(Texts::Fill("x{0:0.0#}", sets.GroupEpisode()->GetDifficulty(map)->m_diffMultiplier));
    labelNeeded->SetText(Texts::Format("k_BATTLEGROUP_MADE_FOR", MembersFor(sets, map)));
    labelSelect->SetText(Texts::Get("k_BATTLEGROUP_CHOOSE"));
}

// Reads the balance anew against the price kept by EnableMap, so it can be called repeatedly
// without rebuilding the card.
void PanelMenuMapSelectObject::ShowPrice()
{
    if (m_price.size() != 1) return;
    const auto& [currency, amount] = *m_price.begin();
    priceEntry->Show(currency, amount, AllianceWallet::Balance(currency));
}

void PanelMenuMapSelectObject::OnButton_Select() { PanelMenuBattleGroupSelect::OnSelectMapEvent(m_map); }
void PanelMenuMapSelectObject::OnButton_Rewards() { PanelMenuBattleGroupSelect::OnSelectRewardsEvent(m_map); }

// --- A group

void PanelMenuBattleGroupSelectObject::Describe(Fields& f)
{
    PanelMenuEpisodeSelectObject::Describe(f);
    MEMBERS(f, labelMap, labelNeeded, labelNumberUsers, labelPoints, objSpectate,
            &PanelMenuBattleGroupSelectObject::OnButton_Spectate);
    SKIPPED(f, m_map, m_group);
}

void PanelMenuBattleGroupSelectObject::EnableGroup(const AllianceEventProgressionData& sets,
                                                   const BattleGroupData& group)
{
    m_map = group.m_mapIndex;
    m_group = group.id;
    const bool isMember = sets.CurrentBattleGroup() != nullptr, isPlayers = sets.m_battleGroupIndex == group.id;
    const int members = static_cast<int>(group.userStatsData.size()), most = sets.GroupEpisode()->m_usersPerBattleGroup;
    // The player's own group can be entered even when it is full. Another one needs a player
    // without a group, a free place and JoinedInTime. With room for 10, a group of 9 can be
    // joined, but one of 10 can only be watched.
    const bool canEnter = isPlayers || (!isMember && members < most && sets.JoinedInTime());
    EnableDifficulty(
        sets, m_map, sets.GroupEpisode(), PlayerData::Level(),
        {.title = Texts::Format("k_BATTLEGROUP_NAME", group.id + 1), .captured = group.PercentageCompletion / 100.0f});
    labelMap->SetText(Texts::Format("k_BATTLEGROUP_MAP_NAME", m_map + 1));
    labelNeeded->SetText(Texts::Format("k_VS_STAT_REQUIRED_USERS", MembersFor(sets, m_map)));
    labelNumberUsers->SetText(std::to_string(members));
    labelPoints->SetText(Texts::Fill("{0:n0}", std::floor(group.TotalPoints())));
    // Completion is tested first, so the player's own finished group offers a look and not a
    // continuation. Cards that can't be entered get the join text too, but their button is hidden
    // below.
    labelSelect->SetText(Texts::Get(group.Status == eBattleGroupStatus::COMPLETED ? "k_BATTLEGROUP_LOOK"
                                    : isPlayers                                   ? "k_BUTTON_CONTINUE"
                                                                                  : "k_BATTLEGROUP_JOIN"));
    buttonSelect->Object().SetActive(canEnter);
    objSpectate->SetActive(!canEnter);
}

void PanelMenuBattleGroupSelectObject::OnButton_Select()
{
    PanelMenuBattleGroupSelect::OnSelectBattleGroupEvent(m_group);
}
void PanelMenuBattleGroupSelectObject::OnButton_Spectate()
{
    PanelMenuBattleGroupSelect::OnSpectateBattleGroupEvent(m_group);
}
void PanelMenuBattleGroupSelectObject::OnButton_Rewards() { PanelMenuBattleGroupSelect::OnSelectRewardsEvent(m_map); }

// --- A set

void PanelMenuBattleGroupHistoryObject::Describe(Fields& f)
{
    MEMBERS(f, labelDifficulty, labelBattlegroupCount, labelPointsEarned, labelPrestigeEarned, labelUserCount,
            labelPercentageCompletion);
}

void PanelMenuBattleGroupHistoryObject::EnableSet(const EventSetData& set)
{
    labelDifficulty->SetText(Texts::Format("k_EVENT_SET_NAME", set.id + 1));
    labelBattlegroupCount->SetText(std::to_string(set.m_BattleGroupList.size()));
    labelPointsEarned->SetText(Texts::Fill("{0:n0}", std::floor(set.Scoring.Points)));
    // Cutting towards zero shows -3.7 as -3, where floor would give -4. It happens before the sign
    // is chosen, so 0.6 becomes 0 and gets no plus, while 12.8 becomes +12.
    const double prestige = std::trunc(set.Scoring.Performance);
    labelPrestigeEarned->SetText(Texts::Fill(prestige > 0.0 ? "+{0:n0}" : "{0:n0}", prestige));
    labelUserCount->SetText(std::to_string(set.Scoring.UserPointsContribution.size()));
    labelPercentageCompletion->SetText(Texts::Fill("{0}%", set.PercentageTaken()));
}
