/*
 * Turns matches between two players into the backend's attributes and back, and decides who may
 * take revenge. One list of attributes serves both directions: a writer collects them as texts,
 * and a reader puts received ones into the session. A session is filled from a live match or a
 * history record, whose players are sorted into the one who started and the other.
 * SetStatesByResult sets the revenge states of a finished match, and the collection later closes
 * earlier matches that a revenge has answered.
 */
#include "backend/QV_Session.h"

#include "backend/QV_Account.h"
#include "backend/async/UserNameRules.h"
#include "backend/client/VXHistoryRecord.h"
#include "backend/client/VXSession.h"
#include "backend/client/VXUser.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Text.h"

#include <algorithm>
#include <iterator>

using enum QV_Session_State;

// --- Attributes

namespace {

/// Calls `use` with each attribute's name and value, in the order that the backend's other clients use.
template <class Session, class Use> void EachAttribute(Session& session, Use use)
{
    // An attribute listed here is both written and read, so its name must stay the same for stored
    // sessions to remain readable. The overload of `use` is picked by the member's type.
    use("revengeSessionId", session.revengeSessionId);
    for (auto* side : {&session.from, &session.to}) {
        // The starter's attributes begin with "user_" and the other player's with "oppn_",
        // whichever of them is the local player.
        const std::string who = side == &session.from ? "user_" : "oppn_";
        use(who + "gameData", side->gameData);
        use(who + "profileScores", side->profileScores);
        use(who + "customData", side->customData);
    }
    use("revengeLooping", session.bRevengeLooping);
    use("gameType", session.gameType);
    use("leagueName", session.leagueName);
    use("leagueId", session.leagueId);
    use("group", session.group);
    use("customData", session.customData);
    use("from_state", session.from.state);
    use("to_state", session.to.state);
    use("winner", session.winner);
    use("fromPicUrl", session.from.picUrl);
    use("toPicUrl", session.to.picUrl);
}

// Empty texts, empty tables and false flags are left out; states and scores are written even with
// default values.
struct Writer
{
    QV_Session::Texts& written;

    void operator()(const std::string& name, const std::string& value) const
    {
        if (!value.empty()) written[name] = value;
    }
    void operator()(const std::string& name, bool value) const
    {
        if (value) written[name] = "1";
    }
    void operator()(const std::string& name, QV_Session_State value) const
    {
        written[name] = std::to_string(static_cast<int>(value));
    }
    void operator()(const std::string& name, const QV_ProfileScores& scores) const
    {
        // Works on a copy, so that the session itself keeps the location.
        QV_ProfileScores shown = scores;
        shown.latitude = shown.longitude = 0.0; // other players mustn't learn where the player lives
        written[name] = ToJson(shown).Write();
    }
    void operator()(const std::string& name, const QV_Session::Texts& data) const
    {
        if (data.empty()) return;
        written[name] = Json(Json::Members{{"type", "QV_Async.QV_GameData"}, {"attribs", ToJson(data)}}).Write();
    }
};

// The counterpart of Writer. A missing attribute leaves the member as it was, so values set before
// reading serve as defaults.
struct Reader
{
    const Json& custom;

    void operator()(const std::string& name, std::string& value) const { value = custom[name].Text(value); }
    void operator()(const std::string& name, bool& value) const
    {
        // A flag that was sent with a text other than "1" becomes false; only a missing one keeps
        // its value.
        if (custom.Has(name)) value = custom[name].Text() == "1";
    }
    void operator()(const std::string& name, QV_Session_State& value) const
    {
        const std::string& text = custom[name].Text();
        const std::optional<int> number = Text::ToInt(text);
        // States may arrive as numbers or as names. A number out of range, such as -1, is ignored
        // and not tried as a name.
        if (number && *number >= 0 && *number < static_cast<int>(Max)) value = static_cast<QV_Session_State>(*number);
        if (!number) value = EnumFrom<QV_Session_State>(text).value_or(value);
    }
    void operator()(const std::string& name, QV_ProfileScores& scores) const
    {
        // The attribute is a text that itself contains JSON, hence the second parsing. If that
        // fails, the scores stay unchanged.
        if (const Result<Json> sent = Json::Parse(custom[name].Text())) (void)FromJson(*sent, scores);
    }
    void operator()(const std::string& name, QV_Session::Texts& data) const
    {
        if (const Result<Json> sent = Json::Parse(custom[name].Text())) (void)FromJson((*sent)["attribs"], data);
    }
};

}

QV_Session::Texts QV_Session::CustomAttributes() const
{
    Texts written;
    EachAttribute(*this, Writer{written});
    return written;
}

void QV_Session::Populate(const Json& custom) { EachAttribute(*this, Reader{custom}); }

// --- One match

bool QV_Session::IsFrom(const std::string& name) const { return UserNameRules::IsMatched(from.userName, name); }

bool QV_Session::IsRevengeTaken() const
{
    return !revengeSessionId.empty() && (from.state == RevengeTaken || to.state == RevengeTaken);
}

void QV_SessionUserInfo::CopyFrom(const QV_Account& account)
{
    userName = account.userName;
    name = account.name;
    picUrl = account.picUrl;
    bIsBot = account.bIsBot;
    gameData = account.gameData;
    // An account may lack scores; the names are set afterwards in either case, so that they match
    // the account.
    if (account.profileScores) profileScores = *account.profileScores;
    profileScores.userName = userName;
    profileScores.name = name;
}

void QV_SessionUserInfo::CopyFrom(const VXUser& user)
{
    // The detour through an account makes both sources fill the same members by the same rules.
    QV_Account account;
    account.CopyFrom(user);
    CopyFrom(account);
}

void QV_Session::CopyFrom(const VXSession& session)
{
    id = session.sess_id;
    updatedOn = session.start_time_timestamp;
    leagueId = session.league_id;
    bTempSession = session.sess_attribs.Has("temp_sess");
    // The owner is held weakly. If it is gone, `userName` and `result` keep their earlier values.
    const std::shared_ptr<VXUser> owner = session.user.lock();
    if (owner) userName = owner->UserName();
    for (const VXSession::Member& member : session.users) {
        const bool isInitiator = member.user == session.current_initiator;
        QV_SessionUserInfo& side = isInitiator ? from : to;
        side.CopyFrom(*member.user);
        side.score = member.round_score.score;
        // Attributes are taken from the initiator's data alone, which describes both sides.
        if (isInitiator) Populate(member.round_score.extra);
        const SessionResult has = member.round_score.result;
        if (has == SessionResult::WIN) winner = side.userName;
        if (member.user == owner)
            result = has == SessionResult::WIN    ? QV_Result_Type::Win
                     : has == SessionResult::LOSS ? QV_Result_Type::Loss
                                                  : QV_Result_Type::Tie;
    }
}

void QV_Session::CopyFrom(const VXHistoryRecord& record)
{
    const bool isBegunByOwner = record.creator == record.owner;
    id = record.sess_id;
    updatedOn = record.start_time_timestamp;
    leagueId = record.league_id;
    userName = record.owner->UserName();
    // `from` is the one who started the match, so the owner's place depends on who created it.
    QV_SessionUserInfo& own = isBegunByOwner ? from : to;
    QV_SessionUserInfo& other = isBegunByOwner ? to : from;
    own.CopyFrom(*record.owner);
    other.CopyFrom(*record.oppn);
    // Negative scores become 0.
    own.score = std::max(record.my_score, 0.0);
    other.score = std::max(record.oppn_score, 0.0);
    // Reads the creator's data, whichever side that is. It comes after both accounts are copied,
    // so that stored states and pictures replace the account's values.
    Populate(isBegunByOwner ? record.my_custom_data : record.oppn_custom_data);
    const std::string first = Text::ToUpper(record.result.substr(0, 1)); // the backend writes results in lower case
    // "win" becomes "Win", the name of the enum's value. An empty or unknown result counts as a
    // tie.
    result = EnumFrom<QV_Result_Type>(first + record.result.substr(first.size())).value_or(QV_Result_Type::Tie);
    if (result == QV_Result_Type::Win) winner = own.userName;
    if (result == QV_Result_Type::Loss) winner = other.userName;
}

void QV_Session::SetStatesByResult()
{
    // The result is taken as that of `from`, so this fits only sessions that the local player has
    // started.
    const bool isWon = result == QV_Result_Type::Win, isLost = result == QV_Result_Type::Loss;
    if (isWon) winner = from.userName;
    if (isLost) winner = to.userName;
    const QV_Session_State before = from.state;
    const auto become = [this](QV_Session_State own, QV_Session_State others) {
        from.state = own;
        to.state = others;
    };
    if (!isWon && !isLost) return become(QV_Session_State::CannotTakeRevenge, QV_Session_State::CannotTakeRevenge);
    // A first match: if `from` wins, the other player may take revenge; if `from` loses, nobody
    // may, since `from` chose the fight.
    if (before == QV_Session_State::None)
        return become(QV_Session_State::CannotTakeRevenge,
                      isWon ? QV_Session_State::CanTakeRevenge : QV_Session_State::CannotTakeRevenge);
    if (before != QV_Session_State::CanTakeRevenge) return;
    // Here `from` was taking revenge. With looping, a successful revenge hands the right to the
    // other player; otherwise, and after a lost revenge, the matter is closed for both.
    if (isWon && bRevengeLooping) return become(QV_Session_State::None, QV_Session_State::CanTakeRevenge);
    become(QV_Session_State::RevengeTaken, QV_Session_State::RevengeTaken);
}

// --- All matches

bool QV_Sessions::AddSession(const Session& session)
{
    const auto known = std::ranges::find(sessionList, session->id, [](const Session& each) { return each->id; });
    if (known != sessionList.end()) {
        **known = *session;
        return false;
    }
    // Finds the first session that isn't newer. With times 30, 20, 10, a new session of time 20
    // goes before the old 20.
    const auto older =
        std::ranges::find_if(sessionList, [&](const Session& each) { return each->updatedOn <= session->updatedOn; });
    sessionList.insert(older, session);
    return true;
}

QV_Sessions::Session QV_Sessions::GetSession(const std::string& id) const
{
    const auto found = std::ranges::find(sessionList, id, [](const Session& each) { return each->id; });
    // An empty id finds nothing, even if a listed session has no id yet. CheckForRevengeTaken
    // relies on this for sessions that aren't revenges.
    return id.empty() || found == sessionList.end() ? nullptr : *found;
}

std::vector<QV_Sessions::Session> QV_Sessions::GetOpenRevenges(const std::string& gameType) const
{
    std::vector<Session> open;
    std::ranges::copy_if(sessionList, std::back_inserter(open), [&](const Session& session) {
        return session->gameType == gameType && session->CanTakeRevenge();
    });
    return open;
}

void QV_Sessions::CheckForRevengeTaken()
{
    // AddSession replaces states along with the rest, so this must run again after sessions were
    // updated. Closing both sides makes CanTakeRevenge false for the earlier match.
    for (const Session& session : sessionList)
        if (session->bRevengeLooping || session->IsRevengeTaken())
            if (const Session answered = GetSession(session->revengeSessionId))
                answered->from.state = answered->to.state = RevengeTakenAgainst;
}
