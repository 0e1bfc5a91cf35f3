// Whether a newer build of the game is to be offered to the player, and where he gets it. Comes as JSON from the remote
// variables or with the package.
#pragma once

#include "engine/base/OrderedMap.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Fields;
class Texture;

struct GameUpdateConfigData
{
    GameUpdateConfigData();

    std::string CurrentBuildVersion; // of this build, where the configuration names no other
    std::string NewVersion;
    std::string AppStoreUrlAndroid, AppStoreUrlIOS, AppStoreUrlAmazon;
    bool IsVersionChanged = false; // the result: an update is to be offered
    std::string LocalizationFileUrl;
    OrderedMap<std::string, std::string> Images; // addresses by name
    bool IsForceUpdate = false;
    bool IsSDKEnable = false;                  // off: there is never an update
    std::vector<std::string> EligibleCountry;  // none: every country
    std::vector<std::string> ExcludedVersions; // these are never asked to update

    /// Decides by the rules; both versions are in lower case afterwards.
    bool CheckForVersionChanged();
    /// The page in the store of this platform; empty when there is none, or it isn't a safe one.
    std::string AppStoreUrl() const;
    bool IsVersionSkipped(std::string_view version) const;
    /// Remembers that the player doesn't want this version, or forgets it.
    void SetSkipUpdateValue(bool isSkipped) const;
    static std::string SkippedVersion();

    /// A table of the offer's texts: rows by key, and one row "Key" that names the languages.
    void ReadLocalization(std::string_view table);
    /// In the device's language, else in English, else the default.
    std::string GetLocalizedValueForKey(const std::string& key, std::string_view defaultValue) const;
    /// Null when it isn't there.
    std::shared_ptr<Texture> GetImage(const std::string& imageName, bool shouldCompress) const;
    std::shared_ptr<Texture> GetImage() const; // the first

    void Describe(Fields& f);

private:
    std::map<std::string, std::vector<std::string>> m_localizationDataDict;
};
