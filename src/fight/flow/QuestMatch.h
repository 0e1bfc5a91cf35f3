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

    /// One of his best alone, the next time two of them, and so on.
    static void BeginNext();
    /// So many of his best, and as many others.
    static void BeginWithBest(int count = 1);
    /// One of each side is in the ring at a time.
    static void Begin(const Squad& players, const Squad& opponents);

    /// Of a character that the player owns, for one fight: nothing that happens to it lasts.
    static std::shared_ptr<CharacterDetails> ForFight(const CharacterDetails& owned);
    /// Others of about the squad's rating: for each man a man, for each woman a woman, as far as the roster has them.
    static Squad ChooseOpponents(const Squad& players);

    bool HandleWin() override;
    bool HandleLoss() override;
    bool HasNextMatch() const override { return true; }
    void BeginNextMatch() override;
};
