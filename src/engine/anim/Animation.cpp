/*
 * Makes clips, skeletons and animator controllers loadable from files, and registers the three
 * animation components under their names. Start only hands over the functions; they run when an
 * asset is loaded. A file that can't be read is logged with its path and gives null. Clips don't
 * go through RegisterReader, because they need their path to find a second file.
 */
#include "engine/anim/Animation.h"

#include "engine/anim/Animator.h"
#include "engine/anim/ClipFile.h"
#include "engine/anim/LegacyAnimation.h"
#include "engine/anim/MotionSmoother.h"
#include "engine/base/program/Log.h"
#include "engine/data/Resources.h"
#include "engine/scene/ComponentTypes.h"

static std::shared_ptr<Asset> LoadClip(const std::string& path, const std::string& bytes)
{
    Result<std::shared_ptr<Clip>> clip = ClipFile::ReadClip(bytes);
    if (!clip) {
        Log::Error("The clip " + path + " can't be read: " + clip.Error());
        return nullptr;
    }
    // The notes lie beside the clip: "walk.glb" has them in "walk.glb.json". A clip without them
    // is complete, and one whose notes can't be read is still used.
    std::optional<std::string> notes = Resources::ReadFile(path + ".json");
    if (notes && !ClipFile::ReadNotes(**clip, *notes)) Log::Error("The notes of clip " + path + " can't be read");
    return *clip;
}

/// Registers `read` as the function that makes assets of type T from the bytes of files with this ending.
template <class T, class Read> static void RegisterReader(const char* ending, Read read)
{
    Resources::RegisterLoader<T>(ending,
                                 [read](const std::string& path, const std::string& bytes) -> std::shared_ptr<Asset> {
                                     Result<std::shared_ptr<T>> asset = read(bytes);
                                     if (asset) return *asset;
                                     Log::Error(path + " can't be read: " + asset.Error());
                                     return nullptr;
                                 });
}

void Animation::Start()
{
    Resources::RegisterLoader<Clip>(".glb", LoadClip);
    // Clips and skeletons share an ending; the asset type keeps their two loaders apart.
    RegisterReader<Skeleton>(".glb", ClipFile::ReadSkeleton);
    RegisterReader<AnimatorController>(".json", AnimatorController::Read);
    ComponentTypes::Register<Animator>("Animator");
    ComponentTypes::Register<LegacyAnimation>("LegacyAnimation");
    ComponentTypes::Register<MotionSmoother>("MotionSmoother");
}
