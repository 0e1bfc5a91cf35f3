#include "services/platform/EngineBGImageManager.h"

#include "engine/base/Fields.h"
#include "engine/net/MainThread.h"
#include "engine/render/Texture.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/layout/Template.h"
#include "engine/ui/widgets/Picture.h"
#include "services/logging/Debug.h"
#include "services/platform/android/AndroidUtil.h"
#include "services/utilities/Util.h"

#include <algorithm>

void EngineBGImageManager::Describe(Fields& f) { MEMBERS(f, picture); }

bool EngineBGImageManager::Read(const std::string& imgName)
{
    auto bytes = AndroidUtil::ReadFileBytesFromAndroidAssetFolder("QuovaneGamesPlugins/" + imgName);
    std::shared_ptr<Texture> texture = bytes ? Util::GetTexture(*bytes, true, false) : nullptr;
    Debug::LogImportant("{0}: {1}", texture ? "Read Image Successfully" : "Error in reading image", imgName);
    if (!texture) return false;
    if (!instance)
        instance = Templates::Make<EngineBGImageManager>("Native/EngineBGImageManager", UiRoot::Get().Object());
    instance->picture->SetTexture(std::move(texture));
    instance->Object().SetActive(false);
    return true;
}

void EngineBGImageManager::InitializeImage(const std::string& imgName, onImageInitializationComplete callback)
{
    bool isRead = Read(imgName);
    if (callback) MainThread::Post([callback = std::move(callback), isRead] { callback(isRead); });
}

bool EngineBGImageManager::IsImageAlreadyInitialized() { return static_cast<bool>(instance); }

void EngineBGImageManager::DisplayImage()
{
    if (instance) instance->Object().SetActive(true);
}

void EngineBGImageManager::ShowImage(const std::string& imgName)
{
    if (IsImageAlreadyInitialized() || Read(imgName)) DisplayImage();
}

void EngineBGImageManager::HideAndDestroyImage()
{
    if (instance) instance->Object().DestroyNow();
}

/// Resizes the picture so that it covers the whole screen. If the picture has another shape than the screen, its edges
/// lie outside.
void EngineBGImageManager::OnLateFrame()
{
    Vec2 size = picture->NaturalSize();
    if (size.x <= 0.0f || size.y <= 0.0f) return;
    size *= std::max(UiRoot::Width() / size.x, UiRoot::Height / size.y);
    picture->SetSize(static_cast<int>(std::ceil(size.x)), static_cast<int>(std::ceil(size.y)));
}
