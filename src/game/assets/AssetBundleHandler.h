// Loads pictures, materials, templates, sounds and scenes by key. Everything that was loaded under a release tag is
// released together.
// At rest: release tags, and loading scenes. Code that uses either of them must call ReleaseAddressableAsset() when the
// main scene changes.
#pragma once

#include "services/assetpacks/QVAssetOnDemand.h"

class Texture;

class AssetBundleHandler
{
public:
    static constexpr const char* MenuEventCardTexture = "MenuEventCardTexture";
    static constexpr const char* MenuModeBGMaterial = "MenuModeBGMaterial";
    static constexpr const char* MenuStoreTexture = "MenuStoreTexture";

    /// Loads an asset, and keeps it until its release tag is released. Without a tag it isn't kept, so the caller must
    /// hold it.
    template <class T>
    static std::shared_ptr<AssetLoad<T>> LoadAssetAsync(const std::string& key, const std::string& releaseTag = {})
    {
        return Tracked(QVAssetOnDemand::LoadAssetAsync<T>(key), releaseTag);
    }
    template <class T> static std::shared_ptr<AssetLoad<T>> LoadAssetAsync(std::vector<std::string> keys,
                                                                           const std::string& releaseTag = {})
    {
        return Tracked(QVAssetOnDemand::LoadAssetsAsync<T>(std::move(keys)), releaseTag);
    }
    /// Loads a picture. Null if there is none with this key.
    static std::shared_ptr<Texture> LoadTextureSync(const std::string& key, const std::string& releaseTag = {});
    /// Whether there is an asset of the kind `label`, such as "Texture2D", whose key contains `key`.
    static bool IsAssetExistSync(const std::string& label, const std::string& key);

    static void TrackOperationHandler(const std::string& releaseTag, std::shared_ptr<AssetOperation> handle);
    static void ReleaseOperations(const std::string& releaseTag);
    static void ReleaseAllTrackOperations();
    static void Release(AssetOperation& handle) { handle.Release(); }

    /// Loads a scene. If `track` is true, the scene is unloaded when the player leaves the fight.
    static std::shared_ptr<SceneLoad> LoadSceneAsync(const std::string& sceneName, bool track,
                                                     LoadMode mode = LoadMode::Additive);
    static void UnloadScene(const std::string& sceneName);
    static void UnloadSceneTracker();

    /// Called between the old main scene and the new one: releases assets that only the old one needed.
    static void ReleaseAddressableAsset();
    static void ReleaseMenuAddressableTexture();
    static void ReleaseMenuAddressableAssets();

    static std::shared_ptr<AssetDownload> DownloadDependenciesAsync(const std::string& key);
    static std::shared_ptr<AssetDownload> GetDownloadSizeAsync(const std::string& key);
    static std::shared_ptr<QVAsyncHandler> IsAllAssetPacksDownloaded();
    /// How much has been loaded, for example "12.50MB/50.00MB". `progress` goes from 0 to 1.
    static std::string FormatSize(int64_t bytes, float progress);

private:
    template <class Load> static Load Tracked(Load load, const std::string& releaseTag)
    {
        TrackOperationHandler(releaseTag, load);
        return load;
    }
};
