#include "online/AsyncMatchMaking.h"

#include "backend/QV_Player.h"
#include "backend/UserNames.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "engine/base/Fields.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "player/profile/SummaryData.h"
#include "player/save/ServerSave.h"

static constexpr int atOnce = 5;
static constexpr const char* callTag = "MatchMaking"; // of what is asked here

void AsyncMatchMaking::Describe(Fields& f)
{
    SKIPPED(f, OpponentList, _currentOpponent, m_summary, m_tag, m_isWanted, m_backend);
}

/// Absent where his game has left nothing, or another game did.
static std::shared_ptr<const SummaryData> Read(const QV_AsyncMultiplayer::TextMap& data)
{
    const Result<std::string> summary = ServerSave::UnpackSummary({data.begin(), data.end()});
    return summary && !summary->empty() ? std::make_shared<SummaryData>(SummaryData::Load(*summary)) : nullptr;
}

void AsyncMatchMaking::OnCreated()
{
    using Backend = QV_AsyncMultiplayer;
    using Text = const std::string&;
    Instance = this;
    m_backend.Add(Backend::OnGetUsersSuccessEvent, this, [this](const std::vector<User>& users, Text tag) {
        if (tag != callTag) return;
        OpponentList = users;
        OfferNext();
    });
    m_backend.Add(Backend::OnSearchUsersSuccessEvent, this, [this](const std::vector<User>& users, Text tag) {
        if (tag != callTag) return;
        OpponentList = users;
        std::erase_if(OpponentList, [](const User& user) { return Backend::IsMatched(user->userName); });
        OfferNext();
    });
    m_backend.Add(Backend::OnGetUserSavedDataSuccessEvent, this,
                  [this](const User& user, const Backend::TextMap& data, Text, Text tag) {
                      if (tag != callTag || !_currentOpponent || user->userName != _currentOpponent->userName) return;
                      m_summary = Read(data);
                      if (!m_summary) return OfferNext();
                      StartRoutine(Offer());
                  });
    // Whoever has stored nothing can't be met.
    m_backend.Add(Backend::OnGetUserSavedDataFailureEvent, this, [this](int, Text, Text tag) {
        if (tag == callTag) OfferNext();
    });
    for (auto* failure : {&Backend::OnGetUsersFailureEvent, &Backend::OnSearchUsersFailureEvent,
                          &Backend::OnNetworkFailureEvent, &Backend::OnServerErrorEvent})
        m_backend.Add(*failure, this, [this](int, Text, Text tag) {
            if (tag == callTag) MakeUp();
        });
}

void AsyncMatchMaking::FindMatch(const std::string& tag, const Rules& rules)
{
    m_tag = tag;
    m_isWanted = false;
    if (!OpponentList.empty() || !QV_AsyncMultiplayer::IsInitialized()) return OfferNext();
    QV_AsyncMultiplayer::Instance()->GetUsers(atOnce, rules, callTag);
}

void AsyncMatchMaking::FindMadeUp(const std::string& tag)
{
    m_tag = tag;
    m_isWanted = false;
    OfferMadeUp();
}

void AsyncMatchMaking::FindOpponent(const std::string& name, bool isUserName, const std::string& tag)
{
    m_tag = tag;
    m_isWanted = true;
    OpponentList.clear();
    if (!QV_AsyncMultiplayer::IsInitialized() || name.empty()) return MakeUp();
    QV_AsyncMultiplayer::Instance()->SearchUsers(name, isUserName, callTag);
}

void AsyncMatchMaking::OfferNext()
{
    if (OpponentList.empty()) return MakeUp();
    _currentOpponent = OpponentList.front();
    OpponentList.erase(OpponentList.begin());
    m_summary.reset();
    if (_currentOpponent->bIsBot || !QV_AsyncMultiplayer::IsInitialized()) {
        StartRoutine(Offer());
        return;
    }
    const std::vector<std::string> keys(std::begin(ServerSave::summaryKeys), std::end(ServerSave::summaryKeys));
    QV_AsyncMultiplayer::Instance()->GetUserSavedData(_currentOpponent->userName, keys, "latest", callTag);
}

void AsyncMatchMaking::MakeUp()
{
    OpponentList.clear();
    const bool maySendBots = RemoteSwitches::Get().LocalDummyBotsInVS != 0 || !QV_AsyncMultiplayer::IsInitialized();
    if (m_isWanted || !maySendBots) {
        _currentOpponent.reset();
        StartRoutine(Offer());
        return;
    }
    OfferMadeUp();
}

void AsyncMatchMaking::OfferMadeUp()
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
    OfferNext();
}

Routine AsyncMatchMaking::Offer()
{
    co_await NextFrame();
    if (!m_tag.empty()) MatchMakingSuccessEvent(_currentOpponent, std::exchange(m_tag, {}));
}

void AsyncMatchMaking::SendSession(const Result& result)
{
    QV_AsyncMultiplayer* backend = QV_AsyncMultiplayer::Instance();
    if (!backend || !QV_AsyncMultiplayer::IsInitialized() || result.opponent.empty()) return;
    User opponent = Instance ? Instance->CurrentOpponent() : nullptr;
    if (!opponent || opponent->userName != result.opponent) { // chosen before the game was left
        QV_User known;
        known.userName = known.name = result.opponent;
        opponent = std::make_shared<QV_User>(std::move(known));
    }
    auto revenge =
        result.revengeSession.empty() ? nullptr : backend->player->sessions.GetSession(result.revengeSession);
    if (!revenge && !result.revengeSession.empty()) { // the list hasn't come since the game began anew
        revenge = std::make_shared<QV_Session>();
        revenge->id = result.revengeSession;
        revenge->to.state = QV_Session_State::CanTakeRevenge; // else he couldn't have set out
    }
    backend->SelectOpponent(opponent, revenge, result.league, {});
    const QV_AsyncMultiplayer::Session session = backend->currentSession;
    if (!session || session->to.userName != result.opponent) return;
    session->gameType = EnumText(result.mode);
    session->result = result.isWon ? QV_Result_Type::Win : QV_Result_Type::Loss;
    session->from.score = result.isWon ? result.respect : 0.0;
    session->from.customData = result.bestCharacter;
    session->bRevengeLooping = result.mode == eVersusMode::RIVALS;
    session->bTempSession = result.mode != eVersusMode::RIVALS && RemoteSwitches::Get().VXTempSessionEnabled == 1;
    backend->SendSession(session, "pvpsession");
}
