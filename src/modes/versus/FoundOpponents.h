// The opponents whom the player has paid to find in versus: one for the mode that is chosen in the menu, and one as a
// rival. Each is kept until the match is over or the player gives the opponent up. The save keeps them, since fights
// close the menus, and the game may end at any time.
#pragma once

#include "game/kinds/eVersusMode.h"
#include "items/kinds/eCurrency.h"
#include "modes/versus/Opponent.h"

class Json;

struct FoundOpponent
{
    Opponent opponent;
    eVersusMode mode = eVersusMode::NONE;
    std::string league;            // id of the event; empty for modes that can always be played
    std::vector<std::string> team; // keys of the wrestlers for whose match the opponent was found
    eCurrency currency = eCurrency::None;
    int price = 0; // what the player has paid to find the opponent

    void Describe(Fields& f);
};

class FoundOpponents
{
public:
    /// Returns the running game's object.
    static FoundOpponents& Current();

    /// Returns the opponent for the mode that is chosen in the versus menu; empty if none was found.
    const FoundOpponent& InHub() const { return m_inHub; }
    const Opponent& Rival() const { return m_rival.opponent; }
    void SetInHub(FoundOpponent found);
    void SetRival(Opponent rival);
    /// Called when the player can't fight the opponent from the versus menu any more: gives back what the player has
    /// paid.
    void PayBack();

    Json Pack() const;
    /// Reads saved opponents. Those whose wrestlers are missing in the current tables are dropped.
    void Load(const Json& saved);

private:
    FoundOpponent m_inHub, m_rival;
};
