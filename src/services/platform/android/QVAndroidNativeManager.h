// The device's own side on a desktop: what answers the calls of AndroidNativeManager here.
#pragma once

namespace QVAndroidNativeManager {

/// On the main thread, while the services start. Once is enough; again does no harm.
void Initilize();

}
