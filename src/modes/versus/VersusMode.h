// What the player has chosen to play in versus, how he stood before it and what came of it: it outlives the menus,
// which each fight takes down.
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

/// How he stood before a fight, for the screen that counts up what it has brought.
struct VersusProgressDisplay
{
    struct Standing
    {
        std::string League;
        int Milestone = 0; // which reward comes next
        double Score = 0.0;
        bool Complete = false; // he has them all

        static Standing Of(const EventData* event);
    };
    int WinStreakBest = 0, WinStreak = 0;
    float Multiplier = 0.0f; // of what an event pays
    Standing Event, Season;
};

struct VersusMode
{
    eVersusMode Mode = eVersusMode::NONE;
    std::shared_ptr<EventData> ModeEvent; // null for what can always be played
    int ModeSlots = 0;                    // in his team
    int ModePoints = 0;                   // of respect, in the last fight
    std::optional<bool> ModeProgress;     // whether he has won it, until he was shown what it has brought
    SquadInfo ModeFighter;                // of his, who was in the ring at its end
    VersusProgressDisplay Progress;

    /// Of the game that runs.
    static VersusMode& Current();
    /// How he does in the event that he plays; nothing yet where he hasn't fought there.
    EventSpecificData EventRecord() const;
    /// How he does in what is played, and how somebody else does: in events, in this one only.
    PvPStatsData::Record OwnRecord() const;
    PvPStatsData::Record RecordOf(const PvPStatsData& his, const EventSpecificDataHandler& hisEvents) const;
    /// From now on, that is played, by so many. Another one than before has other rules: his team is chosen anew.
    void Choose(eVersusMode mode, std::shared_ptr<EventData> event, int slots);
    /// Nothing is played any more.
    static void ClearModeSelection();
    /// The league in which the respect of all fights counts together. Null while none runs.
    static std::shared_ptr<EventData> Season();
    /// How he stood in it before the fight: with nothing where it has begun since.
    static VersusProgressDisplay::Standing SeasonBefore();
    /// The season's points, too.
    static void AddToSeason(int respect);
    /// Respect also brings the player on a little, as all that he wins does.
    static void CountAsProgress(int respect);
    /// What the player has earned in it so far, and what somebody else has by his records. 0 while none runs.
    static int64_t SeasonRespect();
    static int64_t SeasonRespect(const EventSpecificDataHandler& his);
    /// Which learned agents play the opponent, by how often the player has won in a row.
    void AddVersusSwitches(NodeFight& fight) const;
    /// Right before a fight.
    void InitProgress();
    /// At its end, before the team goes to rest.
    void NoteFighter();
    /// Whom he brings stands there the next time that as many are asked for: where anybody may come, or where not.
    static void RememberTeam(const std::vector<SquadInfo>& team, const ModeData* rules = nullptr);
    /// The names of those who can't come yet, and for how long: of some, or of those whom he brought last. Where nobody
    /// else can come, it's all of them.
    static std::string WhoRests(const std::function<bool(const CharacterDetails&)>& isAsked);
    static std::string WhoRests(int places, const ModeData* rules = nullptr);
    /// Who comes with too few finds those beside them whom he brought last, and then his best, who neither rest nor
    /// defend: men or women, whichever the first is. A team with somebody who may not take part in the event, or who
    /// defends by now, is put together anew.
    void FillTeam(Team& team) const;
    /// Enough of his men or of his women may take part, and neither rest nor defend.
    static bool HasTeamFor(int places, const ModeData& rules);
};
