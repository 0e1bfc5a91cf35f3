#include "online/AsyncMatchMaking.h"

#include "backend/UserNames.h"
#include "engine/base/Fields.h"
#include "game/GameManager.h"

void AsyncMatchMaking::Describe(Fields& f) { SKIPPED(f, OpponentList, _currentOpponent); }

void AsyncMatchMaking::OnCreated() { Instance = this; }

void AsyncMatchMaking::GetUsers()
{
    constexpr size_t atOnce = 5;
    while (OpponentList.size() < atOnce) {
        const std::string userName = GameManager::DummyOpponent();
        QV_User opponent;
        opponent.userName = userName;
        opponent.name = UserNames::NameOfBot(userName);
        opponent.bIsBot = true;
        OpponentList.push_back(std::make_shared<QV_User>(std::move(opponent)));
    }
}

void AsyncMatchMaking::FindMatch(const std::string& tag)
{
    if (OpponentList.empty()) GetUsers();
    _currentOpponent = OpponentList.back();
    OpponentList.pop_back();
    StartRoutine(Offer(tag));
}

Routine AsyncMatchMaking::Offer(std::string tag)
{
    co_await NextFrame();
    MatchMakingSuccessEvent(_currentOpponent, tag);
}
