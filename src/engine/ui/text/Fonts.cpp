/*
 * Finds a face that can show a character: first in the wanted family, then in the listed fallback
 * files, then among the system's fonts. If none has it, the family's own face is returned all the
 * same. The collection is built on the first call and owns every face it opens, so the faces it
 * hands out last until CloseAll.
 */
#include "engine/ui/text/Fonts.h"

#include "engine/base/program/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/data/Resources.h"
#include "engine/ui/text/FontFace.h"
#include "engine/ui/text/SystemFonts.h"

#include <hb.h>

#include <map>
#include <memory>

static const std::string folder = "ui/fonts/";

namespace Fonts {
namespace {

struct Family
{
    std::string files[4]; // the files for regular, bold, italic, and bold italic letters; empty if missing
};

/// Whether the character is visible. Invisible ones only affect their neighbours, and use the same font.
bool IsSeen(char32_t character)
{
    const auto category = hb_unicode_general_category(hb_unicode_funcs_get_default(), character);
    // Spaces count as seen; a zero width joiner, U+200D, is a format character and doesn't.
    return category != HB_UNICODE_GENERAL_CATEGORY_CONTROL && category != HB_UNICODE_GENERAL_CATEGORY_FORMAT;
}

class Collection
{
public:
    Collection()
    {
        std::optional<std::string> text = Resources::ReadFile(folder + "fonts.json");
        Result<Json> listed = Json::Parse(text.value_or(""));
        if (!listed) {
            Log::Error("the list of fonts can't be read: " + listed.Error());
            // Both lists stay empty, and Choose then returns an empty choice for every name.
            return;
        }
        static constexpr const char* styles[] = {"regular", "bold", "italic", "boldItalic"};
        for (const auto& [name, family] : (*listed)["families"].AllMembers())
            for (int i = 0; i < 4; ++i) m_families[name].files[i] = family[styles[i]].Text();
        for (const Json& file : (*listed)["fallbacks"].AllItems()) m_fallbacks.push_back(file.Text());
    }

    FontChoice Choose(std::string_view name, char32_t character, bool isBold, bool isItalic)
    {
        // The map is sorted, so an unknown family gets a copy of the first by name: with "body"
        // and "title" listed, "menu" takes the files of "body".
        auto found = m_families.find(name);
        if (found == m_families.end()) {
            if (m_families.empty()) return {};
            Log::Error("there is no font family \"" + std::string(name) + "\"");
            // remembered, so that a missing family is reported once
            found = m_families.emplace(name, m_families.begin()->second).first;
        }
        FontChoice own = ChooseStyle(found->second, isBold, isItalic);
        if (!own.face || own.face->Has(character)) return own;
        // Tried in the order of the list, and opened only when reached. Bold is given up here, but
        // italic is still imitated.
        for (const std::string& file : m_fallbacks)
            if (const FontFace* face = Open(file); face && face->Has(character)) return {face, false, isItalic};
        const FontFace* systems = OpenSystems(character);
        return systems ? FontChoice{systems, false, isItalic} : own;
    }

private:
    FontChoice ChooseStyle(const Family& family, bool isBold, bool isItalic)
    {
        // Bold adds 1 and italic 2, so bold italic is files[3], which matches the order of the
        // styles in the constructor.
        const std::string& exact = family.files[(isBold ? 1 : 0) + (isItalic ? 2 : 0)];
        if (!exact.empty()) return {Open(exact), false, false};
        // Slanting a real bold file is preferred to thickening and slanting the regular one.
        if (isItalic && isBold && !family.files[1].empty()) return {Open(family.files[1]), false, true};
        return {Open(family.files[0]), isBold, isItalic};
    }

    const FontFace* Open(const std::string& file)
    {
        // Inserted as null before the file is read, so a font that fails is reported once and not
        // tried again.
        auto [place, isNew] = m_faces.try_emplace(file);
        if (!isNew) return place->second.get();
        if (auto bytes = Resources::ReadFile(folder + file + ".ttf")) place->second = FontFace::Open(std::move(*bytes));
        if (!place->second) Log::Error("the font " + file + " can't be opened");
        return place->second.get();
    }

    const FontFace* OpenSystems(char32_t character)
    {
        const auto file = IsSeen(character) ? SystemFonts::With(character) : std::nullopt;
        if (!file) return nullptr;
        auto [place, isNew] = m_faces.try_emplace(file->path + ":" + std::to_string(file->face));
        if (isNew) place->second = FontFace::Open(Files::Read(file->path).ValueOr(""), file->face);
        return place->second.get();
    }

    std::map<std::string, Family, std::less<>> m_families;
    std::vector<std::string> m_fallbacks;
    std::map<std::string, std::unique_ptr<FontFace>> m_faces;
};

std::unique_ptr<Collection>& Get()
{
    static auto* collection = new std::unique_ptr<Collection>;
    return *collection;
}

}
}

FontChoice Fonts::Choose(std::string_view family, char32_t character, bool isBold, bool isItalic)
{
    if (!Get()) Get() = std::make_unique<Collection>();
    return Get()->Choose(family, character, isBold, isItalic);
}

// Destroys all faces, so no face from an earlier choice may be used afterwards. The next Choose
// reads the list again.
void Fonts::CloseAll() { Get().reset(); }
