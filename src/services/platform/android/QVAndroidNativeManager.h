// The functions that answer the calls of AndroidNativeManager on a desktop.
#pragma once

namespace QVAndroidNativeManager {

/// Called on the main thread while the services start. Further calls have no effect.
void Initilize();

}
