// Whether a newer build of the game should be offered to the player, and where to get it. The JSON comes from the
// remote variables or from the package.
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

    std::string CurrentBuildVersion; // the version of this build, unless the configuration names another one
    std::string NewVersion;
    std::string AppStoreUrlAndroid, AppStoreUrlIOS, AppStoreUrlAmazon;
    bool IsVersionChanged = false; // true if an update should be offered, as determined by the rules
    std::string LocalizationFileUrl;
    OrderedMap<std::string, std::string> Images; // web addresses of the pictures, by name
    bool IsForceUpdate = false;
    bool IsSDKEnable = false;                  // whether updates are offered at all
    std::vector<std::string> EligibleCountry;  // countries whose players are offered updates; empty: all countries
    std::vector<std::string> ExcludedVersions; // versions of the game whose players are never asked to update

    /// Returns whether an update should be offered. To compare CurrentBuildVersion with NewVersion, converts both to
    /// lower case.
    bool CheckForVersionChanged();
    /// Returns the address of the game's page in the store of this platform; empty if there is none, or if it isn't
    /// secure.
    std::string AppStoreUrl() const;
    bool IsVersionSkipped(std::string_view version) const;
    /// Stores that the player doesn't want this version, or that they do again.
    void SetSkipUpdateValue(bool isSkipped) const;
    static std::string SkippedVersion();

    /// Reads the texts of the offer from a table: one row for each key, and one row "Key" with the names of the
    /// languages.
    void ReadLocalization(std::string_view table);
    /// Returns a text in the device's language, or else in English, or else the default. At rest: nothing calls this
    /// yet.
    std::string GetLocalizedValueForKey(const std::string& key, std::string_view defaultValue) const;
    /// Returns the picture with this name; null if there is none.
    std::shared_ptr<Texture> GetImage(const std::string& imageName, bool shouldCompress) const;
    std::shared_ptr<Texture> GetImage() const; // returns the first picture of the offer

    void Describe(Fields& f);

private:
    std::map<std::string, std::vector<std::string>> m_localizationDataDict;
};
