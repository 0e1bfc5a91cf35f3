/*
 * Fills three registries: one for packaged tables, one for sources that answer at once, and one
 * for those that answer later. A new class belongs in the registry of the interface that it
 * implements.
 */
#include "core/data/CoreData.h"

#include "core/data/MatrixContainer.h"
#include "core/data/ModelContainer.h"
#include "core/data/RecordFiles.h"
#include "core/data/iCDNEngineJSON.h"
#include "core/data/iSOResource.h"
#include "core/data/iWeb.h"

void RegisterCoreData()
{
    DataAsset::Register<MatrixContainer, ModelContainer>();
    SyncProtocol::Register<iCDN>();
    SyncProtocol::Register<iCDNBIN>();
    SyncProtocol::Register<iCDNJSON>();
    SyncProtocol::Register<iCDNEngineJSON>();
    SyncProtocol::Register<iCache>();
    SyncProtocol::Register<iDocument>();
    SyncProtocol::Register<iResource>();
    SyncProtocol::Register<iSOResource>();
    // These sources report their result through a callback, so they can't stand in the list above.
    ASyncProtocol::Register<iWeb>();
    ASyncProtocol::Register<iAssetBundle>();
}
