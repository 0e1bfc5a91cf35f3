// Everything that a save consists of, and who packs and loads it.
#pragma once

#include "player/save/PlayerSaveData.h"

std::vector<PlayerSaveData::Section> SaveSections();
