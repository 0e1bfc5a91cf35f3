// What a match counts for, as its end sees it: the mode that begins a match installs itself.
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
    /// Where the match stands on the mode's way; -1 where the mode has no such thing.
    struct Place
    {
        int season = -1;
        int episode = -1;
        int node = -1;
        int difficulty = 0;
        eDifficulty target{}; // what that difficulty stands for
    };

    virtual ~ModeProgression() = default;
    /// What the match counts for that is prepared, fought or just over; null: nothing.
    static inline std::shared_ptr<ModeProgression> current;
    /// What the match has brought that is just over, whatever it counted for.
    static inline MatchOutcome outcome;

    /// Whether the player is still in the first season of his story, which installs this.
    static inline bool (*IsNewcomer)() = [] { return false; };

    virtual Place GetPlace() const { return {}; }
    /// Matches of the mode that the player has won or lost in a row. The computer fights accordingly.
    struct Streak
    {
        int wins = 0;
        int losses = 0;
        int lead = 0; // of all wins over all losses
    };
    virtual Streak GetStreak() const { return {}; }
    /// How strong its opponents are, compared with what its map says.
    virtual float GetOpponentMultiplier(int difficulty) const { return 1.0f; }
    /// The name of the player whose team is the opponent. Empty where it is nobody's.
    virtual std::string GetRivalName() const { return {}; }
    /// Somebody else may wait at a place than the map has there.
    virtual void ChangeOpponent(OpponentData& opponent, int node, int fight, int slot) const {}
    /// The bell has rung: what was chosen for the match stays.
    virtual void HandleStart() {}
    /// A win and a defeat come straight from the fight, whose scene still stands, and say what they gave the player.
    virtual MatchOutcome HandleWin() = 0;
    virtual MatchOutcome HandleLoss() { return {}; }
    /// What a win brings may have to wait for a server. False: he has given it up, and sees no results.
    virtual Routine AwaitPayment(bool& goesOn);
    /// Whether the player may go on from the results to another match; elsewhere he chooses it in the menu.
    virtual bool HasNextMatch() const { return false; }
    virtual void BeginNextMatch() {}
    virtual const char* GetNextMatchText(bool hasWon) const { return hasWon ? "k_RESULT_NEXT" : "k_RESULT_AGAIN"; }
    /// What the player is offered before a title match; it knows whether he has bought it. Null for nothing.
    virtual std::shared_ptr<TitleMatchOfferItem> GetTitleOffer() { return nullptr; }

    // --- Wounds that last from one match of its way to the next

    /// The team whose members go into the next match as this one has left them; null: everybody comes fresh.
    virtual Team* GetWoundedTeam() { return nullptr; }
    /// Whether he may heal and revive them on the way.
    virtual bool AllowsHealing() const { return true; }
    /// Where so many kits are allowed only: he may use another one.
    virtual bool HasKitsLeft() const { return true; }
    /// What the last match at a node of the way has left an opponent, with which the next one begins; below 0, where
    /// the match at hand is fought. Absent: all of it.
    virtual std::optional<float> GetOpponentHealth(int opponent, int node) const { return std::nullopt; }
    void ShowWounds(const std::vector<std::shared_ptr<CharacterDetails>>& opponents, int node = -1) const;
    virtual void SetOpponentHealthAfterFight(int opponent, float health) {}
    /// The last win may leave a member without any health; where this is set, he goes on with a little.
    virtual bool SparesWinners() const { return false; }
};
