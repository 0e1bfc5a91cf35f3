#include "fight/input/PanelGameInput.h"

#include "fight/cards/Card.h"

Event<Ptr<Card>, float>& PanelGameInput::OnDisplayReversalEvent = *new Event<Ptr<Card>, float>;
Event<>& PanelGameInput::OnNewTagOutTransitionEvent = *new Event<>;
