// Pays the rewards of all modes that are crossed node by node: for nodes, for the boxes along the path, and title
// belts. The player gets them at once; the match's results and the screens show them afterwards.
//
//     MapPayments payments(*this, "REWARD_STORY");
//     payments.PayNode();
//     payments.Pay(difficulty.m_difficultyReward);
//     return payments.Outcome();
#pragma once

#include "player/rewards/MatchOutcome.h"

class EpisodeNode;
class MapProgression;
class Reward;
struct NodeFight;
enum class eGameMode : int;

class MapPayments
{
public:
    using Rewards = MatchOutcome::Rewards;
    struct OpenedBox
    {
        RewardItem box;
        Rewards contents;
    };

    /// `source` is the reason for the payments, as the RewardLedger and reports name it.
    MapPayments(MapProgression& mode, std::string source) : m_mode(mode), m_source(std::move(source)) {}

    /// Pays for the player's current node: the fight's reward with keys for loot cases, or the node's own reward. A
    /// title belt increases the reward of a fight.
    void PayNode();
    /// Opens the reward boxes on these nodes.
    void PayBoxes(const std::vector<int>& passed);
    /// Pays the items that the reward always gives. Returns false if there are none. A reward with a title is shown
    /// separately, after all others.
    bool Pay(const Reward& reward, const std::string& title = {});
    /// Pays a reward like Pay, but only if the RewardLedger doesn't contain its key yet. Returns false if nothing was
    /// paid.
    bool PayOnce(const std::string& key, const Reward& reward, const std::string& title = {});
    /// Gives the player the mode's title belt. If the player already has it, it can be kept for longer.
    void GiveBelt();

    /// Returns what the player would get for winning the fight now, including the bonus of their title belt. `target`:
    /// the difficulty at which the player plays the map.
    static MatchOutcome OfFight(const NodeFight& fight, eGameMode mode, eDifficulty target);
    /// Returns the fight's rewards, which its results screen shows.
    const MatchOutcome& Outcome() const { return m_outcome; }

    /// Rewards that were paid, but must still be shown by the mode's own screen.
    struct Unshown
    {
        Rewards earned;
        std::vector<OpenedBox> opened;
        std::vector<std::pair<std::string, Rewards>> titled; // rewards that are shown separately, with their titles

        bool IsNothing() const { return earned.empty() && opened.empty() && titled.empty(); }
    };
    static Unshown& UnshownOf(eGameMode mode);

private:
    void AddToShow(const Rewards& paid, const std::string& title);
    void PayFight(const NodeFight& fight);
    void PayInstantBoxes(const EpisodeNode& node);
    bool OpenBox(const RewardItem& box, bool isInstant);

    MapProgression& m_mode;
    std::string m_source;
    MatchOutcome m_outcome;
};
