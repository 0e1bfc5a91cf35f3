// What the panels of a fight tell each other. These events last as long as the program.
#include "fight/hud/PanelGamePlayer.h"
#include "fight/hud/PanelGameSpecial.h"

Event<bool, float>& PanelGamePlayer::OnToggleCinematicEvent = *new Event<bool, float>;
Event<bool, float>& PanelGameSpecial::OnToggleCinematicEvent = *new Event<bool, float>;
