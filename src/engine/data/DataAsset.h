// An asset whose members are read from a packaged JSON file:
//
//     DataAsset::Register<BoostCollection, TitleCollection>();
//     auto boosts = Resources::Load<BoostCollection>("13_ItemCollections/Boosts/BoostCollection");
//
// A member that points to another asset holds that asset's path in the file.
#pragma once

#include "engine/data/Resources.h"

class DataAsset : public Asset
{
public:
    /// Called once, after the members have come from the file.
    virtual void OnLoaded() {}
    /// Whether the asset can be used. If not, the same file of an earlier package is used.
    virtual bool IsFit() const { return true; }

    template <class... Types>
        requires(sizeof...(Types) > 0)
    static void Register()
    {
        (Resources::RegisterLoader<Types>(".json",
                                          [](const std::string& path, const std::string& bytes) {
                                              return Loaded(std::make_shared<Types>(), path, bytes);
                                          }),
         ...);
    }

private:
    static std::shared_ptr<Asset> Loaded(std::shared_ptr<DataAsset> asset, const std::string& path,
                                         const std::string& bytes);
};
