#include "fight/input/PanelGameInput.h"

#include "fight/cards/Card.h"
#include "fight/hud/QTEInfo.h"

Event<Ptr<Card>, float>& PanelGameInput::OnDisplayReversalEvent = *new Event<Ptr<Card>, float>;
Event<>& PanelGameInput::OnNewTagOutTransitionEvent = *new Event<>;
Event<const QTEInfo&>& PanelGameInput::OnQTEInitEvent = *new Event<const QTEInfo&>;
Event<ControlsScript&>& PanelGameInput::OnQTEDisplayEvent = *new Event<ControlsScript&>;
