// The match that the player begins in the menu: the player's wrestlers against others of about their strength, as set
// in MatchChoice. The winner gets the match's reward.
#pragma once

#include "fight/flow/ModeProgression.h"
#include "fight/kinds/eMatchType.h"

#include <memory>
#include <vector>

class CharacterDetails;
class RewardItem;

class QuestMatch : public ModeProgression
{
public:
    using Squad = std::vector<std::shared_ptr<CharacterDetails>>;

    /// Begins the match. One member of each side is in the ring at a time.
    static void Begin(const Squad& players, const Squad& opponents, eDifficulty difficulty = eDifficulty::MEDIUM,
                      eMatchType rules = eMatchType::STANDARD);

    /// The winner's rewards.
    static std::vector<RewardItem> Prizes(const CharacterDetails& opponent, eDifficulty difficulty);

    explicit QuestMatch(eDifficulty difficulty = eDifficulty::MEDIUM) : m_difficulty(difficulty) {}
    /// Only easy matches spare beginners: if none of their specials could be reversed, they would learn to press the
    /// same one again and again.
    bool SparesBeginners() const override { return m_difficulty == eDifficulty::EASY; }
    MatchOutcome HandleWin() override;
    MatchOutcome HandleLoss() override;
    bool HasNextMatch() const override { return true; }
    /// Begins the next match; against the same opponents if the player has lost.
    void BeginNextMatch() override;

private:
    eDifficulty m_difficulty;
    bool m_isLost = false;
};
