// The tables of weights by which a computer opponent chooses its moves. Each name stands for two tables: one for
// answers to the other fighter's moves (counters), and one for moves of its own accord (decisions).
#pragma once

#include "engine/base/NamedEnum.h"

NAMED_ENUM(eAIMatrix, Normal_Easy, Normal_Hard, Aggro_Easy, Aggro_Hard, Defensive_Easy, Defensive_Hard, Wild_Easy,
           Wild_Hard, Perfect_Easy, Perfect_Hard, Test, AI_FTUE_Easy, AI_FTUE_Hard, AI_FTUE_2_Easy, AI_FTUE_2_Hard,
           AI_Class_Brawler, AI_Class_Wildcard, AI_Class_Technician, AI_Class_Powerhouse, AI_Class_HighFlyer,
           AI_Class_Showman, MAX)
using eAICounterMatrix = eAIMatrix;
using eAIDecisionMatrix = eAIMatrix;
