// Texts from the remote data files, which replace packaged ones.
#pragma once

namespace OnlineTexts {

/// Called once the tables are loaded.
void Load();

}
