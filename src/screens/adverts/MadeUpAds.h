// For developers: invented adverts for tests. `./play --adverts` uses them.
#pragma once

namespace MadeUpAds {

void UseMadeUpAds();
}
