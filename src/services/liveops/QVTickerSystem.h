// Short messages between players: each game sends the player's successes, and shows those of other players, one at a
// time and each once. A message that couldn't be sent is sent together with the next one. Main thread only.
//
//     QVTickerSystem::GetTickerMessage([](const std::string& text) { if (!text.empty()) Show(text); });
#pragma once

#include <functional>
#include <string>

namespace QVTickerSystem {

/// Calls back with the oldest message that the player hasn't seen; empty if there is none. Afterwards, more are
/// requested if only a few are left.
void GetTickerMessage(const std::function<void(const std::string&)>& callback);
/// Requests messages of other players if only a few are left to show.
void RefreshTickerMessagesFromServer();
void PostUserDataToServer(const std::string& userData);

}
