#include "screens/war/PanelPopupAllianceWarRewards.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EpisodeData.h"
#include "items/ItemNames.h"
#include "modes/events/EventData.h"
#include "modes/events/PvEProgressionData.h"
#include "player/PlayerData.h"
#include "screens/boards/PanelPopupEventRewardsObject.h"
#include "social/war/AllianceWarManager.h"
#include "social/war/AllianceWarSeasonProgressionData.h"
#include "ui/framework/TabStrip.h"

#include <algorithm>

LISTED_COMPONENT(PanelPopupAllianceWarRewards);

void PanelPopupAllianceWarRewards::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, labelRank, labelPoints, tabs, scrollRewards, gridRewards);
    SKIPPED(f, m_rewards, m_tier, m_forCrossing, m_forWholeMap, m_ownPoints, m_rows);
}

static std::string NameOf(eAllianceWarTier tier) { return Texts::Format("k_WAR_TIER", static_cast<int>(tier) + 1); }

static double OwnPointsIn(const EventData& war)
{
    const std::shared_ptr<EventData> season = AllianceWarManager::CurrentSeasonEventData();
    return season ? AllianceWarSeasonProgressionData(*season).ContributionTo(war) : 0.0;
}

void PanelPopupAllianceWarRewards::ShowPopup(const std::shared_ptr<EventData>& war, eAllianceWarTier tier)
{
    constexpr size_t rows = 5;
    m_rewards = AllianceWarRewards::Load();
    m_tier = tier;
    const auto way = PvEProgressionData::Of(war);
    if (const EpisodeDifficulty* map = way ? way->Episode()->GetDifficulty(0) : nullptr) {
        m_forCrossing = Utility::GenerateValidRewardList(map->m_difficultyReward.m_ItemList, 1.0f);
        m_forWholeMap = Utility::GenerateValidRewardList(map->m_completionReward.m_ItemList, 1.0f);
    }
    labelTitle->SetText(war->league->name);
    m_ownPoints = OwnPointsIn(*war);
    labelRank->SetText(tier == eAllianceWarTier::NONE ? "" : NameOf(tier));
    tabs->Init({"k_WAR_REWARDS", "k_WAR_TIERS"}, [this](int tab) { ToggleRewards(tab == 0); });
    m_rows = Templates::MakeMany<PanelPopupEventRewardsObject>(
        "03_UI_Assets/Prefabs/Popup/PanelPopupEventRewardsObject", gridRewards->Object(),
        std::max(m_rewards.m_AllianceWarRewardsList.size(), rows), "Rewards_{0:D2}");
    ToggleRewards(true);
}

void PanelPopupAllianceWarRewards::ToggleRewards(bool war)
{
    const int level = PlayerData::Current().PlayerLevel();
    size_t count = 0;
    const auto add = [&](const std::string& caption, bool isOwn, const RewardList& rewards) {
        m_rows[count++]->EnableReward(caption, isOwn, rewards.GetRewardItemList(level));
    };
    tabs->Highlight(war ? 0 : 1);
    labelPoints->SetText(war ? Texts::Format("k_WAR_OWN_POINTS", m_ownPoints) : Texts::Get("k_WAR_TIERS_INFO"));
    if (const TierAllianceWarReward* own = m_rewards.RewardsOfTier(m_tier); own && war) {
        add(Texts::Get("k_WAR_WON"), false, own->m_VictoryRewardList);
        add(Texts::Get("k_WAR_LOST"), false, own->m_DefeatRewardList);
        add(Texts::Get("k_WAR_TAKEN_PART"), false, own->m_ParticipationRewardList);
    }
    for (const auto& [caption, rewards] :
         {std::pair("k_WAR_CROSSED", &m_forCrossing), {"k_WAR_WHOLE_MAP", &m_forWholeMap}})
        if (war && !rewards->empty()) m_rows[count++]->EnableReward(Texts::Get(caption), false, *rewards);
    for (const TierAllianceWarReward& tier : m_rewards.m_AllianceWarRewardsList)
        if (!war) add(NameOf(tier.m_eAllianceTier), tier.m_eAllianceTier == m_tier, tier.m_VictoryRewardList);
    for (; count < m_rows.size(); ++count) m_rows[count]->DisableRewards();
    gridRewards->Reposition();
    scrollRewards->InvalidateBounds();
    scrollRewards->ResetPosition();
}
