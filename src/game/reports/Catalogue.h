// The catalogue of what the game reports. Each subject has a file of its own, <Subject>Reports.cpp.
#pragma once

/// Again does no harm.
void RegisterReports();
