// Packaged resources by path and type. Paths have no ending ("animations/IdleHeavy") and count from the content folder.
#pragma once

#include "engine/data/Asset.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace Resources {

/// The loaded asset, from memory if it is still in use; null if there is none of that type.
template <class T> std::shared_ptr<T> Load(std::string_view path);
/// All assets of that type directly in the folder, sorted by name.
template <class T> std::vector<std::shared_ptr<T>> LoadAll(std::string_view folder);

/// The bytes of a packaged file. Here, the path includes the file's ending.
std::optional<std::string> ReadFile(std::string_view pathWithEnding);
/// The files directly in the folder: whole paths with endings, in order of their names.
std::vector<std::string> ListFiles(std::string_view folder);
/// The paths of all assets of that type, in every folder. The result is kept until packages are added or removed.
std::vector<std::string> ListAll(const std::type_info& type);

/// Adds a folder with packages. Folders are searched from the last added one to the first, which is the game's own
/// content folder. Assets in memory don't change.
void AddRoot(std::string folder);
void RemoveRoot(const std::string& folder);
/// How often packages were added or removed. Values that were made from packaged files are out of date when this number
/// has changed.
int Changes();

/// Registers how assets of a type are read from files: one loader for each ending (".json"). A loader returns null for
/// bad bytes, after logging why.
using Loader = std::function<std::shared_ptr<Asset>(const std::string& path, const std::string& bytes)>;
void RegisterLoader(const std::type_info& type, std::string ending, Loader loader);
/// A function that loads the asset at a path, for a member that points to this type of asset.
using PointerLoader = std::shared_ptr<void> (*)(std::string_view path);
void RegisterPointer(const std::type_info& pointerType, PointerLoader load);
/// Loads the asset for a pointer. Null if it can't be loaded, or if its type isn't registered.
std::shared_ptr<void> LoadForPointer(const char* pointerTypeName, std::string_view path);

template <class T> void RegisterLoader(std::string ending, Loader loader)
{
    RegisterLoader(typeid(T), std::move(ending), std::move(loader));
    RegisterPointer(typeid(std::shared_ptr<T>),
                    [](std::string_view path) -> std::shared_ptr<void> { return Load<T>(path); });
}

std::shared_ptr<Asset> Load(const std::type_info& type, std::string_view path);
std::vector<std::shared_ptr<Asset>> LoadAll(const std::type_info& type, std::string_view folder);

template <class T> std::shared_ptr<T> Load(std::string_view path)
{
    return std::static_pointer_cast<T>(Load(typeid(T), path));
}
template <class T> std::vector<std::shared_ptr<T>> LoadAll(std::string_view folder)
{
    std::vector<std::shared_ptr<T>> typed;
    for (auto& asset : LoadAll(typeid(T), folder)) typed.push_back(std::static_pointer_cast<T>(std::move(asset)));
    return typed;
}

}
