// Looks for an opponent, and has the player pay for him once he stands.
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
        /// Makes the opponent with his team; without one, he doesn't come.
        std::function<Opponent(const std::shared_ptr<const QV_User>&)> make;
        std::function<void(const Opponent&)> found;
        /// Nobody came, or the player couldn't pay.
        std::function<void()> refused;
        /// Nobody pays for an opponent whom he can't meet any more.
        std::function<bool()> isWanted;
    };

    struct Wanted
    {
        std::string name; // empty: anybody will do who fits the rules
        bool isUserName = false;
        bool isMadeUp = false;
        MatchRules::Rules rules = {};
    };
    /// Does nothing while one is looked for, or the player is asked for what he costs.
    void Begin(const std::string& tag, const Currency& cost, Answers answers, const Wanted& wanted);
    bool IsRunning() const { return m_cost || m_isPaying; }
    /// An opponent who is found after this isn't met, and costs nothing.
    void Cancel();

private:
    void OnMatchMakingSuccess(const std::shared_ptr<const QV_User>& user);

    std::optional<Currency> m_cost; // while somebody is looked for
    std::optional<PanelConnecting::Waiting> m_waits;
    bool m_isAnybody = false, m_isPaying = false;
    Answers m_answers;
};
