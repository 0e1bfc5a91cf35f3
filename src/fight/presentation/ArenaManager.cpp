#include "fight/presentation/ArenaManager.h"

Event<const std::string&, float, Color, int>& ArenaManager::OnSetBigScreenTextEvent =
    *new Event<const std::string&, float, Color, int>;
Event<ArenaManager::BigScreenState, bool>& ArenaManager::OnSetBigScreenEvent = *new Event<BigScreenState, bool>;
Event<const std::string&>& ArenaManager::OnAnimateModifierEvent = *new Event<const std::string&>;
