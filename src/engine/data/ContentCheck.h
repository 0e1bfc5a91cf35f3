// Whether the program finds its content.
#pragma once

namespace Resources {

/// Whether the content is there. If not, logs where it should be: the program was probably copied or moved without it.
bool AreFound();

}
