// What this folder adds when the game starts.
#pragma once

void RegisterMoveTypes();
