// The two teams of a fight and who of them is in the ring.
#pragma once

#include <string>

// At rest: teams; nobody is in the ring.
class TagManager
{
public:
    std::string GetActivePlayerName() const { return {}; }
    std::string GetActiveOpponentName() const { return {}; }
};
