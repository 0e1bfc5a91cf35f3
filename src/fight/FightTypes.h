// Registers the types that the fight's files and layouts name.
#pragma once

void RegisterFightTypes();
