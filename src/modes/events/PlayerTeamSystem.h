// Two shows compete for some weeks, and the player joins one of them. That pays, and the end pays again, more to those
// of the show that has won; all of it comes to the inbox. Events and quests that say so follow the player's show: in
// whom they ask for, and in whose loot cases they give. The game manager owns it.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/NamedEnum.h"
#include "engine/data/DateTime.h"
#include "items/Reward.h"
#include "items/kinds/GachaType.h"
#include "roster/kinds/eShowType.h"

/// Who competes.
NAMED_ENUM(ePlayerTeamType, NONE, TORVEL_SKELDA, ICONS_FREE_AGENT, MAX)

/// One period: a line of the remote file, "2026_01|TORVEL_SKELDA|YES|01-01-2026 00:00:00|02-01-2026 00:00:00|SKELDA".
/// The winner may be told later.
struct PlayerTeamConfig
{
    std::string m_strConfigID;
    ePlayerTeamType m_TeamType = ePlayerTeamType::NONE;
    bool m_IsON = false;
    DateTime m_StartDateTime, m_EndDateTime; // UTC
    eShowType m_WINShowTypeDeclared = eShowType::NONE;

    static std::optional<PlayerTeamConfig> Read(const std::string& line);
    bool IsOnAndActive() const;
    std::vector<eShowType> MyShowTypes() const;
};

class PlayerTeamSystem
{
public:
    /// Of the game that runs; without a game around, one without shows.
    static PlayerTeamSystem& Current();

    [[clang::no_destroy]] static inline constinit Event<> OnTeamSelectedEvent;
    [[clang::no_destroy]] static inline constinit Event<> OnTeamDisolveEvent; // the period is over

    /// Once the save is there.
    void Begin();
    /// Once a second: periods end, and winners are told.
    void Update();

    /// Between whom he may choose now. None while he has a show, or nobody competes.
    std::vector<eShowType> GetMyActiveShowTypeList() const;
    /// NONE without one.
    eShowType GetMySelectedShowType() const { return m_active.show; }
    /// False where he may not.
    bool SelectTeamShowType(eShowType show);

    /// The loot case of his show; without one, the other.
    GachaType GetGachaTypeForMyShowType(GachaType otherwise) const;
    /// What follows the shows is written with the first one's loot cases. They become those of his.
    void OverrideGachaShards(std::vector<RewardItem>& rewards, GachaType otherwise) const;

private:
    /// Of a period. NONE for no choice.
    struct Choice
    {
        std::string config;
        eShowType show = eShowType::NONE;
    };

    const PlayerTeamConfig* Find(const std::string& id) const;
    void Save() const;
    void Load();
    void TellProfile() const;
    /// Null while nobody competes.
    const PlayerTeamConfig* Running() const;
    bool IsRunning(const Choice& choice) const;
    void DisolveTeam();
    void ReturnToTeam();
    void OverrideDailyRewards() const;
    void CheckForTeamRwdsForExpiredConfigs();

    std::vector<PlayerTeamConfig> m_ListTeamConfigs;
    Choice m_active;
    Choice m_lastExpired; // whose winner may not have been told yet
};
