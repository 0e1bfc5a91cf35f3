// The player's tables, for those who load them.
#pragma once

void RegisterPlayerTypes();
