// Registers this folder's components under the names that layouts use.
#pragma once

void RegisterCoreComponents();
