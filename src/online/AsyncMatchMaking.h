// Finds opponents for versus. A search returns several, who are offered one after another when the player turns one
// down. They come from the server with the teams that their games have stored there; without a server, or if nobody is
// found, they are made up.
//
//     const ReplyTag tag = ReplyTag("SINGLE").When(AsyncMatchMaking::MatchMakingSuccessEvent, Bind(this, meet));
//     AsyncMatchMaking::Instance->FindMatch(tag, MatchRules::ForSingle(player));
//     AsyncMatchMaking::Instance->FindOpponent("Oak", false, tag); // nobody else will do
#pragma once

#include "backend/QV_User.h"
#include "backend/client/ReplyTag.h"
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

    /// The running game's object; null without a game.
    static inline auto& Instance = *new Ref<AsyncMatchMaking>;
    /// Answers a search with an opponent; null if the wanted one can't be met. Never raised before the call has
    /// returned, and not at all if another search was started.
    [[clang::no_destroy]] static inline constinit AnswerEvent<const User&> MatchMakingSuccessEvent;

    void Describe(Fields& f) override;
    void OnCreated() override;
    /// Offers the next opponent of the last search. If none are left, searches again by these rules; without rules, for
    /// players of a similar level.
    void FindMatch(const ReplyTag& tag, const Rules& rules);
    /// Offers an opponent with a made-up team.
    void FindMadeUpOpponent(const ReplyTag& tag);
    /// Searches for a certain opponent by user name or by displayed name.
    void FindOpponent(const std::string& name, bool isUserName, const ReplyTag& tag);
    /// Forgets the opponents that were found, so that the next search finds others.
    void ClearOpponentUserList() { OpponentList.clear(); }
    /// Returns the last offered opponent; null if there was none.
    const User& CurrentOpponent() const { return _currentOpponent; }
    /// Returns the last offered opponent's stored team; null if the team is made up.
    const SummaryData* CurrentSummary() const { return m_summary.get(); }

    struct Result
    {
        std::string opponent; // the opponent's user name
        eVersusMode mode = eVersusMode::NONE;
        bool isWon = true;
        int respect = 0;                   // respect (a currency) that the player has won in the match
        const QV_League* league = nullptr; // the league for which the match counts
        std::string bestCharacter;         // the player's best character, for the opponent's list of matches
        // id of the earlier match for which this match is the revenge; empty: it isn't a revenge
        std::string revengeSession;
    };
    /// Sends the result to the server, which informs the opponent. With a key in `once`, repetitions have no effect.
    /// Does nothing without a server.
    static void SendSession(const Result& result, const ReplyTag& tag = "pvpsession", const std::string& once = {});

private:
    void Begin(const ReplyTag& tag, bool isWanted);
    /// Wraps a callback so that answers to an earlier search are ignored.
    template <class Answer> auto ForThisSearch(Answer answer);
    void Take(const std::vector<User>& users);
    void OfferNextOpponent();
    void MakeUpOpponents();
    void OfferMadeUpOpponent();
    void Offer();
    Routine ReportOpponentNextFrame();

    std::vector<User> OpponentList; // opponents that were found; the first one is offered next
    User _currentOpponent;
    std::shared_ptr<const SummaryData> m_summary;
    ReplyTag m_tag; // tag of the current search
    int m_search = 0;
    bool m_isWanted = false;
    RoutineHandle m_offer;
};
