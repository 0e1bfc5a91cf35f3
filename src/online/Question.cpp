#include "online/Question.h"

#include "engine/data/Texts.h"
#include "ui/framework/PanelConnecting.h"

void Question::Show() { PanelConnecting::OnDisplayConnectEvent(Texts::Get("k_CONNECT_MISC")); }
void Question::Hide() { PanelConnecting::OnHideConnectEvent(); }
