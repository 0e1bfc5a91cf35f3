// What a match counts for: the progress in a mode, which depends on the result. The mode that begins a match installs
// itself here.
#pragma once

#include "engine/scene/Routine.h"
#include "items/kinds/eDifficulty.h"
#include "player/rewards/MatchOutcome.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

class CharacterDetails;
class Team;
struct OpponentData;
struct TitleMatchOfferItem;

class ModeProgression
{
public:
    /// The match's place on the mode's map; -1 if the mode has no map.
    struct Place
    {
        int season = -1;
        int episode = -1;
        int node = -1;
        int difficulty = 0;
        eDifficulty target{}; // the difficulty that the number `difficulty` stands for
    };

    virtual ~ModeProgression() = default;
    /// The mode for which the match counts, from its preparation until after its end; null if it doesn't count.
    static inline std::shared_ptr<ModeProgression> current;
    /// The outcome of the last match, whichever mode it counted for.
    static inline MatchOutcome outcome;

    /// Whether the player is still in the first season of the story. The story installs this function.
    static inline bool (*IsNewcomer)() = [] { return false; };

    virtual Place GetPlace() const { return {}; }
    /// Matches of the mode that the player has won or lost in a row. The computer's difficulty depends on them.
    struct Streak
    {
        int wins = 0;
        int losses = 0;
        int lead = 0; // all wins minus all defeats
    };
    virtual Streak GetStreak() const { return {}; }
    /// Whether the computer goes easy on beginners, whose specials it neither stops nor reverses.
    virtual bool SparesBeginners() const { return true; }
    /// Factor on the strength of the opponents, compared with the map's values.
    virtual float GetOpponentMultiplier(int difficulty) const { return 1.0f; }
    /// The name of the player whose team is the opponent; empty if it isn't a player's team.
    virtual std::string GetRivalName() const { return {}; }
    /// Changes the opponent that the map has at a place.
    virtual void ChangeOpponent(OpponentData& opponent, int node, int fight, int slot) const {}
    /// Called at the bell, when the choices for the match become final.
    virtual void HandleStart() {}
    /// Called straight after the fight, while its scene still exists. Returns what the player has gained.
    virtual MatchOutcome HandleWin() = 0;
    virtual MatchOutcome HandleLoss() { return {}; }
    /// Waits until a server has granted the reward of a win, if necessary. goesOn is false if the player gave up
    /// waiting, and then no results are shown.
    virtual Routine AwaitPayment(bool& goesOn);
    /// Whether the player can go on from the results to another match; otherwise the next one is chosen in the menu.
    virtual bool HasNextMatch() const { return false; }
    virtual void BeginNextMatch() {}
    virtual const char* GetNextMatchText(bool hasWon) const { return hasWon ? "k_RESULT_NEXT" : "k_RESULT_AGAIN"; }
    /// The offer before a title match, which also knows whether the player has bought it. Null if there is none.
    virtual std::shared_ptr<TitleMatchOfferItem> GetTitleOffer() { return nullptr; }

    // --- Wounds that last from one match to the next

    /// The team whose members begin the next match with the health that this one leaves them; null: all are fresh.
    virtual Team* GetWoundedTeam() { return nullptr; }
    /// Whether the player may heal and revive members between matches.
    virtual bool AllowsHealing() const { return true; }
    /// Whether the player may use another healing kit. Only some modes limit their number.
    virtual bool HasKitsLeft() const { return true; }
    /// The health with which an opponent begins the next match at a node, because the last match there has left it.
    /// Absent: full health. If `node` is below 0, the node and fight of the current match are meant.
    virtual std::optional<float> GetOpponentHealth(int opponent, int node) const { return std::nullopt; }
    void ShowWounds(const std::vector<std::shared_ptr<CharacterDetails>>& opponents, int node = -1) const;
    virtual void SetOpponentHealthAfterFight(int opponent, float health) {}
    /// Whether members without any health after a win get a little for the next match.
    virtual bool SparesWinners() const { return false; }
};
