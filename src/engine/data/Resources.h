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

/// The loaded asset, from memory where somebody still holds it; null when there is none of that type.
template <class T> std::shared_ptr<T> Load(std::string_view path);
/// All of that type directly in the folder, in order of their names.
template <class T> std::vector<std::shared_ptr<T>> LoadAll(std::string_view folder);

/// The bytes of the file as it lies in the package; its ending belongs to the name here.
std::optional<std::string> ReadFile(std::string_view pathWithEnding);
/// The files directly in the folder: whole paths with endings, in order of their names.
std::vector<std::string> ListFiles(std::string_view folder);
/// The paths of all assets of that type, in every folder. What was found is remembered until packages come or go.
std::vector<std::string> ListAll(const std::type_info& type);

/// Where packages are looked for, the later ones first. Starts with the game's own content folder. What is in memory
/// already stays as it is for those who hold it.
void AddRoot(std::string folder);
void RemoveRoot(const std::string& folder);
/// How often packages have come or gone: whoever keeps what he has made of their files sees by it that it may be old.
int Changes();

/// Teaches a type how to come to life from a file: one loader for each ending that the type may have (".json"). It
/// returns null, having logged why, when the bytes are no good.
using Loader = std::function<std::shared_ptr<Asset>(const std::string& path, const std::string& bytes)>;
void RegisterLoader(const std::type_info& type, std::string ending, Loader loader);
/// For members that point to an asset and are filled by its path: the type is that of the pointer.
using PointerLoader = std::shared_ptr<void> (*)(std::string_view path);
void RegisterPointer(const std::type_info& pointerType, PointerLoader load);
/// Null too for a type that nobody registered.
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
