// Finds those whose teams the player meets in versus. A search brings several at once, who are offered one after the
// other: whoever turns one down gets the next.
//
//     m_found = AsyncMatchMaking::MatchMakingSuccessEvent.Connect(...);
//     AsyncMatchMaking::Instance->FindMatch("SINGLE");
#pragma once

#include "backend/QV_User.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

#include <memory>
#include <vector>

// At rest: the server, which would look for players as good as this one. All opponents are made up.
class AsyncMatchMaking : public Component
{
public:
    using User = std::shared_ptr<const QV_User>;

    /// Of the game that runs. Absent without one.
    static inline auto& Instance = *new Ref<AsyncMatchMaking>;
    /// With the tag of whoever has asked. Never before he has gone on.
    static inline auto& MatchMakingSuccessEvent = *new Event<const User&, const std::string&>;

    void Describe(Fields& f) override;
    void OnCreated() override;
    void FindMatch(const std::string& tag);
    /// Whoever asks next gets others.
    void ClearOpponentUserList() { OpponentList.clear(); }
    /// Whom he was offered last. Null before.
    const User& CurrentOpponent() const { return _currentOpponent; }

private:
    void GetUsers();
    Routine Offer(std::string tag);

    std::vector<User> OpponentList; // the last one is offered next
    User _currentOpponent;
};
