#include "modes/events/PlayerTeamSystem.h"

#include "core/helpers/Utility.h"
#include "engine/data/Texts.h"
#include "fight/texts/GameNames.h"
#include "game/GameManager.h"
#include "items/tables/ItemTables.h"
#include "player/PlayerData.h"
#include "player/calendars/DailyRewardTables.h"
#include "player/rewards/RewardLedger.h"
#include "player/save/PlayerSaveData.h"
#include "services/analytics/Reports.h"
#include "services/logging/GameLog.h"
#include "services/remotedata/PluginsManager.h"

#include <algorithm>

using eShowType::TORVEL, eShowType::SKELDA, eShowType::ICONS, eShowType::FREE_AGENT;

PlayerTeamSystem& PlayerTeamSystem::Current()
{
    static PlayerTeamSystem& none = *new PlayerTeamSystem;
    auto* manager = GameManager::Manager<PlayerTeamSystem>();
    return manager ? *manager : none;
}

// --- Periods

static constexpr const char* dateFormat = "MM-dd-yyyy HH:mm:ss";

std::optional<PlayerTeamConfig> PlayerTeamConfig::Read(const std::string& line)
{
    std::vector<std::string> parts = Text::Split(line, "|");
    if (parts.size() != 5 && parts.size() != 6) return std::nullopt;
    for (std::string& part : parts) part = Text::Trim(part);
    const std::optional<DateTime> start = DateTime::Parse(parts[3], dateFormat);
    const std::optional<DateTime> end = DateTime::Parse(parts[4], dateFormat);
    if (parts[0].empty() || !start || !end) return std::nullopt;
    return PlayerTeamConfig{.m_strConfigID = parts[0],
                            .m_TeamType = Utility::ParseEnum(ePlayerTeamType::NONE, parts[1]),
                            .m_IsON = parts[2] == "YES",
                            .m_StartDateTime = *start,
                            .m_EndDateTime = *end,
                            .m_WINShowTypeDeclared =
                                parts.size() > 5 ? Utility::ParseEnum(eShowType::NONE, parts[5]) : eShowType::NONE};
}

bool PlayerTeamConfig::IsOnAndActive() const
{
    const DateTime now = DateTime::FromUnixSeconds(static_cast<double>(GameManager::TimeInSeconds()));
    return m_IsON && m_StartDateTime < now && now < m_EndDateTime;
}

std::vector<eShowType> PlayerTeamConfig::MyShowTypes() const
{
    if (m_TeamType == ePlayerTeamType::TORVEL_SKELDA) return {TORVEL, SKELDA};
    return m_TeamType == ePlayerTeamType::ICONS_FREE_AGENT ? std::vector{ICONS, FREE_AGENT} : std::vector<eShowType>();
}

void PlayerTeamSystem::Begin()
{
    m_ListTeamConfigs.clear();
    for (const std::string& line :
         Text::SplitWithoutEmpty(PluginsManager::GetFileData("PlayerTeamSystem/PlayerTeamConfig.txt"), "\n")) {
        if (line.find('#') != std::string::npos || Text::Trim(line).empty()) continue;
        if (std::optional<PlayerTeamConfig> config = PlayerTeamConfig::Read(line))
            m_ListTeamConfigs.push_back(std::move(*config));
        else
            GameLog::Error("No shows compete as this line says: " + line);
    }
    Load();
    OverrideDailyRewards();
    Update();
}

const PlayerTeamConfig* PlayerTeamSystem::Find(const std::string& id) const
{
    const auto found = std::ranges::find(m_ListTeamConfigs, id, &PlayerTeamConfig::m_strConfigID);
    return found == m_ListTeamConfigs.end() ? nullptr : &*found;
}

const PlayerTeamConfig* PlayerTeamSystem::Running() const
{
    const auto found = std::ranges::find_if(m_ListTeamConfigs, &PlayerTeamConfig::IsOnAndActive);
    return found == m_ListTeamConfigs.end() ? nullptr : &*found;
}

// --- The player's show

std::vector<eShowType> PlayerTeamSystem::GetMyActiveShowTypeList() const
{
    const PlayerTeamConfig* running = m_active.show == eShowType::NONE ? Running() : nullptr;
    return running ? running->MyShowTypes() : std::vector<eShowType>();
}

/// Keys under which the RewardLedger notes what the player got for joining a show, and at the end of the shows'
/// competition.
static std::string KeyOfJoining(const std::string& config) { return "shows/ShowJoined_" + config; }
static std::string KeyOfEnd(const std::string& config) { return "shows/ShowEnded_" + config; }

/// Sends the player the rewards of their show. If there are none, they still count as paid.
static void Send(const std::vector<Reward>& byShow, eShowType show, const std::string& title, const std::string& text,
                 const std::string& key)
{
    const auto place = static_cast<size_t>(show);
    const auto write = [&] {
        return Inbox::Words{Texts::Get(title), Texts::Format(text, GameTexts::GetShowTypeName(show))};
    };
    RewardLedger& ledger = RewardLedger::Current();
    if (place >= byShow.size() || byShow[place].m_ItemList.empty())
        ledger.MarkAsPaid(key);
    else
        ledger.PayOnce(key, byShow[place].m_ItemList, {key.substr(key.find('/') + 1), write});
}

bool PlayerTeamSystem::SelectTeamShowType(eShowType show)
{
    const std::vector<eShowType> choice = GetMyActiveShowTypeList();
    if (std::ranges::find(choice, show) == choice.end()) return false;
    m_active = {Running()->m_strConfigID, show};
    Save();
    Send(ItemTables::Current().m_OverDriveRwdData->m_TeamSystemRwds_Participate, show,
         "k_TEAMSYSTEM_SELECT_INBOX_RWD_TITLE", "k_TEAMSYSTEM_SELECT_INBOX_RWD_MSG", KeyOfJoining(m_active.config));
    OverrideDailyRewards();
    OnTeamSelectedEvent();
    return true;
}

GachaType PlayerTeamSystem::GetGachaTypeForMyShowType(GachaType otherwise) const
{
    if (m_active.show == TORVEL) return GachaType::COLLECTION_TORVEL;
    return m_active.show == SKELDA ? GachaType::COLLECTION_SKELDA : otherwise;
}

void PlayerTeamSystem::OverrideGachaShards(std::vector<RewardItem>& rewards, GachaType otherwise) const
{
    using enum GachaType;
    for (RewardItem& reward : rewards) {
        if (reward.m_ItemCategory != eItemCategory::GACHA && reward.m_ItemCategory != eItemCategory::GACHA_SHARDS)
            continue;
        GachaType type = static_cast<GachaType>(reward.m_subType1);
        if (type == COLLECTION_TORVEL || type == COLLECTION_SKELDA) type = GetGachaTypeForMyShowType(otherwise);
        reward.m_subType1 = static_cast<int>(type);
    }
}

/// Makes the player's calendars give the loot case of the player's show instead of the premium one.
void PlayerTeamSystem::OverrideDailyRewards() const
{
    QV_DailyRewards::CalendarItem::premiumCase = GetGachaTypeForMyShowType(GachaType::PREMIUM_SHARDS);
}

bool PlayerTeamSystem::IsRunning(const Choice& choice) const
{
    const PlayerTeamConfig* config = choice.show == eShowType::NONE ? nullptr : Find(choice.config);
    return config && config->IsOnAndActive();
}

void PlayerTeamSystem::Update()
{
    // without the remote file of competitions, nobody knows when shows compete, so nothing is changed
    if (m_ListTeamConfigs.empty()) return;
    if (m_active.show != eShowType::NONE && !IsRunning(m_active)) DisolveTeam();
    if (m_active.show == eShowType::NONE && IsRunning(m_lastExpired)) ReturnToTeam();
    const bool isPaid = RewardLedger::Current().IsPaid(KeyOfEnd(m_lastExpired.config));
    if (m_lastExpired.show != eShowType::NONE && !isPaid && !IsRunning(m_lastExpired))
        CheckForTeamRwdsForExpiredConfigs();
}

/// Lets the player return to the show if a wrong clock had ended the shows' competition too early.
void PlayerTeamSystem::ReturnToTeam()
{
    m_active = m_lastExpired;
    Save();
    OverrideDailyRewards();
    OnTeamSelectedEvent();
}

void PlayerTeamSystem::DisolveTeam()
{
    m_lastExpired = std::exchange(m_active, {});
    Save();
    OverrideDailyRewards();
    Reports::Record("Conclude_Faction", {{"show", m_lastExpired.show}});
    OnTeamDisolveEvent();
}

void PlayerTeamSystem::CheckForTeamRwdsForExpiredConfigs()
{
    const PlayerTeamConfig* config = Find(m_lastExpired.config);
    if (!config || config->m_WINShowTypeDeclared == eShowType::NONE) return;
    const OverDriveRwdData& rewards = *ItemTables::Current().m_OverDriveRwdData;
    const eShowType mine = m_lastExpired.show;
    const std::string key = KeyOfEnd(config->m_strConfigID);
    if (config->m_WINShowTypeDeclared == mine)
        Send(rewards.m_TeamSystemRwds, mine, "k_TEAMSYSTEM_INBOX_RWD_TITLE", "k_TEAMSYSTEM_INBOX_RWD_MSG", key);
    else
        Send(rewards.m_TeamSystemRwds_Lose, mine, "k_TEAMSYSTEM_LOSE_INBOX_MSG_TITLE", "k_TEAMSYSTEM_LOSE_INBOX_MSG",
             key);
}

// --- Saves: the period, the competing shows, the player's show and the end; then the last period and the player's show

void PlayerTeamSystem::Save() const
{
    std::string& saved = PlayerData::Current().m_showTeam;
    saved.clear();
    if (const PlayerTeamConfig* config = m_active.show == eShowType::NONE ? nullptr : Find(m_active.config))
        saved = Text::Join(std::vector{config->m_strConfigID, EnumText(config->m_TeamType), EnumText(m_active.show),
                                       config->m_EndDateTime.ToText(dateFormat)},
                           "#$");
    if (m_lastExpired.show != eShowType::NONE)
        saved += "#@" + m_lastExpired.config + "#%" + EnumText(m_lastExpired.show);
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    WriteToProfile();
}

/// Writes the player's show to the public profile, where other players see it beside the name.
void PlayerTeamSystem::WriteToProfile() const
{
    PlayerData::Current().m_profileSelectData.m_TeamSelectShowType = m_active.show;
}

void PlayerTeamSystem::Load()
{
    const auto read = [](const std::string& text, const char* separator, size_t show) {
        const std::vector<std::string> parts = Text::Split(text, separator);
        return parts.size() > show ? Choice{parts[0], Utility::ParseEnum(eShowType::NONE, parts[show])} : Choice();
    };
    std::vector<std::string> parts = Text::Split(PlayerData::Current().m_showTeam, "#@");
    parts.resize(2);
    m_active = read(parts[0], "#$", 2);
    m_lastExpired = read(parts[1], "#%", 1);
    // In older saves, "#%1" at the end means that the rewards for the player's last show were paid. Now, the
    // RewardLedger notes this.
    if (parts[1].ends_with("#%1")) RewardLedger::Current().MarkAsPaid(KeyOfEnd(m_lastExpired.config));
    WriteToProfile();
}
