// Texts that come with the remote data files, which replace packaged ones.
#pragma once

namespace OnlineTexts {

/// Once the tables are there.
void Load();

}
