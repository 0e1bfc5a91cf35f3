// For whoever keeps what he has made of packaged files.
#pragma once

namespace Resources {

/// How often a package has been added: he sees by it that what he has may be old.
int AddedRoots();

}
