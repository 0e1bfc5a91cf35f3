// The two teams of a fight, and the members in the ring. Set when a match is started; they remain until the menus are
// back.
#pragma once

#include "fight/teams/TagTeam.h"

#include <memory>

struct EnhancementData;
enum class eGameMode : int;

class TagManager
{
public:
    /// Returns the teams that the game manager keeps.
    static TagManager& Current();

    Ptr<TagTeam> m_playerTagTeam;
    Ptr<TagTeam> m_opponentTagTeam;
    /// The team of player 1 or 2.
    const Ptr<TagTeam>& TeamOf(int player) const { return player == 1 ? m_playerTagTeam : m_opponentTagTeam; }

    /// Whether a fighter and a waiting partner can change places during the fight.
    static bool IsTagFight();

    using Squad = std::vector<std::shared_ptr<CharacterDetails>>;
    /// Sets the teams of the next match. Their characters are kept until they are cleared.
    void InitTeams(Squad players, Squad opponents);
    void InitPlayerTagTeam(TagTeam::Characters characters, std::string teamName);
    void InitOpponentTagTeam(TagTeam::Characters characters, std::string teamName);
    void Clear();

    /// Creates the fighters below the root, complete except for their controllers. False if one can't be made.
    [[nodiscard]] bool CreateFighters(SceneObject& root);
    /// Adds the fighters' controllers, and puts them in their places.
    void StartFighters();

    /// Called when a fight begins: changes the abilities of both teams by the fight's enhancements, by synergies, and
    /// by the difficulty and the number of the fight.
    void InitGameplayStats(eGameMode mode, int diffIndex, int fightIndex,
                           const std::vector<EnhancementData>& enhancements) const;

    /// The chosen partner becomes the fighter in the ring.
    void OnTag(bool isPlayer);
    void DisableNonPlayingCharacters();

    /// Whether the object belongs to the player's team, by its name.
    bool IsPlayerGroup(const SceneObject& object) const;
    // The fighter in the ring; empty or null if there is no team.
    std::string GetActivePlayerName() const;
    std::string GetActiveOpponentName() const;
    ControlsScript* GetActivePlayerControlScript() const;
    ControlsScript* GetActiveOpponentControlScript() const;
    int GetPlayerTeamSize() const { return m_playerTagTeam ? m_playerTagTeam->GetSize() : 0; }
    int GetOpponentTeamSize() const { return m_opponentTagTeam ? m_opponentTagTeam->GetSize() : 0; }
    bool IsActive(bool isPlayer, int index) const;
    /// Whether one of the teams has a character with five or six stars.
    bool HasStars() const;

private:
    std::unique_ptr<Heap> m_teams = std::make_unique<Heap>();
    Squad m_characters;
};
