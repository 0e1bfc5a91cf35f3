// A match that somebody has fought against another player's team, and whether that one may take revenge. It begins when
// an opponent is chosen, is sent once it is over, and reaches the other with what waits for him.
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
    std::string customData; // what the mode has to say of him

    void CopyFrom(const QV_Account& account);
    void CopyFrom(const VXUser& user);
};

struct QV_Session
{
    using Texts = OrderedMap<std::string, std::string>;

    std::string id;
    std::string userName;                         // the player's, who sees it from his side
    int64_t updatedOn = 0;                        // when it was fought, in seconds since 1970
    QV_SessionUserInfo from, to;                  // who began it, and whose team he met
    QV_Result_Type result = QV_Result_Type::None; // for the player
    std::string winner;                           // empty for a tie
    std::string gameType, leagueName, leagueId, group, customData;
    std::string revengeSessionId; // that it answers
    bool bRevengeLooping = false; // revenge may be answered by revenge again
    bool bTempSession = false;    // the backend doesn't keep it

    const QV_SessionUserInfo& UserInfo() const { return IsFrom(userName) ? from : to; }
    const QV_SessionUserInfo& OppnInfo() const { return IsFrom(userName) ? to : from; }
    bool CanTakeRevenge() const { return UserInfo().state == QV_Session_State::CanTakeRevenge; }
    bool IsRevengeTaken() const;

    void CopyFrom(const VXSession& session);
    void CopyFrom(const VXHistoryRecord& record);
    /// What is sent along, by the backend's names.
    Texts CustomAttributes() const;
    /// Before it is sent: who has won, and who may take revenge. "winner" is the opponent after a loss.
    void Conclude();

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

    /// Refreshes the one with the same id. The result tells whether it is new.
    bool AddSession(const Session& session);
    /// Null where there is none.
    Session GetSession(const std::string& id) const;
    /// Matches of that kind against his team, for which the player may take revenge.
    std::vector<Session> GetOpenRevenges(const std::string& gameType) const;
    /// Whatever was answered can't be answered again.
    void CheckForRevengeTaken();
};
