// Registers the types of the player's data tables, so that they can be loaded.
#pragma once

void RegisterPlayerTypes();
