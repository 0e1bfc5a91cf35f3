/*
 * Builds the text keys by which motion tables are recognized, and the hashes that stand for these
 * keys. KeyOf joins the parts with "|"; RootKey and BoneKey differ only in the kind and the list
 * of bones that they pass to it. A clip has a key only after NoteClipSource has recorded its
 * source, since both read the shared map clipSources.
 */
#include "determinism/tables/TableKeys.h"

#include "determinism/tables/FightContent.h"
#include "determinism/tables/TableFigure.h"
#include "determinism/tables/TableFile.h"
#include "engine/anim/Animator.h"
#include "engine/base/Fnv1a.h"
#include "engine/data/OfPackages.h"
#include "engine/data/Text.h"
#include "engine/scene/SceneObject.h"
#include "services/platform/Device.h"

#include <algorithm>
#include <bit>
#include <map>

namespace {

// Ordered by owner, so an entry keeps its place after its copy is destroyed. The source is held
// alive as long as the entry exists.
std::map<std::weak_ptr<Clip>, std::shared_ptr<Clip>, std::owner_less<>> clipSources;
size_t sweepAtCount = 1024; // when the list has so many entries, those of destroyed clips are removed
int sourcesNoted = 0;

std::string Bits(float value) { return Text::Format("{0:x8}", std::bit_cast<uint32_t>(value)); }
std::string StripClone(std::string_view name) { return Text::Trim(Text::Replace(name, "(Clone)", "")); }

/// Returns the name, with an underscore for everything but letters, digits and these marks.
std::string Sanitize(std::string_view name, std::u16string_view marks)
{
    std::u32string clean;
    for (char16_t unit : Text::ToUtf16(name)) {
        bool isKept = Text::IsLetterOrDigit(unit) || marks.find(unit) != marks.npos;
        clean += isKept ? unit : U'_';
    }
    return Text::FromCharacters(clean);
}

std::optional<std::string> KeyOf(const std::string& kind, const Animator& live,
                                 const AnimatorController* baseController, const std::shared_ptr<Clip>& clip,
                                 const std::string& bones)
{
    auto source = clipSources.find(clip);
    if (source == clipSources.end()) return std::nullopt;
    // Without a controller its part stays empty, but the separators remain. The bones bring their
    // own "|", so they form an additional part.
    const std::string parts[] = {kind,
                                 TableKeys::ModelKey(live),
                                 StripClone(source->second->Name()),
                                 Bits(clip->Length()),
                                 baseController ? StripClone(baseController->Name()) : "",
                                 std::to_string(MotionTable::SamplesPerSecond),
                                 Bits(MotionTable::Unit) + bones,
                                 TableKeys::VersionTag()};
    return Text::Join(parts, "|");
}

}

void TableKeys::NoteClipSource(const std::shared_ptr<Clip>& copy, const std::shared_ptr<Clip>& source)
{
    // If a copy is noted twice, the later source counts.
    clipSources[copy] = source;
    ++sourcesNoted;
    if (clipSources.size() < sweepAtCount) return;
    std::erase_if(clipSources, [](const auto& entry) { return entry.first.expired(); });
    // The limit never shrinks. If 900 of 1024 entries survive, the next sweep comes at 1800; if
    // 100 survive, it stays at 1024. This avoids a sweep on every call while most clips are alive.
    sweepAtCount = std::max(sweepAtCount, 2 * clipSources.size());
}
int TableKeys::SourcesNoted() { return sourcesNoted; }

std::optional<std::string> TableKeys::RootKey(const Animator& live, const AnimatorController* baseController,
                                              const std::shared_ptr<Clip>& clip)
{
    return KeyOf("root", live, baseController, clip, "");
}

std::optional<std::string> TableKeys::BoneKey(const TableFigure& figure, const std::shared_ptr<Clip>& clip, int variant)
{
    // The variant is a part of the kind, as in "bones3". Another order of the same paths gives
    // another key.
    return KeyOf("bones" + std::to_string(variant), *figure.animator, figure.controller.get(), clip,
                 "|" + Text::Join(figure.Paths, ";"));
}

std::string TableKeys::ModelKey(const Animator& live)
{
    const std::string& figure = live.Object().Name();
    // Without a skeleton asset, the figure's name is used: the skeleton that the figure gets in its first step has this
    // name.
    const std::string& avatar = live.FigureSkeleton() ? live.FigureSkeleton()->Name() : figure;
    // Only the figure's name loses "(Clone)": without a skeleton, "Hero(Clone)" gives
    // "Hero__Hero_Clone_".
    return Sanitize(StripClone(figure) + "__" + avatar, u"-");
}

uint64_t TableKeys::Fnv(std::string_view key)
{
    uint64_t hash = Fnv1a::Offset64;
    // Each UTF-16 unit goes in with its low byte first, whatever the byte order of the device: "A"
    // is hashed as 0x41, 0x00.
    for (char16_t unit : Text::ToUtf16(key))
        for (int shift : {0, 8}) hash = Fnv1a::Step64(hash, static_cast<std::byte>(unit >> shift));
    return hash;
}

const std::string& TableKeys::VersionTag()
{
    // Never deleted, so the returned reference doesn't die with the static objects at exit.
    static auto& tag = *new OfPackages<std::string>([] {
        return Text::Format("{0}_{1:x16}_f{2}", Sanitize(Device::BuildVersion(), u"-."), FightContent::Get().all,
                            TableFile::CacheFormat);
    });
    return tag.GetOrMake();
}
