// Those who are there before anybody has signed up, so that the first player finds opponents, too.
#pragma once

class GameServers;

namespace StarterPlayers {

/// Those of levels 1 to 30 whom it doesn't know yet.
void AddTo(GameServers& server);

}
