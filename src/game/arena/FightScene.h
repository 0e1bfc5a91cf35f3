// A fight in the arena without menus: two wrestlers, the ring, and keys for the first one.
#pragma once

void RegisterFightScene();
