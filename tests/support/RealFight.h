// A fight of the game's own wrestlers, moves and cards, whose sides both play by what the test presses.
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

    /// Both then have 1000 health, no luck and no abilities, so that tests can count.
    bool RunToBell();

    /// Player 1 dashes until he can strike.
    void ComeTogether();

    /// For his specials, which must be paid for.
    void GiveEnergy(int player);
    /// The next step begins with it.
    void Press(int player, eButton button);
    /// Until it is let go.
    void Hold(int player, const std::string& input) { m_held[player - 1].insert(input); }
    void LetGo(int player) { m_held[player - 1].clear(); }

    float Health(int player) const;

private:
    std::set<std::string> m_held[2];
};
