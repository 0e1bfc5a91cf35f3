/*
 * Finds assets and plain files by path in a stack of folders: the game's own at the bottom, added
 * packages above it, the latest on top. Load looks in memory first, then passes the copies that
 * AnyCopy reads to the type's loaders until one makes an asset. Loaders must be registered before
 * their type is asked for. The shared State has a lock that isn't recursive, so loaders and
 * callbacks that may load more run after it is released. A change of folders empties the caches
 * and raises the number that Changes returns.
 */
#include "engine/data/Resources.h"

#include "engine/base/program/Log.h"
#include "engine/data/ContentCheck.h"
#include "engine/data/Files.h"
#include "engine/data/OwnContent.h"
#include "engine/data/ResourceCopies.h"
#include "engine/data/ResourceHold.h"
#include "engine/data/StartFiles.h"
#include "engine/data/WarmUp.h"
#include "engine/data/bytes/Digest.h"

#include <algorithm>
#include <atomic>
#include <map>
#include <mutex>
#include <set>
#include <typeindex>

namespace Resources {
namespace {

struct Ending
{
    std::string text;
    Resources::Loader load;
};

struct State
{
    std::mutex lock; // held for look-ups only, not while an asset is loaded: its loader may load further assets
    // the game's own folder first, then the packages in the order they were added
    std::vector<std::string> roots = {KRAVIX_CONTENT_DIR};
    std::atomic<int> changes = 0; // how often folders with packages were added or removed
    // in the order in which Load tries them
    std::map<std::type_index, std::vector<Ending>> endings;
    // weak, so that an asset lives only as long as someone uses or holds it
    std::map<std::pair<std::type_index, std::string>, std::weak_ptr<Asset>, std::less<>> loaded;
    int holds = 0;
    // keeps assets alive that were loaded while `holds` is above zero
    std::vector<std::shared_ptr<Asset>> held;
    std::map<std::type_index, std::vector<std::string>> listed;
    std::map<std::string, Resources::PointerLoader, std::less<>> pointers;
};
State& Get()
{
    // Never deleted, so that it can still be used while other static objects are destroyed.
    static State* state = new State;
    return *state;
}

// A copy with the latest package first, so that callers can read files without holding the lock.
std::vector<std::string> Roots()
{
    std::lock_guard guard(Get().lock);
    return {Get().roots.rbegin(), Get().roots.rend()};
}

// A copy, because loaders run without the lock and may ask for further endings. A type without a
// loader is a programming error.
std::vector<Ending> EndingsOf(const std::type_info& type)
{
    std::lock_guard guard(Get().lock);
    auto known = Get().endings.find(type);
    ASSERT(known != Get().endings.end(), std::string("no loader was registered for ") + type.name());
    return known->second;
}

std::shared_ptr<Asset> InMemory(const std::type_info& type, const std::string& path)
{
    std::lock_guard guard(Get().lock);
    auto known = Get().loaded.find(std::pair(std::type_index(type), path));
    // An entry may outlive its asset; lock() then gives null, and the asset is loaded again.
    return known == Get().loaded.end() ? nullptr : known->second.lock();
}

void Remember(const std::type_info& type, const std::string& path, const std::shared_ptr<Asset>& asset)
{
    std::lock_guard guard(Get().lock);
    Get().loaded[std::pair(std::type_index(type), path)] = asset;
    if (Get().holds > 0) Get().held.push_back(asset);
}

/// The assets that this thread is loading: the one that was asked for, another that it needs, and so on. An asset that
/// needs itself is an error.
class Loading
{
public:
    Loading(const std::type_info& type, const std::string& path) { Chain().emplace_back(type, path); }
    ~Loading() { Chain().pop_back(); }
    Loading(const Loading&) = delete;
    Loading& operator=(const Loading&) = delete;

    // The chain belongs to the thread, so two threads may load the same asset at once without
    // being taken for a circle. The same path with another type isn't a circle either.
    static bool Has(const std::type_info& type, const std::string& path)
    {
        return std::ranges::find(Chain(), std::pair(std::type_index(type), path)) != Chain().end();
    }

private:
    static std::vector<std::pair<std::type_index, std::string>>& Chain()
    {
        thread_local std::vector<std::pair<std::type_index, std::string>> chain;
        return chain;
    }
};

// Runs `change` under the lock, so it must not call anything that takes the lock again, such as
// Roots. Assets that are in use stay valid for their users; only the look-up forgets them.
void ChangeRoots(const std::function<void(std::vector<std::string>& roots)>& change)
{
    std::lock_guard guard(Get().lock);
    change(Get().roots);
    ++Get().changes;
    Get().loaded.clear(); // assets are loaded again, since other packages may have other versions
    Get().listed.clear();
}

// Without a folder there is no leading slash: "" and "a" give "a", "ui" and "a" give "ui/a".
std::string Joined(std::string_view folder, std::string_view name)
{
    return folder.empty() ? std::string(name) : std::string(folder) + "/" + std::string(name);
}

// Works without a slash too: npos + 1 is 0, so the whole path is returned.
std::string_view LastSegment(std::string_view path) { return path.substr(path.rfind('/') + 1); }

std::string_view WithoutSlashes(std::string_view path)
{
    while (path.ends_with('/')) path.remove_suffix(1);
    return path;
}

}
}

std::shared_ptr<Asset> Resources::Load(const std::type_info& type, std::string_view given)
{
    std::string path(given);
    if (auto known = InMemory(type, path)) return known;
    // Without this check, loaders that need each other would call Load until the stack overflows.
    // The inner request gets null instead.
    if (Loading::Has(type, path)) {
        Log::Error("A resource needs itself: " + path);
        return nullptr;
    }
    const Loading loading(type, path);
    // The order of endings counts more than that of packages: the first ending in the game's own
    // folder is preferred to the second ending in the latest package.
    for (const Ending& ending : EndingsOf(type)) {
        std::shared_ptr<Asset> asset;
        // A loader that returns null refuses this copy, and AnyCopy goes on with the next older
        // one.
        const auto isLoaded = [&](const std::string& bytes) {
            asset = ending.load(path, bytes);
            return asset != nullptr;
        };
        if (!AnyCopy(path + ending.text, isLoaded)) continue;
        asset->SetName(std::string(LastSegment(path)));
        Remember(type, path, asset);
        return asset;
    }
    return nullptr;
}

Resources::Hold::Hold()
{
    std::lock_guard guard(Get().lock);
    ++Get().holds;
}

// Holds may overlap; only the end of the last one lets the assets go. Locals are destroyed in
// reverse order, so the guard, declared second, unlocks before `released` destroys its assets.
Resources::Hold::~Hold()
{
    std::vector<std::shared_ptr<Asset>> released; // assets that are destroyed after the lock is released
    std::lock_guard guard(Get().lock);
    if (--Get().holds == 0) released.swap(Get().held);
}

std::vector<std::shared_ptr<Asset>> Resources::LoadAll(const std::type_info& type, std::string_view folder)
{
    std::vector<std::string> paths;
    std::vector<Ending> endings = EndingsOf(type);
    for (const std::string& file : ListFiles(folder))
        for (const Ending& ending : endings)
            if (file.ends_with(ending.text)) paths.push_back(file.substr(0, file.size() - ending.text.size()));
    std::sort(paths.begin(), paths.end());
    // The same path appears twice if a file exists with two endings of the type, but the asset is
    // loaded once.
    paths.erase(std::unique(paths.begin(), paths.end()), paths.end());

    std::vector<std::shared_ptr<Asset>> assets;
    for (const std::string& path : paths)
        if (auto asset = Load(type, path)) assets.push_back(std::move(asset));
    return assets;
}

Resources::WarmFiles Resources::WarmUp(const std::string& folder)
{
    // checksums by path: `own` of the files that ship with the game, `all` of the files that are used together with the
    // installed packages
    std::map<std::string, uint32_t> own, all;
    for (const std::string& root : Roots()) { // the game's own folder comes last
        // Emptied for each folder, so that after the loop only the files of the game's own folder
        // are left.
        own.clear();
        // try_emplace keeps the first checksum, that of the latest package, while `own` is
        // assigned in any case. If a file has checksum 5 in a package and 9 in the game, `all`
        // gets 5 and `own` 9. Files that can't be read are left out of both.
        for (const std::string& file : Files::ListDeep(Joined(root, folder)))
            if (const Result<std::string> bytes = Files::Read(Joined(Joined(root, folder), file)))
                all.try_emplace(file, own[file] = Digest::Crc32(*bytes));
    }
    // The map is sorted by path, so the sum doesn't depend on the order in which files were
    // listed. Without packages both sums are equal.
    const auto sum = [](const std::map<std::string, uint32_t>& files) {
        std::string text;
        for (const auto& [file, bytes] : files) text += file + std::to_string(bytes);
        return Digest::Crc32(text);
    };
    return {sum(own), sum(all)};
}

std::optional<std::string> Resources::ReadFile(std::string_view path)
{
    std::optional<std::string> first;
    // Accepts whatever comes first, so the latest copy that can be read wins. Without one, the
    // result stays empty.
    AnyCopy(path, [&](std::string bytes) {
        first = std::move(bytes);
        return true;
    });
    return first;
}

bool Resources::AnyCopy(std::string_view path, const std::function<bool(std::string bytes)>& serves)
{
    if (!Files::IsInside(path)) {
        Log::Warning("No resource lies outside its package: " + std::string(path));
        return false;
    }
    // Folders without the file are passed over silently; a copy that exists but can't be read is
    // logged, and the next one gets its turn.
    for (const std::string& root : Roots()) {
        std::string file = Joined(root, path);
        if (!Files::Exists(file)) continue;
        StartFiles::AddFile(file);
        Result<std::string> bytes = Files::Read(file);
        if (!bytes)
            Log::Error(bytes.Error());
        else if (serves(std::move(*bytes)))
            return true;
    }
    return false;
}

std::vector<std::string> Resources::ListFiles(std::string_view given)
{
    // Otherwise "ui/fonts/" would give paths with two slashes, which differ from those for
    // "ui/fonts".
    std::string_view folder = WithoutSlashes(given);
    if (!Files::IsInside(folder)) return {};
    std::vector<std::string> files;
    for (const std::string& root : Roots())
        for (const std::string& name : Files::List(Joined(root, folder))) files.push_back(Joined(folder, name));
    // A file that several packages have is listed once.
    std::sort(files.begin(), files.end());
    files.erase(std::unique(files.begin(), files.end()), files.end());
    return files;
}

std::vector<std::string> Resources::ListAll(const std::type_info& type)
{
    // Has to come before the guard, since EndingsOf takes the same lock.
    std::vector<Ending> endings = EndingsOf(type);
    std::lock_guard guard(Get().lock);
    // The lock is held during the whole search, so that no change of folders can come between the
    // search and the storing of its result. Later calls return the stored list until the folders
    // change.
    auto [entry, isNew] = Get().listed.try_emplace(type);
    if (!isNew) return entry->second;
    std::set<std::string> paths;
    for (const std::string& root : Get().roots)
        for (const std::string& file : Files::ListDeep(root))
            for (const Ending& ending : endings)
                if (file.ends_with(ending.text)) paths.insert(file.substr(0, file.size() - ending.text.size()));
    return entry->second = {paths.begin(), paths.end()};
}

void Resources::AddRoot(std::string folder)
{
    ChangeRoots([&](std::vector<std::string>& roots) {
        // A folder that is added again moves to the end and becomes the latest.
        std::erase(roots, folder);
        roots.push_back(std::move(folder));
    });
}

// Counts as a change and empties the caches even if the folder wasn't there.
void Resources::RemoveRoot(const std::string& folder)
{
    ChangeRoots([&](std::vector<std::string>& roots) { std::erase(roots, folder); });
}

Resources::OwnContent::OwnContent()
{
    if (Roots().size() == 1) return; // there are no packages, and the assets in memory may stay
    ChangeRoots([&](std::vector<std::string>& roots) {
        // The first folder is the game's own and stays; the others are kept in their order.
        m_leftOut.assign(roots.begin() + 1, roots.end());
        roots.resize(1);
    });
}

Resources::OwnContent::~OwnContent()
{
    // Nothing was left out, so the caches can stay as they are. Otherwise the packages return
    // behind any that were added meanwhile, and take precedence over them.
    if (m_leftOut.empty()) return;
    ChangeRoots(
        [&](std::vector<std::string>& roots) { roots.insert(roots.end(), m_leftOut.begin(), m_leftOut.end()); });
}

bool Resources::AreFound()
{
    // The fonts serve as the sign that the content folder is in place.
    if (!ListFiles("ui/fonts").empty()) return true;
    Log::Error("The program's files are missing. They should be in " KRAVIX_CONTENT_DIR);
    return false;
}

// Atomic, so it needs no lock. OfPackages compares it with the number from its last call to see
// whether its value is out of date.
int Resources::Changes() { return Get().changes; }

void Resources::RegisterLoader(const std::type_info& type, std::string ending, Loader loader)
{
    std::lock_guard guard(Get().lock);
    std::vector<Ending>& endings = Get().endings[type];
    // A loader for a known ending replaces the old one and goes to the end of the order: after A
    // and B, registering A again gives B, A.
    std::erase_if(endings, [&](const Ending& known) { return known.text == ending; });
    endings.push_back({std::move(ending), std::move(loader)});
}

void Resources::RegisterPointer(const std::type_info& pointerType, PointerLoader load)
{
    std::lock_guard guard(Get().lock);
    // Stored by the type's name, because LoadForPointer is given only that.
    Get().pointers[pointerType.name()] = load;
}

std::shared_ptr<void> Resources::LoadForPointer(const char* pointerTypeName, std::string_view path)
{
    // Copied out under the lock but called after it, since the loader may call Load, which takes
    // the lock itself. An unknown type gives null.
    PointerLoader load = nullptr;
    {
        std::lock_guard guard(Get().lock);
        auto known = Get().pointers.find(std::string_view(pointerTypeName));
        if (known != Get().pointers.end()) load = known->second;
    }
    return load ? load(path) : nullptr;
}
