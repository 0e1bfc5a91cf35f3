// Whom the player has paid for in versus, until their match is over or he leaves him: one of the hub, and a rival
// beside him. Fights elsewhere take the menus down, and the game may end, even in their match: the save keeps them.
#pragma once

#include "game/kinds/eVersusMode.h"
#include "items/kinds/eCurrency.h"
#include "modes/versus/Opponent.h"

class Json;

struct FoundOpponent
{
    Opponent opponent;
    eVersusMode mode = eVersusMode::NONE;
    std::string league;            // of the event; empty for what can always be played
    std::vector<std::string> team; // for which he was found, by their keys
    eCurrency currency = eCurrency::None;
    int price = 0; // that he has cost

    void Describe(Fields& f);
};

class FoundOpponents
{
public:
    /// Of the game that runs.
    static FoundOpponents& Current();

    /// Without an opponent where nobody waits.
    const FoundOpponent& InHub() const { return m_inHub; }
    const Opponent& Rival() const { return m_rival.opponent; }
    void SetInHub(FoundOpponent found);
    void SetRival(Opponent rival);
    /// Nobody can meet the hub's any more: the player gets back what he has cost.
    void PayBack();

    Json Pack() const;
    /// Whom the tables don't know any more doesn't wait.
    void Load(const Json& saved);

private:
    FoundOpponent m_inHub, m_rival;
};
