/*
 * Builds a league from the backend's description and moves it through its states by the clock.
 * CopyFrom sorts the description's blocks by kind into typed or plain JSON settings, carrying
 * known scores over to the new leaderboards, but leaves the status alone. Update derives the next
 * status from the times that CopyFrom stored, and SetStatus applies it. Since Update never leaves
 * the status None, a first status has to be set through SetStatus.
 */
#include "backend/QV_League.h"

#include "backend/VXLeague.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"

#include <algorithm>

namespace {

constexpr size_t mostBlocks = 1000; // how many settings of one kind a league may have; further ones are ignored

/// Removes spaces around keys, which some leagues have.
Json Trimmed(const Json& object)
{
    Json trimmed = Json::Object();
    for (const auto& [key, value] : object.AllMembers()) trimmed.Set(Text::Trim(key), value);
    return trimmed;
}

/// Returns a league's settings of one kind as a list, without empty ones and those that aren't objects.
std::vector<Json> Blocks(const Json& configs, std::string_view kind)
{
    std::vector<Json> blocks;
    // Only the name is lowered, so kind must be given in lower case. Lists whose names differ just
    // in case, such as "Rewards" and "rewards", end up in one result.
    for (const auto& [name, list] : configs.AllMembers())
        for (const Json& block : Text::ToLower(name) == kind ? list.AllItems() : Json::Items())
            if (block.IsObject() && block.Count() > 0 && blocks.size() < mostBlocks) blocks.push_back(Trimmed(block));
    return blocks;
}

template <class Config> std::vector<Config> Read(const std::vector<Json>& blocks)
{
    std::vector<Config> configs(blocks.size());
    for (size_t i = 0; i < blocks.size(); ++i) configs[i].CopyFrom(blocks[i]);
    return configs;
}

}

QV_LeagueStatus QV_League::GetStatus(const VXLeague& league, int64_t now)
{
    // The backend's marks and the times both count, and the start is checked first. With a start
    // of 100 and an end of 200, 99 is upcoming, 100 started and 200 completed. The offset that
    // Update adds isn't used here.
    if (league.remaining == VXLeague::notBegun || now < league.startTimeStamp) return QV_LeagueStatus::UpComing;
    if (league.remaining == VXLeague::over || now >= league.endTimeStamp) return QV_LeagueStatus::Completed;
    return QV_LeagueStatus::Started;
}

void QV_League::Translate()
{
    // Takes the first block with an entry for the current language. Name and description fall back
    // separately, so a translation that has only a name keeps the written description.
    const auto block =
        std::ranges::find_if(m_translations, [](const Json& each) { return !each[Texts::Language()].IsNull(); });
    const Json texts = block == m_translations.end() ? Json() : (*block)[Texts::Language()];
    name = texts["name"].Text().empty() ? m_writtenName : texts["name"].Text();
    description = texts["description"].Text().empty() ? m_writtenDescription : texts["description"].Text();
}

void QV_League::CopyFrom(const VXLeague& league, int64_t now)
{
    id = league.id;
    m_writtenName = league.name;
    m_writtenDescription = league.description;
    m_translations = Blocks(league.configs, "localization");
    Translate();
    startTimeStamp = league.startTimeStamp;
    endTimeStamp = league.endTimeStamp;
    type_id = league.type_id;
    LeagueHashCode = league.leagueHashCode;
    // Once a league is known as endless, it stays so, even if a later message doesn't say it.
    IsEndless = IsEndless || league.isEndless;

    // The new boards are collected apart, because GetLeaderboard must still find the old ones in
    // leaderboardConfigs while their scores are taken over.
    std::vector<QV_LeaderboardConfig> boards;
    for (const Json& block : Blocks(league.configs, "leaderboards")) {
        QV_LeaderboardConfig& board = boards.emplace_back();
        board.CopyFrom(block, now);
        board.league_id = id;
        // The lookup needs the id that board.CopyFrom has just read. Fetched scores are always
        // taken over, the player's own entry only if the message brought none.
        if (QV_LeaderboardConfig* known = GetLeaderboard(board.id)) {
            board.gameScores = known->gameScores;
            if (!board.you) board.you = known->you;
        }
    }
    leaderboardConfigs = std::move(boards);
    platformConfigs = Read<QV_PlatformConfig>(Blocks(league.configs, "platform"));
    groupConfigs = Read<QV_GroupConfig>(Blocks(league.configs, "segmentation"));
    // The old settings are moved out before the new ones are read, so that the comparison below is
    // by content. A message that repeats the same rewards and custom settings leaves revision as
    // it is.
    const auto before = std::pair(std::move(rewardConfigs), std::move(customConfigs));
    rewardConfigs = Blocks(league.configs, "rewards");
    eligiblityConfigs = Blocks(league.configs, "eligibility");
    customConfigs = Blocks(league.configs, "custom");
    if (before != std::pair(rewardConfigs, customConfigs)) ++revision;
    extrasConfigs = Blocks(league.configs, "extras");
    const std::vector<Json> skipped = Blocks(league.configs, "skip_processing");
    skipProcessingConfig = skipped.empty() ? Json() : skipped.front();
}

bool QV_League::SetStatus(QV_LeagueStatus status)
{
    if (status == m_status) return false;
    // Only entries from before the end are dropped: with an end of 1000, one stamped 990 goes, and
    // one stamped 1005 stays.
    if (m_status == QV_LeagueStatus::Started && status == QV_LeagueStatus::Completed)
        for (QV_LeaderboardConfig& board : leaderboardConfigs)
            if (board.you && board.you->timestamp < endTimeStamp) board.you.reset();
    m_status = status;
    return true;
}

/// Updates the status by the clock. A league that began and ended while the device was off is completed without ever
/// having started.
bool QV_League::Update(int64_t now)
{
    QV_LeagueStatus status = m_status;
    // The two checks run in sequence on a local copy, so one call can pass through Started to
    // Completed. Both comparisons are strict: with an end of 1000, the league still runs at 1030
    // and is completed at 1031.
    if (status == QV_LeagueStatus::UpComing && now > startTimeStamp + timeOffsetSec) status = QV_LeagueStatus::Started;
    if (status == QV_LeagueStatus::Started && !IsEndless && endTimeStamp > 0 && now > endTimeStamp + timeOffsetSec)
        status = QV_LeagueStatus::Completed;
    return SetStatus(status);
}

int64_t QV_League::TimeRemaining(int64_t now) const
{
    if (m_status == QV_LeagueStatus::Completed) return 0;
    if (m_status == QV_LeagueStatus::None) return -1;
    const int64_t target = m_status == QV_LeagueStatus::Started ? EndTime() : StartTime();
    // The clock may have passed the target before Update is called again, hence the lower limit of
    // 0.
    return std::max<int64_t>(target - now, 0);
}

bool QV_League::IsValidLeague(const std::string& game, const std::string& device) const
{
    return std::ranges::any_of(platformConfigs, [&](const QV_PlatformConfig& platform) {
        // A league without any platform settings is valid nowhere. Game ids must match exactly,
        // devices regardless of case.
        return platform.IsCrossPlatform() ||
               (!platform.game_id.empty() && !platform.device.empty() && platform.game_id == game &&
                Text::EqualsIgnoringCase(platform.device, device));
    });
}

bool QV_League::IsProcessSkipped(eProcessing phase) const
{
    const Json& value = skipProcessingConfig[EnumText(phase)];
    return value.Text() == "1" || (value.IsInt() && value.Int() == 1);
}

bool QV_League::IsGroupingBased() const
{
    return std::ranges::any_of(groupConfigs, [](const QV_GroupConfig& group) { return group.groupSize > 0; });
}

QV_LeaderboardConfig* QV_League::GetLeaderboard(const std::string& leaderboard)
{
    return const_cast<QV_LeaderboardConfig*>(std::as_const(*this).GetLeaderboard(leaderboard));
}
const QV_LeaderboardConfig* QV_League::GetLeaderboard(const std::string& leaderboard) const
{
    const auto found = std::ranges::find(leaderboardConfigs, leaderboard, &QV_LeaderboardConfig::id);
    // An empty id finds nothing, even if a board has no id. The pointer refers into
    // leaderboardConfigs, so it mustn't be kept across a call of CopyFrom, which replaces that
    // list.
    return leaderboard.empty() || found == leaderboardConfigs.end() ? nullptr : &*found;
}
