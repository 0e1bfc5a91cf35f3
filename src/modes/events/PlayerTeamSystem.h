// Two shows compete for some weeks, and the player joins one of them. The player is rewarded for joining and again at
// the end, with more if the player's show has won; all rewards come to the inbox. Events and quests can follow the
// player's show: it then decides which wrestlers they ask for and which loot cases they give. The game manager owns
// this system.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/NamedEnum.h"
#include "engine/data/DateTime.h"
#include "items/Reward.h"
#include "items/kinds/GachaType.h"
#include "roster/kinds/eShowType.h"

/// The pairs of shows that compete.
NAMED_ENUM(ePlayerTeamType, NONE, TORVEL_SKELDA, ICONS_FREE_AGENT, MAX)

/// "2026_01|TORVEL_SKELDA|YES|01-01-2026 00:00:00|02-01-2026 00:00:00|SKELDA" in the remote file: one competition of
/// two shows. The winner at the end may be missing until it is known.
struct PlayerTeamConfig
{
    std::string m_strConfigID;
    ePlayerTeamType m_TeamType = ePlayerTeamType::NONE;
    bool m_IsON = false;
    DateTime m_StartDateTime, m_EndDateTime; // in UTC
    eShowType m_WINShowTypeDeclared = eShowType::NONE;

    static std::optional<PlayerTeamConfig> Read(const std::string& line);
    bool IsOnAndActive() const;
    std::vector<eShowType> MyShowTypes() const;
};

class PlayerTeamSystem
{
public:
    /// Returns the running game's system; without a game, one that has no shows.
    static PlayerTeamSystem& Current();

    [[clang::no_destroy]] static inline constinit Event<> OnTeamSelectedEvent;
    // raised when the time in which two shows compete is over
    [[clang::no_destroy]] static inline constinit Event<> OnTeamDisolveEvent;

    /// Reads when the shows compete. Called once the save is loaded.
    void Begin();
    /// Called once a second: ends competitions and announces their winners.
    void Update();

    /// Returns the shows that the player may join now; empty if the player has a show, or if no shows compete.
    std::vector<eShowType> GetMyActiveShowTypeList() const;
    /// The player's show; NONE if the player has none.
    eShowType GetMySelectedShowType() const { return m_active.show; }
    /// Lets the player join the show for the running competition. Returns false if the player has joined one already,
    /// or if this show doesn't compete.
    bool SelectTeamShowType(eShowType show);

    /// Returns the loot case of the player's show, or `otherwise` if the player has none.
    GachaType GetGachaTypeForMyShowType(GachaType otherwise) const;
    /// Replaces the loot cases of the shows Torvel and Skelda, which the tables name, by those of the player's show; by
    /// `otherwise` if the player has none.
    void OverrideGachaShards(std::vector<RewardItem>& rewards, GachaType otherwise) const;

private:
    /// The show that the player has chosen in one competition; NONE: no choice.
    struct Choice
    {
        std::string config;
        eShowType show = eShowType::NONE;
    };

    const PlayerTeamConfig* Find(const std::string& id) const;
    void Save() const;
    void Load();
    void WriteToProfile() const;
    /// The current competition of two shows; null while there is none.
    const PlayerTeamConfig* Running() const;
    bool IsRunning(const Choice& choice) const;
    void DisolveTeam();
    void ReturnToTeam();
    void OverrideDailyRewards() const;
    void CheckForTeamRwdsForExpiredConfigs();

    std::vector<PlayerTeamConfig> m_ListTeamConfigs;
    Choice m_active;
    Choice m_lastExpired; // the player's choice in the last competition that is over; its winner may not be known yet
};
