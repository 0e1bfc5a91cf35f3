// Whether the program finds its content.
#pragma once

namespace Resources {

/// Logs where the content should be if it isn't there: the program was probably copied or moved without it.
bool AreFound();

}
