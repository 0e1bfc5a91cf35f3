// Finds those whose teams the player meets in versus. A search brings several at once, who are offered one after the
// other: whoever turns one down gets the next. They come from the server, each with what his game has left there of his
// team; where there is none, or nobody, they are made up.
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

    /// Of the game that runs. Absent without one.
    static inline auto& Instance = *new Ref<AsyncMatchMaking>;
    /// Never before whoever has asked has gone on, and not at all once somebody else is looked for. Null: whoever was
    /// wanted can't be met.
    [[clang::no_destroy]] static inline constinit AnswerEvent<const User&> MatchMakingSuccessEvent;

    void Describe(Fields& f) override;
    void OnCreated() override;
    /// By rules of the server's; without any, whoever has about the player's level.
    void FindMatch(const ReplyTag& tag, const Rules& rules);
    /// Nobody real: whoever comes fights with a team that isn't his.
    void FindMadeUp(const ReplyTag& tag);
    /// By his user name, or by whatever he is called.
    void FindOpponent(const std::string& name, bool isUserName, const ReplyTag& tag);
    /// Forgets the opponents that were found: the next search finds others.
    void ClearOpponentUserList() { OpponentList.clear(); }
    /// The opponent whom the player was offered last. Null before.
    const User& CurrentOpponent() const { return _currentOpponent; }
    /// The team of that opponent. Null for who is made up.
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
    /// The server tells the opponent, with a key once, however often it is asked. Without one nothing happens.
    static void SendSession(const Result& result, const ReplyTag& tag = "pvpsession", const std::string& once = {});

private:
    void Begin(const ReplyTag& tag, bool isWanted);
    /// What comes for one that another has followed is nobody's.
    template <class Answer> auto OfThisSearch(Answer answer);
    void Take(const std::vector<User>& users);
    void OfferNext();
    void MakeUp();
    void OfferMadeUp();
    void Offer();
    Routine TellNextFrame();

    std::vector<User> OpponentList; // the first one is offered next
    User _currentOpponent;
    std::shared_ptr<const SummaryData> m_summary;
    ReplyTag m_tag; // of whoever waits
    int m_search = 0;
    bool m_isWanted = false;
    RoutineHandle m_offer;
};
