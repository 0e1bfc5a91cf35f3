/*
 * Turns a map, a fight or a plain list of rewards into titles, captions and item lists, and shows
 * them in one of two layouts. The public overloads choose the texts and lists, Begin switches the
 * layout, and Load sorts the items and creates a row for each. An overload may hand over to a
 * simpler one, so a map without a second list ends up in the layout for a single list. Begin also
 * hides the arrows, so a caller that wants them must call ShowArrows after ShowPopup.
 */
#include "screens/team/popups/PanelPopupRewards.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeDifficulty.h"
#include "fight/episodes/NodeFight.h"
#include "game/kinds/eGameMode.h"
#include "items/ItemNames.h"
#include "modes/story/DifficultyProgressionData.h"
#include "modes/story/MapPayments.h"
#include "modes/story/MapProgression.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/PanelMenuRewardObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelPopupRewards);

void PanelPopupRewards::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, frame, labelTitle, objEpisode, panelEpisodes, gridEpisodeRewards, objFight, labelFightRewards,
            labelBeltRewards, scrollFightRewards, scrollBeltRewards, gridFightRewards, gridBeltRewards, buttonLeft,
            buttonRight);
}

// Converts rewards to items after filtering them, so the result can be shorter than the input, or
// empty. Row counts have to be taken from the result.
static std::vector<ItemInfo> CertainItems(const PanelPopupRewards::Rewards& rewards)
{
    std::vector<ItemInfo> items;
    for (const RewardItem& reward : Utility::GenerateValidRewardList(rewards, 1.0f)) ItemInfo(reward).AddTo(items);
    return items;
}

// Exactly one of the two containers is active afterwards. This has to run for each new content,
// since the popup may still have the other layout from an earlier call.
void PanelPopupRewards::Begin(const std::string& title, bool hasTwo)
{
    labelTitle->SetText(title);
    objEpisode->SetActive(!hasTwo);
    objFight->SetActive(hasTwo);
    ShowArrows(false, false);
}

void PanelPopupRewards::ShowArrows(bool left, bool right)
{
    buttonLeft->SetActive(left);
    buttonRight->SetActive(right);
}

// Takes the items by value, so sorting them doesn't change the caller's list.
void PanelPopupRewards::Load(Grid& grid, ScrollView& scroll, Items items, bool isClaimed)
{
    // Sorting comes before the rows are made, since row i shows items[i]. The sort is stable:
    // items with the same order number stay in the order in which the rewards list them.
    std::ranges::stable_sort(items, {}, [](const ItemInfo& item) { return ItemBase::GetItemOrder(item.Item); });
    const auto rows = Templates::MakeMany<PanelMenuRewardObject>("03_UI_Assets/Prefabs/Menu/PanelMenuRewardObject",
                                                                 grid.Object(), items.size(), "{0:D3}_Reward");
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->EnableReward(items[i], isClaimed);
    // The grid places the new rows before the scroll view goes back to its start, because their
    // positions decide how far there is to scroll.
    grid.Reposition();
    scroll.ResetPosition();
}

void PanelPopupRewards::LoadAlone(Items items, bool isClaimed)
{
    constexpr int few = 3, least = 860, edges = 80;
    // A list that is longer than one line is as wide as a full line; the remaining items go into
    // further lines.
    const int columns = std::min(static_cast<int>(items.size()), gridEpisodeRewards->maxPerLine);
    const float scale = columns <= few ? 1.4f : 1.0f;
    // The grid object is scaled, so each cell takes up cellWidth times the scale. If cells were
    // 200 wide, 3 columns would need 200 * 3 * 1.4 = 840, which is raised to 860, and the frame
    // would get 940. With 5 columns the width would be 1000 and the frame 1080. An empty list gets
    // the least width too.
    const int width = std::max(ToInt(static_cast<float>(columns) * gridEpisodeRewards->cellWidth * scale), least);
    frame->SetWidth(width + edges);
    objEpisode->Get<Widget>()->SetWidth(width);
    gridEpisodeRewards->Object().SetLocalScale(Vec3(scale));
    Load(*gridEpisodeRewards, *panelEpisodes, std::move(items), isClaimed);
}

void PanelPopupRewards::ShowPopup(const std::string& title, const Rewards& rewards, bool isClaimed)
{
    Begin(title, false);
    LoadAlone(CertainItems(rewards), isClaimed);
}

void PanelPopupRewards::ShowPopup(const std::string& title, const Section& first, const Section& second)
{
    // Without a second list, both captions are dropped and the first list moves to the layout for
    // a single one.
    if (second.rewards.empty()) return ShowPopup(title, first.rewards, first.isClaimed);
    Begin(title, true);
    labelFightRewards->SetText(first.caption);
    labelBeltRewards->SetText(second.caption);
    Load(*gridFightRewards, *scrollFightRewards, CertainItems(first.rewards), first.isClaimed);
    Load(*gridBeltRewards, *scrollBeltRewards, CertainItems(second.rewards), second.isClaimed);
}

/// Shows the rewards of a map that a group of an alliance plays: those for the part that the group wins, and those for
/// the whole map.
void PanelPopupRewards::ShowGroupRewards(const EpisodeDifficulty& map)
{
    // A copy, since the conqueror's rewards are appended to it and the map's own list must stay as
    // it is.
    Rewards whole = map.m_completionReward.m_ItemList;
    std::ranges::copy(map.m_conquerorReward.m_ItemList, std::back_inserter(whole));
    ShowPopup(Texts::Get("k_PVP_REWARD_TEXT"),
              Section{Texts::Get("k_BATTLEGROUP_REWARDS_PART"), map.m_percentageCompletionReward.m_ItemList, false},
              Section{Texts::Get("k_POP_REWARDS_COMPLETION_FULL"), whole, false});
}

void PanelPopupRewards::ShowPopup(const EpisodeDifficulty& map, const ModeProgression::Place& place,
                                  const MapProgression* way)
{
    // Such maps take a separate path that uses neither the place nor the progress, so nothing is
    // marked as claimed there.
    if (!map.m_percentageCompletionReward.m_ItemList.empty()) return ShowGroupRewards(map);
    const DifficultyProgressionData* record = way ? way->GetDifficultyData(place) : nullptr;
    const eDifficulty target = map.GetTargetDifficulty(static_cast<eDifficulty>(place.difficulty));
    const bool isOfStory = way && way->Mode() == eGameMode::STORY_MODE;
    // The title names the difficulty only if the player has chosen it. The events of a campaign have the difficulty of
    // their chapter, and matches against rivals have a fixed one.
    const bool isChosen = way && way->Mode() != eGameMode::CAMPAIGN_EVENT && way->Mode() != eGameMode::PVP_RIVAL;
    // Counts how many more times the reward for the episode is paid. With 3 payments and an index
    // of 1, 2 are left and the caption names that number; with an index of 3, 0 are left and the
    // list is marked as claimed. Without a record the value is 1, which gives the plain caption
    // and an unclaimed list.
    const int left = way && record ? way->MostPayments(place.difficulty) - record->m_replayIterationIndex : 1;
    const bool isLine = std::ranges::none_of(
        map.Nodes, [](const EpisodeNode& node) { return node.m_eBranchNodeType == eBranchNodeType::END_NODE; });
    // A tour without branches is complete only after the player has won it twice.
    const char* whole = isOfStory && isLine ? "k_POP_REWARDS_COMPLETION_TWICE" : "k_POP_REWARDS_COMPLETION_FULL";
    // Episodes are counted from 0, so episode 0 is shown as number 1. The test for the story comes
    // first, since a story map also fulfils isChosen.
    ShowPopup(
        isOfStory  ? Texts::Format("k_EPISODE_REWARDS", place.episode + 1)
        : isChosen ? EpisodeDifficulty::GetDifficultyText(target)
                   : Texts::Get("k_PVP_REWARD_TEXT"),
        Section{left > 1 ? Texts::Format("k_POP_REWARDS_EPISODE_TIMES", left)
                         : Texts::Get("k_POP_REWARDS_EPISODE_COMPLETION"),
                map.m_difficultyReward.m_ItemList, left < 1},
        Section{Texts::Get(whole), map.m_completionReward.m_ItemList, record && record->m_Completion100RwdGiven()});
}

void PanelPopupRewards::ShowPopup(const std::string& title, const NodeFight& fight, eGameMode mode, eDifficulty target)
{
    const MatchOutcome victory = MapPayments::OfFight(fight, mode, target);
    Items items = victory.Items();
    // removes the belt's rewards from the fight's list, since the popup shows them in a second list, even to players
    // who don't hold the belt
    items.resize(items.size() - victory.CountForBelt());
    // The items are filtered before the layout is chosen, so a belt reward without items to show
    // leads to the single list.
    const Items ofBelt = CertainItems(fight.m_beltBonusReward.m_ItemList);
    Begin(title, !ofBelt.empty());
    if (ofBelt.empty()) return LoadAlone(std::move(items), false);
    labelFightRewards->SetText(Texts::Get("k_REWARDS_OF_FIGHT"));
    labelBeltRewards->SetText(Texts::Get("k_REWARDS_OF_BELT"));
    Load(*gridFightRewards, *scrollFightRewards, std::move(items), false);
    Load(*gridBeltRewards, *scrollBeltRewards, ofBelt, false);
    // The rows must exist before they can be marked, so this follows Load.
    for (PanelMenuItemObject* item : gridBeltRewards->Object().GetAllInChildren<PanelMenuItemObject>())
        // marked if the player holds the belt, and therefore gets these rewards
        item->ToggleSpriteSelected(victory.CountForBelt() > 0);
}
