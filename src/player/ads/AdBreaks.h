// Shows full-screen adverts when the player changes screens or a fight is over. The game manager owns it.
#pragma once

#include "engine/base/Event.h"

#include <vector>

class AdBreaks
{
public:
    AdBreaks();

private:
    std::vector<Connection> m_listening;
};
