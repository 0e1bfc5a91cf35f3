// For developers: adverts of nobody, which say that they are one. `./play --adverts` has them.
#pragma once

namespace MadeUpAds {

void Use();

}
