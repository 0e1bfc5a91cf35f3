// The catalogue of the game's reports. Each subject has a file of its own, <Subject>Reports.cpp.
#pragma once

/// Registers all reports. Can be called repeatedly.
void RegisterReports();
