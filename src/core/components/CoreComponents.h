// The components of this folder, by the names that layouts use.
#pragma once

void RegisterCoreComponents();
