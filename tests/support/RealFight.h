// A fight with the game's own wrestlers, moves and cards. The test presses the buttons of both sides.
#pragma once

#include "fight/kinds/eButton.h"
#include "game/arena/BareFight.h"

#include <set>

class RealFight : public BareFight
{
public:
    explicit RealFight(const std::string& player = "Titan", const std::string& opponent = "Falcon",
                       const std::string& partner = {})
        : RealFight(partner.empty() ? Team{player} : Team{player, partner}, Team{opponent})
    {}
    RealFight(const Team& players, const Team& opponents);

    /// Runs until the bell. Both wrestlers then have 1000 health, no luck and no abilities, so that tests can
    /// calculate.
    bool RunToBell();

    /// Lets player 1 dash towards the opponent until they can strike.
    void ComeTogether();

    /// Fills the player's energy, which pays for specials.
    void GiveEnergy(int player);
    /// Presses the button. The press counts at the beginning of the next step.
    void Press(int player, eButton button);
    /// Holds the button until LetGo.
    void Hold(int player, const std::string& input) { m_held[player - 1].insert(input); }
    void LetGo(int player) { m_held[player - 1].clear(); }

    float Health(int player) const;

private:
    std::set<std::string> m_held[2];
};
