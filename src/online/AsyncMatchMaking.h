// Finds those whose teams the player meets in versus. A search brings several at once, who are offered one after the
// other: whoever turns one down gets the next. They come from the server, each with what his game has left there of his
// team; where there is none, or nobody, they are made up.
//
//     m_found = AsyncMatchMaking::MatchMakingSuccessEvent.Connect(...);
//     AsyncMatchMaking::Instance->FindMatch("SINGLE", MatchRules::ForSingle(player));
//     AsyncMatchMaking::Instance->FindOpponent("Oak", false, "RIVALS"); // nobody else will do
#pragma once

#include "backend/QV_User.h"
#include "engine/base/Connections.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "game/kinds/eVersusMode.h"

#include <memory>
#include <vector>

class QV_League;
struct SummaryData;

class AsyncMatchMaking : public Component
{
public:
    using User = std::shared_ptr<const QV_User>;
    using Rules = OrderedMap<std::string, std::string>;

    /// Of the game that runs. Absent without one.
    static inline auto& Instance = *new Ref<AsyncMatchMaking>;
    /// With the tag of whoever has asked. Never before he has gone on. Null: whoever was wanted can't be met.
    [[clang::no_destroy]] static inline constinit Event<const User&, const std::string&> MatchMakingSuccessEvent;

    void Describe(Fields& f) override;
    void OnCreated() override;
    /// By rules of the server's; without any, whoever has about the player's level.
    void FindMatch(const std::string& tag, const Rules& rules);
    /// Nobody real: whoever comes fights with a team that isn't his.
    void FindMadeUp(const std::string& tag);
    /// By his user name, or by whatever he is called.
    void FindOpponent(const std::string& name, bool isUserName, const std::string& tag);
    /// Whoever asks next gets others.
    void ClearOpponentUserList() { OpponentList.clear(); }
    /// Whom he was offered last. Null before.
    const User& CurrentOpponent() const { return _currentOpponent; }
    /// Of that one's team. Null for who is made up.
    const SummaryData* CurrentSummary() const { return m_summary.get(); }

    struct Result
    {
        std::string opponent; // his user name
        eVersusMode mode = eVersusMode::NONE;
        bool isWon = true;
        int respect = 0;                   // that it has brought
        const QV_League* league = nullptr; // for which it counts
        std::string bestCharacter;         // the player's, for the opponent's list of matches
        std::string revengeSession;        // that it answers
    };
    /// The server tells the opponent. Without one nothing happens.
    static void SendSession(const Result& result);

private:
    void OfferNext();
    void MakeUp();
    void OfferMadeUp();
    Routine Offer();

    std::vector<User> OpponentList; // the first one is offered next
    User _currentOpponent;
    std::shared_ptr<const SummaryData> m_summary;
    std::string m_tag; // of whoever waits; empty: nobody
    bool m_isWanted = false;
    Connections m_backend;
};
