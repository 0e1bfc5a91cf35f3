// Short texts from players to players: each game tells what is worth it, and hears of the others, one text at a time
// and each once. What couldn't be sent goes with the next one. Main thread only.
//
//     QVTickerSystem::GetTickerMessage([](const std::string& text) { if (!text.empty()) Show(text); });
#pragma once

#include <functional>
#include <string>

namespace QVTickerSystem {

/// The oldest that he hasn't heard yet; empty where there is none. Then it looks for more.
void GetTickerMessage(const std::function<void(const std::string&)>& callback);
/// Where only few are left. Whoever has enough asks for none.
void RefreshTickerMessagesFromServer();
void PostUserDataToServer(const std::string& userData);

}
