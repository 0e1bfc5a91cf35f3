// A session between users at the backend: its members, their scores, and the requests about it. A match that is
// finished already is sent in a single request:
//
//     VXSession::NewCompletedSession({.sender = me, .oppn = other, .result = SessionResult::WIN, .my_score = 40.0},
//     tag);
// At rest: matches that the server leads turn by turn; the game only stores finished ones.
#pragma once

#include "backend/client/ReplyTag.h"
#include "engine/base/NamedEnum.h"
#include "engine/base/OrderedMap.h"
#include "engine/data/Json.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class VXUser;

NAMED_ENUM(SessionResult, WIN, LOSS, TIE)

struct SessionScore
{
    int xp = 0, rp = 0, hp = 0;
    float score = 0.0f;

    static SessionScore Read(const Json& json);
};

struct RoundScore : SessionScore
{
    SessionResult result = SessionResult::TIE;
    Json extra = Json::Object(); // further values that the game stores with the score
};

struct VXNotificationMessage;

class VXSession : public std::enable_shared_from_this<VXSession>
{
public:
    using User = std::shared_ptr<VXUser>;
    using Texts = OrderedMap<std::string, std::string>;

    struct Member
    {
        User user;
        std::string state; // "play" if it is the user's turn, "waiting", "game_over", or another value from the backend
        SessionScore session_score;
        RoundScore round_score;
    };

    std::string sess_id, league_id;
    std::weak_ptr<VXUser> user; // the user whose record this is; a weak pointer, since that user may own the session
    bool has_rounds = false, is_turn_based = true;
    int64_t start_time_timestamp = 0, end_time_timestamp = 0; // the session's start and end, in seconds since 1970
    std::vector<Member> users;
    User current_initiator;
    Texts attribs;
    Json sess_attribs = Json::Object();

    static std::shared_ptr<VXSession> Read(const Json& json, VXUser& user);
    void update(const Json& data);
    /// Returns the session's entry for a user; null if the user doesn't take part.
    Member* find_user_with_id(const VXUser& wanted);

    static void Create(const User& owner, const Texts& attribs, bool turn_based, bool auto_switch_turn,
                       const std::optional<std::string>& league_id, const ReplyTag& tag);
    void UpdateAttribs(const VXUser& sender, const Texts& attribs, bool send_notification, const ReplyTag& tag);
    void JoinSession(const User& who, const ReplyTag& tag);
    void LeaveSession(const VXUser& who, const ReplyTag& tag);
    struct Action
    {
        std::string name;
        Texts custom_data;
        std::optional<double> score;
        std::string result;
        bool switch_turn = true, send_notification = true;
    };
    void PostAction(const VXUser& who, const Action& action, const ReplyTag& tag);
    /// Passes the turn to `next`, or to any user if `next` is null. `who` is the user who sends the request.
    void SwitchTurn(const VXUser& who, const User& next, const ReplyTag& tag);
    void Close(const User& who, const ReplyTag& tag);
    static void BulkClose(const User& who, const std::vector<std::string>& sess_ids, const ReplyTag& tag);

    /// A score that a user has reached. The opponent has to beat it, but may take any time for that.
    struct Challenge
    {
        User oppn;
        float score = 0.0f;
        Texts custom_attribs;
        bool generate_notification = true;
    };
    static void NewChallenge(const User& sender, const Challenge& challenge, const ReplyTag& tag);
    void ReplyChallenge(const Challenge& reply, const ReplyTag& tag);
    /// Reads a session, which is a match between two users, from a notification. The notification tells the receiver
    /// that another user has challenged them or, with `isAnswer`, has answered their challenge.
    static std::shared_ptr<VXSession> ReadNotice(const Json& told, const User& receiver, bool isAnswer);
    /// Updates the receiver's session that a notification is about.
    static void ApplyNotification(const VXNotificationMessage& message);

    struct Completed
    {
        User sender, oppn;
        SessionResult result = SessionResult::TIE; // the match's result for the user who sends it
        std::string league_id;
        double my_score = 0.0, oppn_score = 0.0;
        bool temp_sess = false; // true if the backend mustn't store the session
        bool generate_notification = true;
        Texts custom_attribs;
        std::string once = {}; // a key by which the server notices that it gets the same match again
    };
    static void NewCompletedSession(const Completed& match, const ReplyTag& tag);

private:
    std::vector<std::string> PathOf(const VXUser& who) const;
    void PassTurnTo(const VXUser& next);
    Member& MemberOf(const User& who);
    void ReadChallenge(const Json& told, const User& oppn);
    void ReadScoreNotice(const Json& told);
};
