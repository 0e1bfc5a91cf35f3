#include "services/platform/DeviceInfoManager.h"

// At rest: providers of device information, of which the installed one answers.
Plateform DeviceInfoManager::GetPlatform() { return Plateform::Android; }
