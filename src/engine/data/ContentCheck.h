// Whether the program finds its content.
#pragma once

namespace Resources {

/// False if the content isn't there. Then it logs where it should be: the program was probably copied or moved without
/// it.
bool AreFound();

}
