// The best team that the player could send to a mode.
#pragma once

enum class eGameMode : int;

namespace BestTeam {

float Rating(eGameMode mode);

}
