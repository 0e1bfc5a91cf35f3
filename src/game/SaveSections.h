// All sections of a save, with the functions that pack and load them.
#pragma once

#include "player/save/PlayerSaveData.h"

std::vector<PlayerSaveData::Section> SaveSections();
