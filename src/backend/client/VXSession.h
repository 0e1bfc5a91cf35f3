// A game between users that the backend keeps: who is in it, how each stands, and what can be done in it. A match that
// is over already is sent in one go:
//
//     VXSession::NewCompletedSession({.sender = me, .oppn = other, .result = SessionResult::WIN, .my_score = 40.0},
//     tag);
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
    Json extra = Json::Object(); // what the game has sent along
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
        std::string state; // "play" while it is his turn, "waiting", "game_over", or what the backend says
        SessionScore session_score;
        RoundScore round_score;
    };

    std::string sess_id, league_id;
    std::weak_ptr<VXUser> user; // from whose side it is seen; he may hold it
    bool has_rounds = false, is_turn_based = true;
    int64_t start_time_timestamp = 0, end_time_timestamp = 0; // in seconds since 1970
    std::vector<Member> users;
    User current_initiator;
    Texts attribs;
    Json sess_attribs = Json::Object();

    static std::shared_ptr<VXSession> Read(const Json& json, VXUser& user);
    void update(const Json& data);
    /// Null for whom it doesn't know.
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
    /// To anybody where nobody is named.
    void SwitchTurn(const VXUser& who, const User& next, const ReplyTag& tag);
    void Close(const User& who, const ReplyTag& tag);
    static void BulkClose(const User& who, const std::vector<std::string>& sess_ids, const ReplyTag& tag);

    /// A score that the opponent has to beat: he plays whenever he likes.
    struct Challenge
    {
        User oppn;
        float score = 0.0f;
        Texts custom_attribs;
        bool generate_notification = true;
    };
    static void NewChallenge(const User& sender, const Challenge& challenge, const ReplyTag& tag);
    void ReplyChallenge(const Challenge& reply, const ReplyTag& tag);
    /// As a message tells of one: somebody has begun it with him, or has answered him.
    static std::shared_ptr<VXSession> ReadNotice(const Json& told, const User& receiver, bool isAnswer);
    /// Others have done something in one, or begun one with him.
    static void Follow(const VXNotificationMessage& message);

    struct Completed
    {
        User sender, oppn;
        SessionResult result = SessionResult::TIE; // for the sender
        std::string league_id;
        double my_score = 0.0, oppn_score = 0.0;
        bool temp_sess = false; // isn't kept
        bool generate_notification = true;
        Texts custom_attribs;
        std::string once = {}; // the key of whoever tells it until he has heard an answer
    };
    static void NewCompletedSession(const Completed& match, const ReplyTag& tag);

private:
    std::vector<std::string> PathOf(const VXUser& who) const;
    void PassTurnTo(const VXUser& next);
    Member& MemberOf(const User& who);
    void TakeChallenge(const Json& told, const User& oppn);
    void TakeNotice(const Json& told);
};
