// Registers this folder's types when the game starts.
#pragma once

void RegisterMoveTypes();
