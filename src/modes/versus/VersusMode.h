// What the player has chosen to play in versus, their standing before the fight, and its result. It outlives the menus,
// which are closed for each fight.
#pragma once

#include "game/kinds/eVersusMode.h"
#include "player/progress/PvPStatsData.h"
#include "roster/teams/SquadInfo.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class CharacterDetails;
class EventData;
class EventSpecificDataHandler;
class Team;
struct NodeFight;
struct EventSpecificData;
struct ModeData;

/// The player's standing before a fight, for the screen that counts up what the fight has brought.
struct VersusProgressDisplay
{
    struct Standing
    {
        std::string League;
        int Milestone = 0; // index of the reward that comes next
        double Score = 0.0;
        bool Complete = false; // the player has all rewards

        static Standing Of(const EventData* event);
    };
    int WinStreakBest = 0, WinStreak = 0;
    float Multiplier = 0.0f; // factor for the respect from a win; it grows with the number of wins in a row
    Standing Event, Season;
};

struct VersusMode
{
    eVersusMode Mode = eVersusMode::NONE;
    std::shared_ptr<EventData> ModeEvent; // the event that the player plays; null for modes that can always be played
    int ModeSlots = 0;                    // number of wrestlers whom the player's team needs
    int ModePoints = 0;                   // respect from the last fight
    std::optional<bool> ModeProgress;     // whether the player has won the last fight; absent once its result was shown
    SquadInfo ModeFighter;                // the player's wrestler who was in the ring at the end
    VersusProgressDisplay Progress;

    /// Returns the running game's object.
    static VersusMode& Current();
    /// Returns the player's record in the current event; empty if they haven't fought there.
    EventSpecificData EventRecord() const;
    /// The player's record in the current mode; the next function returns another player's. In events, only fights of
    /// the event count.
    PvPStatsData::Record OwnRecord() const;
    PvPStatsData::Record RecordOf(const PvPStatsData& stats, const EventSpecificDataHandler& eventRecords) const;
    /// Sets the mode, its event and the size of the player's team. If they differ from the last ones, the team is
    /// chosen anew.
    void SelectMode(eVersusMode mode, std::shared_ptr<EventData> event, int slots);
    static void ClearModeSelection();
    /// The league in which the respect from all versus fights is added up. Null if none runs.
    static std::shared_ptr<EventData> Season();
    /// Returns the player's standing in the present season as it was before the last fight; empty if the season has
    /// only begun since.
    static VersusProgressDisplay::Standing SeasonBefore();
    /// Adds respect to the player's points in the season.
    static void AddToSeason(int respect);
    /// Counts respect towards the player's general progress in the game, of which it is only a small part.
    static void CountAsProgress(int respect);
    /// Returns the respect that a player has earned in the season; 0 if no season runs. The first function is about
    /// this device's player, the second one about the player with these records.
    static int64_t SeasonRespect();
    static int64_t SeasonRespect(const EventSpecificDataHandler& eventRecords);
    /// Sets which trained computer players may control the opponent. This depends on how often the player has won in a
    /// row.
    void AddVersusSwitches(NodeFight& fight) const;
    /// Notes the player's standing. Called right before a fight.
    void InitProgress();
    /// Notes the player's wrestler at the end of a fight, before the team rests.
    void RememberFighter();
    /// Remembers the team, so that it can be proposed for the next match that needs the same number of wrestlers. Teams
    /// for events with rules are kept apart.
    static void RememberTeam(const std::vector<SquadInfo>& team, const ModeData* rules = nullptr);
    /// Both functions return the names of wrestlers who still rest, and for how long. The first one names those who
    /// meet the condition. The second one names those of the last team with this number of places; if no wrestler is
    /// free for the event, it names all resting ones whom the event admits.
    static std::string WhoRests(const std::function<bool(const CharacterDetails&)>& isAsked);
    static std::string WhoRests(int places, const ModeData* rules = nullptr);
    /// Fills empty places in the team: first with wrestlers of the last team, then with the best who neither rest nor
    /// defend, all of the same gender as the team's first member. If a member may not take part in the event or defends
    /// by now, the whole team is chosen anew.
    void FillTeam(Team& team) const;
    /// Whether the player can fill this number of places in a team, which consists of only men or only women. Wrestlers
    /// who rest, who defend the player against others, or whom the event doesn't admit can't be used.
    static bool HasTeamFor(int places, const ModeData& rules);
};
