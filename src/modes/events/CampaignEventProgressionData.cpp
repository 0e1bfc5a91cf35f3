/*
 * Decides which chapters and events of a campaign are open, what a win opens and pays, and how
 * this is saved. A chapter's number is the index into the campaign's chapters, m_episodes and
 * m_earned alike, and the event methods refer to the current chapter. After a map is finished,
 * FinishDifficulty lets the base class do its part, then EarnNext compares the win with the next
 * event's conditions, and FinishChapter pays once all nodes are captured. The results are left in
 * public members for the campaign's screen.
 */
#include "modes/events/CampaignEventProgressionData.h"

#include "core/data/PackedText.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/teams/TagManager.h"
#include "fight/teams/TagTeam.h"
#include "game/GameManager.h"
#include "items/ItemNames.h"
#include "modes/events/EventData.h"
#include "modes/story/MapPayments.h"
#include "player/BalancingRules.h"
#include "player/PlayerData.h"
#include "player/rewards/RewardLedger.h"
#include "player/save/PlayerSaveData.h"
#include "services/analytics/Reports.h"

#include <algorithm>

static constexpr const char* paidFor = "REWARD_PVE";

std::shared_ptr<CampaignEventProgressionData> CampaignEventProgressionData::Of(const std::shared_ptr<EventData>& event)
{
    return std::dynamic_pointer_cast<CampaignEventProgressionData>(PvEProgressionData::Of(event));
}

static PvEProgressionData::Episodes EpisodesOf(const CampaignData& campaign)
{
    // Keeps the order of the chapters, since one index is used for a chapter and for the progress
    // in its episode.
    PvEProgressionData::Episodes episodes;
    for (const CampaignDifficultyData& chapter : campaign.m_CampaignDiffData)
        episodes.push_back(chapter.m_CampaignDiffEpisodeData);
    return episodes;
}

// The base class is built first, so the campaign is read before it is moved from, and m_episodes
// has its size when m_earned needs it. All numbers start at 0, which means that the first event of
// each chapter is earned from the beginning.
CampaignEventProgressionData::CampaignEventProgressionData(EventData& event, std::shared_ptr<CampaignData> campaign)
    : PvEProgressionData(event, EpisodesOf(*campaign)), m_campaignData(std::move(campaign)), m_earned(m_episodes.size())
{}

// --- Chapters

eDifficulty CampaignEventProgressionData::GetChapterDifficulty(int chapter) const
{
    // A chapter without a difficulty of its own takes its index as one: chapter 2 gets the
    // difficulty with the value 2.
    return Chapter(chapter).GetTargetDifficulty(static_cast<eDifficulty>(chapter));
}

int CampaignEventProgressionData::GetChapterLevel(int chapter) const
{
    return BalancingRules::GetDifficultyLevelRequirement(Mode(), GetChapterDifficulty(chapter));
}

bool CampaignEventProgressionData::IsChapterMissing(int chapter) const
{
    // The first chapter has none before it; testing that first also keeps the index below from
    // going under 0.
    return chapter > 0 && m_campaignData->m_eDiffUnlockCondition == eDiffUnlockConditions::PROGRESSIVE_UNLOCKING &&
           m_episodes[static_cast<size_t>(chapter) - 1].m_status != eStatus::COMPLETED;
}

bool CampaignEventProgressionData::IsChapterOpen(int chapter) const
{
    return !IsChapterMissing(chapter) && PlayerData::Level() >= GetChapterLevel(chapter);
}

float CampaignEventProgressionData::GetProgressTotal(int chapter) const
{
    // Nodes are added up over all maps before dividing, so larger maps weigh more. With two maps
    // of 10 nodes, one cleared and one with 3 nodes captured, the result is 13 / 20 = 0.65. A
    // chapter without nodes gives 0.
    size_t done = 0, all = 0;
    for (const DifficultyProgressionData& map : m_episodes[static_cast<size_t>(chapter)].m_difficultyProgressionData) {
        // a cleared map counts in full, whichever path the player took
        done += map.IsCleared() ? map.m_nodes.size() : map.m_CapturedNodes.size();
        all += map.m_nodes.size();
    }
    return all > 0 ? static_cast<float>(done) / static_cast<float>(all) : 0.0f;
}

void CampaignEventProgressionData::SelectChapter(int chapter)
{
    if (chapter == m_currentEpisodeIndex) return;
    // The reset comes before the change of index, so it still sees the chapter that the player is
    // leaving.
    if (m_currentDifficultyIndex != none) ResetProgression();
    m_currentEpisodeIndex = chapter;
    PlayerSaveData::MarkDirty(Section());
}

// --- The events of a chapter

const CampaignEventData* CampaignEventProgressionData::GetConditions(int event) const
{
    const std::vector<CampaignEventData>& events = Chapter(m_currentEpisodeIndex).m_CampaignEventData;
    // A negative number turns into a huge one here, so the single comparison below rejects it too.
    const auto place = static_cast<size_t>(event);
    return place < events.size() ? &events[place] : nullptr;
}

int64_t CampaignEventProgressionData::GetTimeValueForEvent(int event) const
{
    // The first event doesn't wait, even if a time is written for it. For a later one, 48 hours
    // give the league's start plus 172800 seconds.
    const CampaignEventData* written = event > 0 ? GetConditions(event) : nullptr;
    return written && written->m_TimeValue >= 0 ? m_event.league->startTimeStamp + int64_t{3600} * written->m_TimeValue
                                                : 0;
}

bool CampaignEventProgressionData::IsEarned(int event) const
{
    // One number stands for all events up to it: with 2 stored, events 0, 1 and 2 are earned.
    return event <= m_earned[static_cast<size_t>(m_currentEpisodeIndex)];
}

bool CampaignEventProgressionData::IsOpen(int event) const
{
    // An event without a set time yields 0, which the clock has long passed.
    return m_event.Status() == QV_LeagueStatus::Started && IsChapterOpen(m_currentEpisodeIndex) && Map(event) &&
           IsEarned(event) && GameManager::TimeInSeconds() >= GetTimeValueForEvent(event);
}

bool CampaignEventProgressionData::IsUnderWay() const
{
    return PvEProgressionData::IsUnderWay() ||
           std::ranges::any_of(m_episodes, [](const EpisodeProgressionData& chapter) {
               return chapter.m_status != eStatus::COMPLETED &&
                      std::ranges::any_of(chapter.m_difficultyProgressionData, &DifficultyProgressionData::IsCleared);
           });
}

eDifficulty CampaignEventProgressionData::TargetOf(int) const { return GetChapterDifficulty(m_currentEpisodeIndex); }

// A campaign that states 0 or less still pays once.
int CampaignEventProgressionData::MostPayments(int) const { return std::max(m_campaignData->maxReplayRewards, 1); }

// --- Results of a fight

void CampaignEventProgressionData::FinishDifficulty(MapPayments& payments)
{
    // Kept from before the base class's call, so that the next event is counted from the one just
    // finished, whatever happens to the index.
    const int event = m_currentDifficultyIndex;
    PvEProgressionData::FinishDifficulty(payments);
    EarnNext(event + 1);
    // Replays in a completed chapter stop here and don't announce it again.
    if (Record().m_status != eStatus::COMPLETED && Record().IsAllNodesCaptured()) FinishChapter();
}

/// Opens the next event if the player has won the last fight as that event asks for. If the player has just passed a
/// node without a fight, the conditions count as met.
void CampaignEventProgressionData::EarnNext(int event)
{
    const CampaignEventData* next = GetConditions(event);
    // After the last event there is no map to open, and after a replay the next event is usually
    // earned already.
    if (!Map(event) || IsEarned(event)) return;
    // the last fight's team, which is still known after the fight
    const Ptr<TagTeam>& winners = TagManager::Current().m_playerTagTeam;
    const bool areInRing = winners && winners->GetActivePlayer();
    // An event without an entry in the campaign has nothing to miss and opens with any win.
    const CampaignEventData::Missed lacking =
        next && areInRing ? next->MissedBy(*winners) : CampaignEventData::Missed();
    // A miss leaves m_earned as it is, so the player can win the same event again to meet the
    // conditions.
    if (lacking.Any()) {
        missed = lacking;
        return;
    }
    m_earned[static_cast<size_t>(m_currentEpisodeIndex)] = RecentlyUnlockedDiffIndex = event;
}

/// Pays the reward of a chapter that the player has finished. The first finished chapter also brings the reward of the
/// whole campaign, since the other chapters are harder versions of it.
void CampaignEventProgressionData::FinishChapter()
{
    // pays one of the rewards; returns false if it was paid before
    const auto pay = [this](const std::string& key, const Reward& reward, const char* part) {
        const std::vector<RewardItem> rewards = Utility::GenerateValidRewardList(reward.m_ItemList, 1.0f);
        if (!RewardLedger::Current().PayOnce(m_event.KeyOf(key), rewards, paidFor)) return false;
        // Reached only if the ledger has paid, so a reward that was paid before isn't reported
        // again.
        Reports::Record("OnCE_Part_Reward", {{"part", part}, {"rewards", rewards}});
        Reports::Record("OnCE_Part_End", {{"part", part}, {"rewards", rewards}});
        return true;
    };
    // Has to come before the count below, which includes this chapter: a count of 1 means that it
    // is the first one finished.
    Record().SetStatus(eStatus::COMPLETED);
    hasPaidChapter = pay("chapter/" + std::to_string(m_currentEpisodeIndex),
                         Chapter(m_currentEpisodeIndex).m_campaignDiffReward, "Difficulty");
    // Set even if the reward was paid earlier; hasPaidChapter tells the two cases apart.
    showDiffRwdPopup = true;
    if (std::ranges::count(m_episodes, eStatus::COMPLETED, &EpisodeProgressionData::m_status) > 1) return;
    showCampRwdPopup = pay("campaign", m_campaignData->m_campaignReward, "Campaign");
}

// --- The saved text

static constexpr const char* further = "+";

/// Returns the number of the last event earned in each chapter, one digit per chapter. Older versions of the game only
/// read digits, so what exceeds nine follows in further rows of digits.
std::string CampaignEventProgressionData::GetAllMaxEvtStatus() const
{
    constexpr size_t usual = 6;
    // A copy, because the loop uses the numbers up. With 12 and 3 earned in two chapters, the rows
    // are "930000" and "300000", joined as "930000+300000".
    std::vector<int> left = m_earned;
    left.resize(std::max(left.size(), usual));
    std::vector<std::string> rows;
    // Runs at least once, so a player who has earned nothing still gets a row of zeros.
    do {
        std::string& row = rows.emplace_back();
        for (int& events : left) {
            const int digit = std::min(events, 9);
            row += static_cast<char>('0' + digit);
            events -= digit;
        }
    } while (std::ranges::any_of(left, [](int events) { return events > 0; }));
    return Text::Join(rows, further);
}

void CampaignEventProgressionData::SetAllMaxEvtStatus(const std::string& text)
{
    // The digits are added up over the rows, 9 + 3 = 12, so the old numbers must be cleared first.
    // Digits for chapters that the campaign doesn't have are skipped, and chapters without a digit
    // stay at 0.
    std::ranges::fill(m_earned, 0);
    for (const std::string& row : Text::Split(text, further))
        for (size_t i = 0; i < std::min(row.size(), m_earned.size()); ++i)
            if (row[i] >= '0' && row[i] <= '9') m_earned[i] += row[i] - '0';
}

void CampaignEventProgressionData::Pack(PackedText& f)
{
    // Only keeps the field's place in the text: UNLOCKED is written each time, and what is read is
    // dropped.
    eStatus status = eStatus::UNLOCKED;
    f(status, eStatus::LOCKED);
    for (int* number : {&m_currentEpisodeIndex, &m_currentDifficultyIndex, &m_currentNodeIndex}) f(*number, 0);
    f.Part([&] { return GetAllMaxEvtStatus(); }, [&](const std::string& text) { SetAllMaxEvtStatus(text); });
    f.Part([&] { return PackEpisodes(); }, [&](const std::string& text) { return LoadEpisodes(text); });
    f(difficultyCostData, 0);
}

std::string CampaignEventProgressionData::Pack() const { return PackedText::Write(fieldEnd, *this); }

bool CampaignEventProgressionData::Load(const std::string& text)
{
    // An empty text counts as sound and leaves the progress as it was built.
    const bool isSound = text.empty() || PackedText::Read(text, fieldEnd, *this);
    // Needed even after a failed reading, since the indices may already have been taken from the
    // text.
    CorrectPlace();
    return isSound;
}
