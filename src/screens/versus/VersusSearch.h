// Looks for an opponent. The player pays only when one is found.
//
//     m_search.Begin("SINGLE", cost, {.make = ..., .found = ..., .refused = ...});
#pragma once

#include "engine/base/Ref.h"
#include "modes/versus/MatchRules.h"
#include "modes/versus/Opponent.h"
#include "player/PlayerWallet.h"
#include "ui/framework/PanelConnecting.h"

#include <functional>
#include <optional>

class VersusSearch : public Tracked
{
public:
    struct Answers
    {
        /// Makes the opponent and their team; the search fails if the team is empty.
        std::function<Opponent(const std::shared_ptr<const QV_User>&)> make;
        std::function<void(const Opponent&)> found;
        /// Called if no opponent was found, or if the player couldn't pay.
        std::function<void()> refused;
        /// returns whether the player can still meet the opponent; if not, nothing is paid
        std::function<bool()> isWanted;
    };

    struct Wanted
    {
        std::string name; // the opponent's user name; empty: anybody who fits the rules
        bool isUserName = false;
        bool isMadeUp = false;
        MatchRules::Rules rules = {};
    };
    /// Begins a search. Does nothing while another one runs, or while the player is asked to confirm the price.
    void Begin(const std::string& tag, const Currency& cost, Answers answers, const Wanted& wanted);
    bool IsRunning() const { return m_cost || m_isPaying; }
    /// Ends the search. If an opponent is still found, they are ignored and cost nothing.
    void Cancel();

private:
    void OnMatchMakingSuccess(const std::shared_ptr<const QV_User>& user);

    std::optional<Currency> m_cost; // the price; absent unless a search runs
    std::optional<PanelConnecting::Waiting> m_waits;
    bool m_isAnybody = false, m_isPaying = false;
    Answers m_answers;
};
