#include "fight/presentation/SkinSpots.h"

#include "engine/base/program/Log.h"
#include "engine/data/Gltf.h"
#include "engine/data/Json.h"
#include "engine/data/OfPackages.h"
#include "engine/data/ResourceCopies.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>

namespace {

struct Measured
{
    SkinSpots::Spots spots;
    std::vector<SkinSpots::Flesh> flesh;
};
using Skins = std::map<std::string, Measured, std::less<>>;

Skins ReadSkins()
{
    Skins skins;
    Resources::AnyCopy("characters/Skin.json", [&](const std::string& text) {
        const Result<Json> table = Json::Parse(text);
        if (!table) Log::Error("characters/Skin.json: " + table.Error());
        if (!table) return false;
        for (const auto& [figure, parts] : table->AllMembers())
            for (const auto& [name, numbers] : parts.AllMembers()) {
                const auto place = [&](size_t at) {
                    return Gltf::FromFile({numbers[at].Float(), numbers[at + 1].Float(), numbers[at + 2].Float()});
                };
                if (name.find('.') != std::string::npos) {
                    skins[figure].spots[name] = place(0);
                    continue;
                }
                constexpr size_t each = 7; // numbers for each volume: both ends, and the radius
                for (size_t at = 0; at + each <= numbers.Count(); at += each)
                    skins[figure].flesh.push_back({name, place(at), place(at + 3), numbers[at + 6].Float()});
            }
        return true;
    });
    return skins;
}

const Measured& MeasuredOf(std::string_view figure)
{
    static auto& read = *new OfPackages<Skins>(ReadSkins);
    static const Measured none;
    const Skins& skins = read.GetOrMake();
    const auto found = skins.find(figure);
    return found == skins.end() ? none : found->second;
}

/// The figure's object can have any name, so the name of its mesh is used.
const Measured& MeasuredOf(const SceneObject& figure)
{
    for (int i = 0; i < figure.ChildCount(); ++i)
        if (const Measured& skin = MeasuredOf(figure.Child(i).Name()); !skin.spots.empty()) return skin;
    return MeasuredOf(figure.Name());
}

}

const SkinSpots::Spots& SkinSpots::Of(std::string_view figure) { return MeasuredOf(figure).spots; }
const SkinSpots::Spots& SkinSpots::Of(const SceneObject& figure) { return MeasuredOf(figure).spots; }
const std::vector<SkinSpots::Flesh>& SkinSpots::FleshOf(const SceneObject& figure) { return MeasuredOf(figure).flesh; }

Vec3 SkinSpots::PlaceOn(const Spots& skin, const std::string& spot)
{
    const auto found = skin.find(spot);
    return found == skin.end() ? Vec3(0.0f) : found->second;
}

Vec3 SkinSpots::PlaceOn(const SceneObject& figure, const std::string& spot)
{
    const SceneObject* joint = figure.FindDeep(spot.substr(0, spot.find('.')));
    return joint ? joint->ToWorld(PlaceOn(Of(figure), spot)) : figure.Position();
}

std::string SkinSpots::OtherSide(std::string spot)
{
    const size_t dot = std::min(spot.find('.'), spot.size());
    if (dot == 0) return spot;
    char& side = spot[dot - 1];
    side = side == 'L' ? 'R' : side == 'R' ? 'L' : side;
    const std::string way = spot.substr(dot, spot.find('@') - dot);
    if (way == ".left") return spot.replace(dot, way.size(), ".right");
    if (way == ".right") return spot.replace(dot, way.size(), ".left");
    return spot;
}
