// The match that the player begins in the menu: his own wrestlers against others of about their strength, as his
// MatchChoice has it. Who wins takes home what the fight brings.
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

    /// One of each side is in the ring at a time.
    static void Begin(const Squad& players, const Squad& opponents, eDifficulty difficulty = eDifficulty::MEDIUM,
                      eMatchType rules = eMatchType::STANDARD);

    /// What the winner takes home.
    static std::vector<RewardItem> Prizes(const CharacterDetails& opponent, eDifficulty difficulty);
    static float AverageRating(const Squad& squad);

    MatchOutcome HandleWin() override;
    MatchOutcome HandleLoss() override;
    /// Where his new level has opened something, he hears of it at home first.
    bool HasNextMatch() const override;
    /// Against the same ones, if they have won.
    void BeginNextMatch() override;

private:
    bool m_isLost = false;
};
