#pragma once

/// Makes the tables of the package and the ways to read records known by their names.
void RegisterCoreData();
