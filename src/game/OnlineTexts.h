// Texts from the remote data files, which replace packaged ones.
#pragma once

namespace OnlineTexts {

/// Reads the texts. Called once the remote data files are loaded.
void Load();

}
