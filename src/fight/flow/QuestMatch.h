// The match that the player begins in the menu: his own wrestlers against others of about their strength. Who wins
// takes home what the fight brings.
#pragma once

#include "fight/flow/ModeProgression.h"

#include <memory>
#include <vector>

class CharacterDetails;

class QuestMatch : public ModeProgression
{
public:
    using Squad = std::vector<std::shared_ptr<CharacterDetails>>;

    /// So many of his best, and as many others.
    static void BeginWithBest(int count = 1);
    /// One of each side is in the ring at a time.
    static void Begin(const Squad& players, const Squad& opponents);

    /// Of a character that the player owns, for one fight: nothing that happens to it lasts.
    static std::shared_ptr<CharacterDetails> ForFight(const CharacterDetails& owned);
    /// Others of about the squad's rating, of the same gender. As many, or fewer where the roster hasn't got more.
    static Squad ChooseOpponents(const Squad& players);

    bool HandleWin() override;
    bool HandleLoss() override;
};
