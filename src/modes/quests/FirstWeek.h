// He knows how to play by now: his first calendar and his first tasks begin.
#pragma once

namespace FirstWeek {

/// With two wrestlers where he has none yet.
void Begin();

}
