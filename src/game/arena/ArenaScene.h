// The first scene: two fighters in the ring before the bell, under the title.
#pragma once

void RegisterArenaScene();
