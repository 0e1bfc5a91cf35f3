// The one payer of all modes that are crossed node by node: for a node, for the boxes on its way, and for a belt. What
// it gives is the player's at once; the match's results and the screens show it afterwards.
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

    /// The source says what it is for.
    MapPayments(MapProgression& mode, std::string source) : m_mode(mode), m_source(std::move(source)) {}

    /// The one where he stands: its fight with the shards for loot cases, or whatever else is there. A title belt makes
    /// more of a fight's reward.
    void PayNode();
    /// Whatever boxes lie on those nodes.
    void PayBoxes(const std::vector<int>& passed);
    /// False where there is nothing. With a title it is shown by itself, after all else.
    bool Pay(const Reward& reward, const std::string& title = {});
    /// Only where the ledger doesn't know that key yet. False otherwise, and where there is nothing.
    bool PayOnce(const std::string& key, const Reward& reward, const std::string& title = {});
    /// The belt of the mode is his, or his for longer.
    void GiveBelt();

    /// What a fight brings whoever wins it now, with what his belt adds.
    static MatchOutcome OfFight(const NodeFight& fight, eGameMode mode, eDifficulty target);
    /// Of the fight, for its results.
    const MatchOutcome& Outcome() const { return m_outcome; }

    /// What the mode's own screen has still to show.
    struct Unshown
    {
        Rewards earned;
        std::vector<OpenedBox> opened;
        std::vector<std::pair<std::string, Rewards>> titled; // each by itself

        bool IsNothing() const { return earned.empty() && opened.empty() && titled.empty(); }
    };
    static Unshown& ToShow(eGameMode mode);

private:
    void Show(const Rewards& paid, const std::string& title);
    void PayFight(const NodeFight& fight);
    void PayInstantBoxes(const EpisodeNode& node);
    bool Open(const RewardItem& box, bool isInstant);

    MapProgression& m_mode;
    std::string m_source;
    MatchOutcome m_outcome;
};
