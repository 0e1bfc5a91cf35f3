/*
 * Makes the dialog, toast and progress bar components known to ComponentTypes, which has to happen
 * before a layout names one.
 */
#include "services/platform/PlatformTypes.h"

#include "engine/scene/ComponentTypes.h"
#include "services/platform/EngineBGImageManager.h"
#include "services/platform/NativeDialog.h"
#include "services/platform/NativeToast.h"
#include "services/platform/QVProgressBar.h"

void RegisterPlatformTypes()
{
    ComponentTypes::Register<EngineBGImageManager, NativeDialog, NativeToast, QVProgressBar, QVProgressBar_Circle>();
}
