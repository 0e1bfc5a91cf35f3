/*
 * Turns the backend's replies and notifications into sessions, and sends the requests that change
 * them. A request takes its path from the acting user. Where local data changes, this happens only
 * in the function that reads the reply, which holds shared pointers to the session or user it
 * needs until then. Sessions are found by their id in a user's active_sessions, so creating,
 * joining, challenging and closing also change that map. In challenges read from a notice and in
 * finished matches, the user's own entry comes first in the list of members, and later steps count
 * on that order.
 */
#include "backend/client/VXSession.h"

#include "backend/client/Reply.h"
#include "backend/client/Request.h"
#include "backend/client/VXException.h"
#include "backend/client/VXHistoryRecord.h"
#include "backend/client/VXNotificationMessage.h"
#include "backend/client/VXUser.h"
#include "engine/data/Text.h"

#include <algorithm>
#include <set>

using Vantorix::Events::Sessions;

SessionScore SessionScore::Read(const Json& json)
{
    return {.xp = json["xp"].Int(), .rp = json["rp"].Int(), .hp = json["hp"].Int(), .score = json["score"].Float()};
}

// Upper and lower case don't matter: "win" and "WIN" both give WIN. A text that names no result,
// such as an empty one, counts as a TIE.
static SessionResult ResultOf(const std::string& text)
{
    return EnumFrom<SessionResult>(Text::ToUpper(text)).value_or(SessionResult::TIE);
}

// Gives the same match as the other player sees it: a WIN becomes a LOSS and the reverse, while a
// TIE stays a TIE.
static SessionResult OppositeOf(SessionResult result)
{
    return result == SessionResult::WIN    ? SessionResult::LOSS
           : result == SessionResult::LOSS ? SessionResult::WIN
                                           : SessionResult::TIE;
}

// --- Reading the backend's replies

std::shared_ptr<VXSession> VXSession::Read(const Json& json, VXUser& user)
{
    auto session = std::make_shared<VXSession>();
    session->sess_id = Reply::Need(json, "sess_id").Text();
    // Must be set before update(), which locks this pointer to recognise the owner among the
    // members.
    session->user = user.shared_from_this();
    session->update(json);
    return session;
}

// Compares the attribute that belongs to the wanted user's mode: for the mode "fb", a member's
// "fbid" must equal the wanted id. The result points into the vector of members, so it mustn't be
// used after a member has been added.
VXSession::Member* VXSession::find_user_with_id(const VXUser& wanted)
{
    const std::string attribute = VXUser::getModeForService(wanted.mode);
    const auto found = std::ranges::find_if(
        users, [&](const Member& member) { return member.user->Attribute(attribute) == wanted.id; });
    return found == users.end() ? nullptr : &*found;
}

// Merges a reply into the session. The two flags, the league and the attributes keep their values
// if the reply doesn't contain them, but both times are read without such a fallback. Members are
// added or changed here, never removed.
void VXSession::update(const Json& data)
{
    has_rounds = data["has_rounds"].Bool(has_rounds);
    is_turn_based = data["is_turn_based"].Bool(is_turn_based);
    if (data.Has("league_id")) league_id = Reply::Text(data["league_id"]);
    start_time_timestamp = data["start_time_timestamp"].Int64();
    end_time_timestamp = data["end_time_timestamp"].Int64();
    for (const auto& [name, value] : data["attribs"].AllMembers()) attribs[name] = Reply::Text(value);

    const std::shared_ptr<VXUser> owner = user.lock();
    for (const Json& one : data["users"].AllItems()) {
        std::shared_ptr<VXUser> read = VXUser::Make();
        read->update_attribs(one);
        // Puts the owner's own object into the list instead of the one just read, so that later
        // changes to the owner show in the session too.
        if (owner && owner->Equals(*read)) read = owner;
        auto known = std::ranges::find(users, read, &Member::user);
        Member& member = known == users.end() ? users.emplace_back(Member{.user = read}) : *known;
        member.state = one["state"].Text("unknown");
    }
    // Finds the member with these attributes. Only those that identify an account are compared, since the others may
    // have changed.
    const auto memberOf = [&](const Json& attributes) {
        Json known = Json::Object();
        for (const std::string& name : VXUser::ID_ATTRS())
            if (attributes.Has(name)) known.Set(name, attributes[name]);
        const std::shared_ptr<VXUser> who = VXUser::Make();
        who->update_attribs(Json::Members{{"attribs", known}});
        return std::ranges::find_if(users, [&](const Member& member) { return member.user->Equals(*who); });
    };
    // The user's attributes lie directly under "user" here. A score whose user matches no member
    // is dropped.
    for (const Json& score : data["session_scores"].AllItems())
        if (const auto member = memberOf(score["user"]); member != users.end())
            member->session_score = SessionScore::Read(score);
    for (const Json& score : data["round_scores"].AllItems()) {
        // In round scores the attributes lie one level deeper than in session scores, under
        // "attribs".
        const auto member = memberOf(score["user"]["attribs"]);
        if (member == users.end()) continue;
        // Replaces the whole round score, so values stored in its extra field before are gone
        // afterwards.
        member->round_score = {SessionScore::Read(score), ResultOf(score["result"].Text())};
        if (score["user"]["creator"].Bool()) current_initiator = member->user;
    }
}

// Moves the "play" state. The old holder is set to "waiting" before the check for the next user,
// so a user who keeps the turn ends with "play" again. With A at "play" and B at "waiting",
// passing to B gives A "waiting" and B "play". Other states, such as "game_over", change only for
// the next user.
void VXSession::PassTurnTo(const VXUser& next)
{
    for (Member& member : users) {
        if (member.state == "play") member.state = "waiting";
        if (member.user->Equals(next)) member.state = "play";
    }
}

// --- Requests

std::vector<std::string> VXSession::PathOf(const VXUser& who) const { return {sess_id, who.mode, who.id}; }

void VXSession::Create(const User& owner, const Texts& attribs, bool turn_based, bool auto_switch_turn,
                       const std::optional<std::string>& league_id, const ReplyTag& tag)
{
    Request request(Sessions::create, owner->Path(), tag);
    request.Add("turn_based", turn_based).Add("has_rounds", true).Add("auto_switch_turn", auto_switch_turn);
    if (league_id) request.Add("league_id", *league_id);
    request.Add(attribs, "attrib:").Execute([owner](const Json& reply) {
        const std::shared_ptr<VXSession> session = Read(Reply::Need(reply, "session"), *owner);
        // Replaces the entry if the owner already has a session with this id.
        owner->active_sessions[session->sess_id] = session;
        return std::tuple(owner, session->sess_id, session);
    });
}

void VXSession::UpdateAttribs(const VXUser& sender, const Texts& sent, bool send_notification, const ReplyTag& tag)
{
    Request(Sessions::updateAttribs, PathOf(sender), tag)
        .AddIfSet("send_notification", send_notification)
        .Add(sent, "attrib:")
        .Execute([self = shared_from_this(), sent](const Json&) {
            // The attributes are stored only now that the backend has answered. Names that weren't
            // sent keep their values.
            for (const auto& [name, value] : sent) self->attribs[name] = value;
            return self;
        });
}

void VXSession::JoinSession(const User& who, const ReplyTag& tag)
{
    Request(Sessions::join, PathOf(*who), tag).Execute([self = shared_from_this(), who](const Json& reply) {
        // A reply without a session changes nothing, neither this object nor the user's map.
        if (reply["session"].IsNull()) return;
        self->update(reply["session"]);
        // If the user already has a session object under this id, try_emplace keeps that one and
        // doesn't put this one in its place.
        who->active_sessions.try_emplace(self->sess_id, self);
    });
}

// Changes no local data: the session stays in active_sessions, and the member stays in the list.
void VXSession::LeaveSession(const VXUser& who, const ReplyTag& tag)
{
    Request(Sessions::leave, PathOf(who), tag).Execute();
}

void VXSession::PostAction(const VXUser& who, const Action& action, const ReplyTag& tag)
{
    Request request(Sessions::act, PathOf(who), tag);
    request.Add("action", action.name);
    // Tests whether there is a score, not whether it differs from zero, so a score of 0 is sent
    // too.
    if (action.score) request.Add("score", *action.score);
    request.AddIfAny("result", action.result).Add("switch_turn", action.switch_turn);
    request.Add("send_notification", action.send_notification).Add(action.custom_data, "custom:");
    request.Execute([self = shared_from_this(), action](const Json& reply) {
        // Stays null if the reply names no next user. The members' states are then left alone, and
        // the receiver of the result has to expect the null pointer.
        std::shared_ptr<VXUser> next;
        if (!reply["next_turn"].IsNull()) {
            next = VXUser::Make();
            next->update_attribs(reply["next_turn"]);
            self->PassTurnTo(*next);
        }
        return std::tuple(action.name, next, ToJson(action.custom_data));
    });
}

void VXSession::SwitchTurn(const VXUser& who, const User& next, const ReplyTag& tag)
{
    Request request(Sessions::switchTurn, PathOf(who), tag);
    if (next) request.Add(*next, "next:");
    request.Execute([self = shared_from_this(), next](const Json& reply) {
        // If the caller named a user, that very object gets the attributes from the reply.
        // Otherwise the reply alone tells who is next, and a new user is made for it.
        const std::shared_ptr<VXUser> player = next ? next : VXUser::Make();
        player->update_attribs(Reply::Need(reply, "next"));
        self->PassTurnTo(*player);
        return std::tuple(self, player);
    });
}

void VXSession::Close(const User& who, const ReplyTag& tag)
{
    Request(Sessions::close, PathOf(*who), tag).Execute([self = shared_from_this(), who](const Json&) {
        // The map may have held the last other pointer to the session; the captured one keeps it
        // alive, so it can still be returned.
        who->active_sessions.erase(self->sess_id);
        return self;
    });
}

// Closes several sessions with one request, some of which the backend may refuse. The reply lists
// only the failures, so the closed ones are worked out as those asked for minus those refused. An
// id given twice is reported once: for "a", "b", "a" with "b" refused, the result is "a" as closed
// and "b" with its error. Refused sessions stay in the user's map.
void VXSession::BulkClose(const User& who, const std::vector<std::string>& sess_ids, const ReplyTag& tag)
{
    Request(Sessions::closeSeveral, who->Path(), tag)
        .Add("sessions", ToJson(sess_ids))
        .Execute([who, sess_ids](const Json& reply) {
            std::vector<std::pair<std::string, VXException>> refused;
            for (const Json& one : reply["failed_requests"].AllItems()) {
                const Json& error = Reply::Need(one, "error");
                refused.emplace_back(
                    one["sess_id"].Text(),
                    VXException{error["code"].Int(), error["code_str"].Text(), error["message"].Text(), {}, {}});
            }
            std::vector<std::string> closed;
            for (const std::string& id : sess_ids) {
                const bool isRefused = std::ranges::any_of(refused, [&](const auto& one) { return one.first == id; });
                if (isRefused || std::ranges::count(closed, id) > 0) continue;
                closed.push_back(id);
                who->active_sessions.erase(id);
            }
            return std::tuple(std::move(closed), std::move(refused));
        });
}

// --- Challenges

/// Returns the session's entry for a user, and adds one if there is none.
VXSession::Member& VXSession::MemberOf(const User& who)
{
    Member* known = find_user_with_id(*who);
    // Adding an entry may move the others in memory, so a reference from an earlier call mustn't
    // be used after this one has added a member.
    return known ? *known : users.emplace_back(Member{.user = who});
}

/// Reads a score, which may be a number, a member of an object, or a text with JSON.
static float SessionScoreIn(const Json& told)
{
    // An object such as {"score": "12.5"} gives 12.5, and so does the bare text "12.5". A text
    // that isn't a number gives 0.
    const Json& score = told.IsObject() ? told["score"] : told;
    return score.IsText() ? static_cast<float>(Text::ToDouble(score.Text()).value_or(0.0)) : score.Float();
}

/// Reads the states and scores of both players from a reply.
void VXSession::ReadChallenge(const Json& told, const User& oppn)
{
    const User owner = user.lock();
    // The owner comes before the opponent, so in a new session the owner becomes the first entry
    // and the opponent the last. ReadNotice depends on this order.
    for (const auto& [side, who] : {std::pair("you", owner), {"oppn", oppn}}) {
        Member& member = MemberOf(who);
        // States and round scores are changed only if the reply has a value for that side, so a
        // partial reply keeps what was known.
        if (const Json& state = told["states"][side]; !state.IsNull()) member.state = state.Text();
        if (const Json& score = told["score"][side]; !score.IsNull()) member.round_score.score = score.Float();
        const Json& scores = told["sess_scores"][side];
        if (scores.IsObject()) member.session_score = SessionScore::Read(scores);
        // Sets the score again after an object has been read, because SessionScore::Read doesn't
        // convert a score given as text, and a plain score has no object to read.
        member.session_score.score = SessionScoreIn(scores);
    }
    // The custom values go with the owner's round. In a notification, ReadScoreNotice stores the
    // other player's values with the opponent instead.
    for (const auto& [name, value] : told["custom"].AllMembers()) MemberOf(owner).round_score.extra.Set(name, value);
}

// Builds what a challenge and the answer to it have in common; only the operation and the path
// differ. The opponent is dereferenced here and so mustn't be null.
template <class Operation> static auto ChallengeRequest(const Operation& operation, std::vector<std::string> path,
                                                        const VXSession::Challenge& challenge, const ReplyTag& tag)
{
    Request request(operation, std::move(path), tag);
    request.Add(*challenge.oppn, "oppn:").Add("score", challenge.score);
    request.AddIfSet("send_notification", challenge.generate_notification).Add(challenge.custom_attribs, "custom:");
    return request;
}

void VXSession::NewChallenge(const User& sender, const Challenge& challenge, const ReplyTag& tag)
{
    ChallengeRequest(Sessions::challenge, sender->Path(), challenge, tag)
        .Execute([sender, oppn = challenge.oppn, score = challenge.score](const Json& reply) {
            const std::string id = Reply::Need(reply, "sess_id").Text();
            // Refers to the map's own slot, so a session made below is stored at once. If the id
            // is known already, its session object is reused, and other holders of it see the new
            // scores.
            std::shared_ptr<VXSession>& session = sender->active_sessions[id];
            if (!session) session = std::make_shared<VXSession>();
            session->sess_id = id;
            session->user = sender;
            session->ReadChallenge(reply, oppn);
            // Comes after ReadChallenge, so the score that was sent wins over one in the reply.
            session->MemberOf(sender).round_score.score = score;
            sender->profile_scores.set(Reply::Need(reply, "your_profile_scores"));
            return std::tuple(session, sender);
        });
}

void VXSession::ReplyChallenge(const Challenge& reply, const ReplyTag& tag)
{
    const User sender = user.lock();
    // The session holds its user only weakly. If the user is gone there is no path to send to, so
    // the method ends without a request.
    if (!sender) return;
    ChallengeRequest(Sessions::replyChallenge, PathOf(*sender), reply, tag)
        .Execute([self = shared_from_this(), sender, oppn = reply.oppn](const Json& told) {
            self->ReadChallenge(told, oppn);
            sender->profile_scores.set(Reply::Need(told, "your_profile_scores"));
            return std::tuple(self, sender, Reply::Need(told, "result").Text());
        });
}

/// Fields that the backend writes into a notification about a challenge. All other fields come from the opponent's
/// game.
static const std::set<std::string> ofChallenges = {"sess_scores", "time_str", "sessid", "from",
                                                   "timestamp",   "states",   "score",  "result"};

void VXSession::ReadScoreNotice(const Json& told)
{
    const User oppn = VXUser::ReadFlat(told["from"]);
    ReadChallenge(told, oppn);
    RoundScore& sent = MemberOf(oppn).round_score;
    // In a notification the score is a single value that belongs to the opponent, whereas a reply
    // has one for each side. It is therefore set here, after ReadChallenge has looked for the
    // sides.
    sent.score = told["score"].Float();
    // Names are compared in lower case but stored as they were sent: "Time_Str" is skipped, while
    // "Level" is kept as "Level".
    for (const auto& [name, value] : told.AllMembers())
        if (!ofChallenges.contains(Text::ToLower(name))) sent.extra.Set(name, value);
}

std::shared_ptr<VXSession> VXSession::ReadNotice(const Json& told, const User& receiver, bool isAnswer)
{
    auto session = std::make_shared<VXSession>();
    session->sess_id = Reply::Need(told, "sessid").Text();
    session->user = receiver;
    session->start_time_timestamp = told["timestamp"].Int64();
    session->ReadScoreNotice(told);
    // Relies on ReadChallenge having added the receiver first and the opponent second.
    Member &own = session->users.front(), &other = session->users.back();
    // An answer goes to the user who made the challenge, so the receiver started the match then;
    // otherwise the opponent did.
    session->current_initiator = isAnswer ? receiver : other.user;
    if (isAnswer) own.round_score.result = ResultOf(told["result"].Text());
    // The told result is the receiver's: "win" gives the receiver WIN and the opponent LOSS. A new
    // challenge has no result yet, so both stay at TIE.
    other.round_score.result = OppositeOf(own.round_score.result);
    return session;
}

void VXSession::ApplyNotification(const VXNotificationMessage& message)
{
    using enum VXMsgType;
    const Json& told = message.custom_attrs;
    const std::string id = told["sessid"].Text();
    const User& receiver = message.receiver;
    if (!receiver || id.empty()) return;
    const auto known = receiver->active_sessions.find(id);
    // Null if the receiver doesn't know the session. Only a new challenge creates one then; other
    // notifications about unknown sessions are ignored.
    std::shared_ptr<VXSession> session = known == receiver->active_sessions.end() ? nullptr : known->second;
    if (message.type == MSG_TYPE_NEW_CHALLENGE) {
        if (session)
            session->ReadScoreNotice(told); // the user was challenged again in a known session
        else
            receiver->active_sessions[id] = ReadNotice(told, receiver, false);
    } else if (session && message.type == MSG_TYPE_SESSION_CLOSED) {
        if (!told.Has("states")) session->MemberOf(receiver).state = "game_over";
        // Keeps the end time known so far if the notification has none.
        session->end_time_timestamp = told["time"].Int64(session->end_time_timestamp);
    } else if (session && message.type == MSG_TYPE_USER_ACTION && told["next_turn"].IsObject()) {
        const User next = VXUser::Make();
        next->update_attribs(told["next_turn"]);
        session->PassTurnTo(*next);
    }
}

// --- Finished matches

/// Reads the reply to a finished match, which contains both players.
static std::shared_ptr<VXSession> ReadCompleted(const Json& reply, const VXSession::Completed& match)
{
    auto session = std::make_shared<VXSession>();
    session->sess_id = Reply::Need(reply, "sess_id").Text();
    session->league_id = Reply::Text(reply["league_id"]);
    session->user = match.sender;
    session->current_initiator = match.sender;
    session->sess_attribs = reply["sess_attribs"];
    session->start_time_timestamp = reply["start_time_timestamp"].Int64();
    session->end_time_timestamp = reply["end_time_timestamp"].Int64();
    const SessionResult result = ResultOf(Reply::Need(reply, "result").Text());
    // The sender's side must come first, since NewCompletedSession takes the sender's result from
    // the first entry.
    for (const char* side : {"you", "oppn"}) {
        const bool isSender = side == std::string_view("you");
        VXSession::Member member{.user = isSender ? match.sender : match.oppn, .state = reply["states"][side].Text()};
        member.session_score.score = reply["sess_scores"][side].Float();
        member.round_score.score = reply["score"][side].Float();
        // The reply's result is the sender's, so the opponent gets the opposite one.
        member.round_score.result = isSender ? result : OppositeOf(result);
        if (isSender) member.round_score.extra = reply["custom"];
        session->users.push_back(std::move(member));
    }
    return session;
}

void VXSession::NewCompletedSession(const Completed& match, const ReplyTag& tag)
{
    Request request(Sessions::sendCompleted, match.sender->Path(), tag);
    request.Add("oppn:mode", match.oppn->mode).Add("oppn:id", match.oppn->id).Add("my_score", match.my_score);
    request.Add("result", Text::ToLower(EnumText(match.result)));
    // 0.0 is also the default of this field, so an opponent's score that was never set goes out as
    // the text "null", just like a real 0. A score of 12.5 is sent as a number.
    if (match.oppn_score == 0.0)
        request.Add("oppn_score", "null");
    else
        request.Add("oppn_score", match.oppn_score);
    request.AddIfSet("send_notification", match.generate_notification).AddIfSet("temp_sess", match.temp_sess);
    request.AddIfAny("league_id", match.league_id).Add(match.custom_attribs, "custom:");
    // With the caller's own key, the server can also recognise the match when it is sent again by
    // a later call.
    match.once.empty() ? request.Once() : request.Once(match.once);
    request.Execute([match](const Json& reply) {
        // The session is only handed on in the result. It isn't added to the sender's
        // active_sessions, since the match is over.
        const std::shared_ptr<VXSession> session = ReadCompleted(reply, match);
        match.sender->profile_scores.set(Reply::Need(reply, "your_profile_scores"));
        return std::tuple(session, match.sender, session->users.front().round_score.result, false);
    });
}
