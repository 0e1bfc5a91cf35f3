// A match against another player's team, and whether that player may take revenge. It is created when an opponent is
// chosen, sent when the match is over, and reaches the opponent with their other messages.
#pragma once

#include "backend/QV_ProfileScores.h"
#include "engine/base/OrderedMap.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

class Json;
class VXSession;
class VXUser;
struct QV_Account;
struct VXHistoryRecord;

/// One of the session's two players.
struct QV_SessionUserInfo
{
    std::string userName, name, picUrl;
    bool bIsBot = false;
    double score = 0.0;
    QV_Session_State state = QV_Session_State::None;
    QV_ProfileScores profileScores;
    OrderedMap<std::string, std::string> gameData;
    std::string customData; // the mode's own data about the player

    void CopyFrom(const QV_Account& account);
    void CopyFrom(const VXUser& user);
};

struct QV_Session
{
    using Texts = OrderedMap<std::string, std::string>;

    std::string id;
    std::string userName;  // the local player, from whose side the session is seen
    int64_t updatedOn = 0; // time of the match, in seconds since 1970
    // the player who has started the match, and the owner of the other team
    QV_SessionUserInfo from, to;
    QV_Result_Type result = QV_Result_Type::None; // the match's result for the local player
    std::string winner;                           // user name of the winner; empty after a tie
    std::string gameType, leagueName, leagueId, group, customData;
    std::string revengeSessionId; // id of the earlier session for which this one is the revenge
    bool bRevengeLooping = false; // true if the loser of a revenge may take revenge in turn
    bool bTempSession = false;    // true if the backend doesn't store the session

    const QV_SessionUserInfo& UserInfo() const { return IsFrom(userName) ? from : to; }
    const QV_SessionUserInfo& OppnInfo() const { return IsFrom(userName) ? to : from; }
    bool CanTakeRevenge() const { return UserInfo().state == QV_Session_State::CanTakeRevenge; }
    bool IsRevengeTaken() const;

    void CopyFrom(const VXSession& session);
    void CopyFrom(const VXHistoryRecord& record);
    /// Returns what the backend must store about the session, by the backend's names.
    Texts CustomAttributes() const;
    /// Sets the winner and who may take revenge, before the session is sent. After a loss, "winner" names the opponent.
    void SetStatesByResult();

private:
    bool IsFrom(const std::string& name) const;
    void Populate(const Json& custom);
};

/// The sessions that the player knows of, the newest first.
class QV_Sessions
{
public:
    using Session = std::shared_ptr<QV_Session>;

    std::vector<Session> sessionList;

    /// Adds a session, or updates the one with the same id. Returns whether it is new.
    bool AddSession(const Session& session);
    /// Returns the session with this id; null if there is none.
    Session GetSession(const std::string& id) const;
    /// Returns matches of this type against the player's team for which the player may take revenge.
    std::vector<Session> GetOpenRevenges(const std::string& gameType) const;
    /// Notes for which matches revenge was taken already, so that it can't be taken again.
    void CheckForRevengeTaken();
};
