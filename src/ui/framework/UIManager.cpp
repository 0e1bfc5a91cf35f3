#include "ui/framework/UIManager.h"

Event<>& UIManager::OnMenuShowToastEvent = *new Event<>;
