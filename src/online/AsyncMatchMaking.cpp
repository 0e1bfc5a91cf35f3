#include "online/AsyncMatchMaking.h"

#include "backend/QV_Player.h"
#include "backend/UserNames.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "engine/base/Fields.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "player/profile/SummaryData.h"
#include "player/save/ServerSave.h"

using Backend = QV_AsyncMultiplayer;

static constexpr int atOnce = 5;
static constexpr const char* callTag = "MatchMaking"; // the name that requests of this file have in the log

void AsyncMatchMaking::Describe(Fields& f)
{
    SKIPPED(f, OpponentList, _currentOpponent, m_summary, m_tag, m_search, m_isWanted, m_offer);
}

/// Reads the team that a user's game has stored. Null if there is none, or another game has stored it.
static std::shared_ptr<const SummaryData> Read(const Backend::TextMap& data)
{
    const Result<std::string> summary = ServerSave::UnpackSummary(data);
    return summary && !summary->empty() ? std::make_shared<SummaryData>(SummaryData::Load(*summary)) : nullptr;
}

void AsyncMatchMaking::OnCreated() { Instance = this; }

void AsyncMatchMaking::Begin(const ReplyTag& tag, bool isWanted)
{
    m_tag = tag;
    m_isWanted = isWanted;
    ++m_search;
    m_offer.Stop();
}

template <class Answer> auto AsyncMatchMaking::ForThisSearch(Answer answer)
{
    return Bind(this, [this, answer, search = m_search](const auto&... told) {
        if (search == m_search) answer(told...);
    });
}

void AsyncMatchMaking::FindMatch(const ReplyTag& tag, const Rules& rules)
{
    Begin(tag, false);
    if (!OpponentList.empty() || !Backend::IsInitialized()) return OfferNextOpponent();
    Backend::Instance()->GetUsers(atOnce, rules,
                                  ReplyTag(callTag).Either(Backend::OnGetUsersSuccessEvent,
                                                           ForThisSearch([this](const auto& users) { Take(users); }),
                                                           ForThisSearch([this] { MakeUpOpponents(); })));
}

void AsyncMatchMaking::FindMadeUpOpponent(const ReplyTag& tag)
{
    Begin(tag, false);
    OfferMadeUpOpponent();
}

void AsyncMatchMaking::FindOpponent(const std::string& name, bool isUserName, const ReplyTag& tag)
{
    Begin(tag, true);
    OpponentList.clear();
    if (!Backend::IsInitialized() || name.empty()) return MakeUpOpponents();
    Backend::Instance()->SearchUsers(name, isUserName,
                                     ReplyTag(callTag).Either(Backend::OnSearchUsersSuccessEvent,
                                                              ForThisSearch([this](const auto& users) { Take(users); }),
                                                              ForThisSearch([this] { MakeUpOpponents(); })));
}

/// Makes these users the possible opponents, without the player's own account, and offers the first one.
void AsyncMatchMaking::Take(const std::vector<User>& users)
{
    OpponentList = users;
    std::erase_if(OpponentList, [](const User& user) { return Backend::IsMatched(user->userName); });
    OfferNextOpponent();
}

void AsyncMatchMaking::OfferNextOpponent()
{
    if (OpponentList.empty()) return MakeUpOpponents();
    _currentOpponent = OpponentList.front();
    OpponentList.erase(OpponentList.begin());
    m_summary.reset();
    if (_currentOpponent->bIsBot || !Backend::IsInitialized()) return Offer();
    const auto take = [this](const User&, const Backend::TextMap& data, const std::string&) {
        m_summary = Read(data);
        m_summary ? Offer() : OfferNextOpponent();
    };
    // true if the opponent has no stored team: nobody can fight such a player, so the next opponent is offered
    const auto hasNothing = std::make_shared<bool>(false);
    const auto fail = [this, hasNothing] { *hasNothing ? OfferNextOpponent() : MakeUpOpponents(); };
    const std::vector<std::string> keys(std::begin(ServerSave::summaryKeys), std::end(ServerSave::summaryKeys));
    Backend::Instance()->GetUserSavedData(
        _currentOpponent->userName, keys, "latest",
        ReplyTag(callTag)
            .Either(Backend::OnGetUserSavedDataSuccessEvent, ForThisSearch(take), ForThisSearch(fail))
            .When(Backend::OnGetUserSavedDataFailureEvent, [hasNothing](const auto&...) { *hasNothing = true; }));
}

void AsyncMatchMaking::MakeUpOpponents()
{
    OpponentList.clear();
    const bool maySendBots = RemoteSwitches::Get().LocalDummyBotsInVS != 0 || !Backend::IsInitialized();
    if (m_isWanted || !maySendBots) {
        _currentOpponent.reset();
        return Offer();
    }
    OfferMadeUpOpponent();
}

void AsyncMatchMaking::OfferMadeUpOpponent()
{
    OpponentList.clear();
    while (OpponentList.size() < atOnce) {
        const std::string userName = GameManager::DummyOpponent();
        QV_User opponent;
        opponent.userName = userName;
        opponent.name = UserNames::NameOfBot(userName);
        opponent.bIsBot = true;
        OpponentList.push_back(std::make_shared<QV_User>(std::move(opponent)));
    }
    OfferNextOpponent();
}

void AsyncMatchMaking::Offer() { m_offer = StartRoutine(ReportOpponentNextFrame()); }

Routine AsyncMatchMaking::ReportOpponentNextFrame()
{
    co_await NextFrame();
    MatchMakingSuccessEvent(_currentOpponent, std::exchange(m_tag, {}));
}

void AsyncMatchMaking::SendSession(const Result& result, const ReplyTag& tag, const std::string& once)
{
    Backend* backend = Backend::Instance();
    if (!backend || !Backend::IsInitialized() || result.opponent.empty()) return;
    User opponent = Instance ? Instance->CurrentOpponent() : nullptr;
    // after a restart of the game, the opponent is only known by name
    if (!opponent || opponent->userName != result.opponent) {
        QV_User known;
        known.userName = known.name = result.opponent;
        opponent = std::make_shared<QV_User>(std::move(known));
    }
    auto revenge =
        result.revengeSession.empty() ? nullptr : backend->player->sessions.GetSession(result.revengeSession);
    // after a restart of the game, the list of earlier matches may not have arrived yet, so only the id of the match to
    // be avenged is known
    if (!revenge && !result.revengeSession.empty()) {
        revenge = std::make_shared<QV_Session>();
        revenge->id = result.revengeSession;
        // the revenge must have been allowed, because the player could start the match
        revenge->to.state = QV_Session_State::CanTakeRevenge;
    }
    backend->SelectOpponent(opponent, revenge, result.league, {});
    const Backend::Session session = backend->currentSession;
    if (!session || session->to.userName != result.opponent) return;
    session->gameType = EnumText(result.mode);
    session->result = result.isWon ? QV_Result_Type::Win : QV_Result_Type::Loss;
    session->from.score = result.isWon ? result.respect : 0.0;
    session->from.customData = result.bestCharacter;
    session->bRevengeLooping = result.mode == eVersusMode::RIVALS;
    session->bTempSession = result.mode != eVersusMode::RIVALS && RemoteSwitches::Get().VXTempSessionEnabled == 1;
    backend->SendSession(session, tag, once);
}
