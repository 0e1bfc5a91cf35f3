// Matches against other players' teams: finding opponents, sending results, and learning of matches against the
// player's team.
#include "backend/LeagueSource.h"
#include "backend/QV_League.h"
#include "backend/QV_Player.h"
#include "backend/QV_Session.h"
#include "backend/QV_User.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/client/Operations.h"
#include "backend/client/VXHistoryRecord.h"
#include "backend/client/VXLobby.h"
#include "backend/client/VXSession.h"
#include "backend/client/VXUser.h"
#include "engine/data/Text.h"

using Vantorix::Events::Lobby;
using Vantorix::Events::Sessions;
using Vantorix::Events::UserProfile;

// Works for a session just sent and for a record of the history, so both end up as the same type
// and can go into the same list. Each call makes a new object.
template <class Record> static std::shared_ptr<QV_Session> SessionOf(const Record& record)
{
    auto session = std::make_shared<QV_Session>();
    session->CopyFrom(record);
    return session;
}

/// Whether the user may be an opponent: somebody who plays this game, or a made-up user of any game.
static bool IsOfThisGame(const VXUser& user)
{
    // A user without the attribute is accepted as well, and case doesn't matter: "zpl" passes for
    // "ZPL". If `is_bot` isn't set, the user counts as a real one.
    const std::string game = user.Attribute("qv_game_name");
    return user.is_bot.value_or(false) || game.empty() || ::Text::EqualsIgnoringCase(game, QV_ServerLayer::QV_GameName);
}

// Connects the answers about opponents, sent matches and the history. Searches by name and the
// profile for a revenge aren't handled here: SearchBy and TakeRevenge pass callbacks of their own
// with the request.
void QV_AsyncMultiplayer::RegisterVersusHandlers()
{
    m_backend.Add(Lobby::OnRandomOppnsFound, this, [this](const std::vector<std::shared_ptr<VXUser>>& users, Tag tag) {
        std::vector<User> found;
        for (const std::shared_ptr<VXUser>& user : users)
            if (IsOfThisGame(*user)) found.push_back(QV_User::Create(*user));
        // If the servers found nobody, the previous opponents stay and are given to the listeners
        // again. If they found users, but none of this game, the list becomes empty.
        // SelectOpponent looks up names in this list.
        if (!users.empty()) matchMakingUsers = std::move(found);
        OnSuccess(tag);
        OnGetUsersSuccessEvent(matchMakingUsers, tag);
    });
    ListenForFailure(Lobby::OnRandomOppnSearchFailed, OnGetUsersFailureEvent);

    m_backend.Add(Sessions::OnNewCompletedSessionSent, this,
                  [this](const std::shared_ptr<VXSession>& sent, const std::shared_ptr<VXUser>&, SessionResult, bool,
                         Tag tag) { OnSessionSent(SessionOf(*sent), tag); });
    ListenForFailure(Sessions::OnNewCompletedSessionFailed, OnSendSessionFailureEvent);

    m_backend.Add(
        UserProfile::OnHistoryRetrieved, this,
        [this](const std::shared_ptr<VXUser>& user, const std::vector<VXHistoryRecord>& records, int64_t, Tag tag) {
            // The request is settled whoever the history belongs to. The records are dropped if
            // the player is gone by now or the history is another user's.
            OnSuccess(tag);
            if (player && IsMatched(*user)) ReceiveSessions(records, tag);
        });
    ListenForFailure(UserProfile::OnHistoryRequestFailed, OnGetSessionsFailureEvent);
}

// --- By name

void QV_AsyncMultiplayer::SearchUsers(Text searched, bool isUserName, Tag tag, bool isBeginning)
{
    if (searched.empty()) return;
    // always begins with a search operator ("~=" or "="), so that one which the player has typed has no effect
    const std::string wanted = (isBeginning ? "~=" : "=") + searched;
    SearchBy(isUserName ? std::vector{"username"} : std::vector{"name", "username", "first_name"}, wanted, tag);
}

/// Searches for users by the first attribute. If nobody is found, searches by the next one, and so on.
void QV_AsyncMultiplayer::SearchBy(std::vector<const char*> attributes, Text wanted, Tag tag)
{
    // The query must be built before the attribute is erased. The list must have at least one
    // attribute; the callback checks this before it calls SearchBy again.
    const TextMap query = {{attributes.front(), wanted}};
    attributes.erase(attributes.begin());
    const auto take = [this, attributes, wanted = wanted,
                       tag = tag](const std::vector<std::shared_ptr<VXUser>>& users) {
        std::vector<User> found;
        for (const std::shared_ptr<VXUser>& user : users)
            if (IsOfThisGame(*user)) found.push_back(QV_User::Create(*user));
        // Users of other games don't count as found, so the next attribute is tried. OnSuccess is
        // called only at the end of the chain: if just "first_name" matches, three requests are
        // sent, but one success is reported.
        if (found.empty() && !attributes.empty()) return SearchBy(attributes, wanted, tag);
        OnSuccess(tag);
        OnSearchUsersSuccessEvent(found, tag);
    };
    Search(query, Bind(this, take), OnSearchUsersFailureEvent, tag);
}

// --- An opponent

void QV_AsyncMultiplayer::GetUsers(int limit, const TextMap& customQueries, Tag tag)
{
    if (!HasPlayer()) return;
    // `delta`: by how many levels the opponents may differ from the player; `epsilon`: sent too, but ignored by the
    // servers
    constexpr float delta = 3.0f, epsilon = 5.0f;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        currentPlayerUser->FindRandomOpponents(LobbyFilter::LEVEL, delta, epsilon, limit, false, false, customQueries,
                                               tag);
}

// Prepares `currentSession` without a request and answers at once with one of the two events.
// Without a player, or if the opponent is null, nameless or the player, it reports failure and the
// earlier session stays. `revenge` and `league` may be null; the league's id and name are copied,
// and the pointer isn't kept.
void QV_AsyncMultiplayer::SelectOpponent(const User& opponent, const Session& revenge, const QV_League* league, Tag tag)
{
    const bool isSomebody = opponent && !opponent->userName.empty() && player && !IsMatched(opponent->userName);
    if (!isSomebody) return OnOpponentSelectedFailureEvent(0, "Opps Something Went Wrong!", tag);
    currentSession = std::make_shared<QV_Session>();
    currentSession->userName = player->userName;
    currentSession->from.CopyFrom(*player);
    currentSession->to.CopyFrom(*opponent);
    if (league) {
        currentSession->leagueId = league->id;
        currentSession->leagueName = league->name;
    }
    if (revenge) {
        // The sides are swapped: whoever was `to` in the first match is `from` in the revenge, so
        // each side takes the state it had on the other side.
        currentSession->from.state = revenge->to.state;
        currentSession->to.state = revenge->from.state;
        currentSession->revengeSessionId = revenge->id;
        currentSession->gameType = revenge->gameType;
        currentSession->bRevengeLooping = revenge->bRevengeLooping;
    }
    OnOpponentSelectedSuccessEvent(currentSession, opponent, tag);
}

void QV_AsyncMultiplayer::SelectOpponent(Text oppnName, const QV_League* league, Tag tag)
{
    if (oppnName.empty()) return;
    const auto found = std::ranges::find(matchMakingUsers, oppnName, [](const User& user) { return user->userName; });
    // A name that isn't among the found opponents still works: the user is then made from the name
    // alone.
    SelectOpponent(found == matchMakingUsers.end() ? QV_User::Create(oppnName) : *found, nullptr, league, tag);
}

/// Fetches the opponent's record, and then prepares the revenge. Does nothing if the player has chosen another opponent
/// in the meantime. `bRevengeLooping`: whether the loser of this revenge may take revenge in turn.
void QV_AsyncMultiplayer::TakeRevenge(const Session& revenge, bool bRevengeLooping, Tag given)
{
    const std::string opponent = revenge->OppnInfo().userName;
    if (!player || IsMatched(opponent)) return;
    m_revenge = revenge;
    // `m_revenge` and `revenge` point to the same session, so this also changes the caller's
    // object. SelectOpponent later copies the flag from it.
    m_revenge->bRevengeLooping = bRevengeLooping;
    const ReplyTag tag = given.empty() ? given.Named(revenge->id) : given;
    const auto meet = [this, revenge, tag](const User& user) {
        // Compares pointers, not ids. If the player chooses A and then B, `m_revenge` is B: A's
        // answer ends here and B's goes on.
        if (m_revenge != revenge) return;
        // Cleared before SelectOpponent raises its event, since a listener may start another
        // revenge there, which would otherwise be wiped out.
        m_revenge = nullptr;
        SelectOpponent(user, revenge, LeagueSource::Current().leagues.GetLeague(revenge->leagueId).get(), tag);
    };
    const auto fail = [this, revenge, tag] {
        if (m_revenge != revenge) return;
        m_revenge = nullptr;
        OnOpponentSelectedFailureEvent(0, "E_NO_PROFILE", tag);
    };
    GetProfile(opponent, tag.Either(OnGetProfileSuccessEvent, Bind(this, meet), Bind(this, fail)));
}

// --- The match

void QV_AsyncMultiplayer::SendSession(const Session& session, Tag tag, Text once)
{
    if (!HasPlayer() || !session || session->result == QV_Result_Type::None || session->to.userName.empty()) return;
    const BusyCount::Gate gate = InitialCheck(tag);
    if (!gate || IsMatched(session->to.userName)) return;
    // the backend doesn't know the leagues of the packaged calendar
    if (!LeagueSource::Current().IsServed(session->leagueId)) session->leagueId.clear();
    // The session is shared with the caller, who will also see the states set here and a league id
    // cleared above.
    session->SetStatesByResult();
    // Indexed by the number of QV_Result_Type: Loss is 2, and results[2] is LOSS. The first TIE
    // only holds the place of None, which has been turned away above. Max must not get here, as it
    // would read past the end.
    const SessionResult results[] = {SessionResult::TIE, SessionResult::WIN, SessionResult::LOSS, SessionResult::TIE};
    VXSession::NewCompletedSession({.sender = currentPlayerUser,
                                    .oppn = GetUser(session->to.userName),
                                    .result = results[static_cast<size_t>(session->result)],
                                    .league_id = session->leagueId,
                                    .my_score = session->from.score,
                                    .oppn_score = session->to.score,
                                    .temp_sess = session->bTempSession,
                                    .custom_attribs = session->CustomAttributes(),
                                    .once = once},
                                   tag);
}

void QV_AsyncMultiplayer::OnSessionSent(const Session& session, Tag tag)
{
    OnSuccess(tag);
    // The player may be gone by the time the answer comes; then no event is raised.
    if (!player) return;
    player->profileScores->CopyFrom(*currentPlayerUser);
    // A temporary session isn't added to the player's list, and listeners get -1 instead of 0.
    if (session->bTempSession) return OnSendSessionSuccessEvent(session, -1, tag);
    player->sessions.AddSession(session);
    player->sessions.CheckForRevengeTaken();
    OnSendSessionSuccessEvent(session, 0, tag);
}

// Asks for the latest sessions first, at most `limit`. The answer goes through OnHistoryRetrieved
// to ReceiveSessions.
void QV_AsyncMultiplayer::GetSessions(int limit, Tag tag)
{
    if (!HasPlayer()) return;
    if (const BusyCount::Gate gate = InitialCheck(tag))
        currentPlayerUser->FetchHistory(0, limit, SortOrder::SORT_DESC, tag);
}

// Needs a player, which the handler checks before the call.
void QV_AsyncMultiplayer::ReceiveSessions(const std::vector<VXHistoryRecord>& records, Tag tag)
{
    std::vector<Session> recent;
    for (const VXHistoryRecord& record : records) {
        const Session session = SessionOf(record);
        if (player->sessions.AddSession(session)) recent.push_back(session);
    }
    // Runs once after the loop, since a match and the revenge for it may be in the same answer, in
    // either order.
    player->sessions.CheckForRevengeTaken();
    OnGetSessionsSuccessEvent(player->sessions, recent, tag);
}
