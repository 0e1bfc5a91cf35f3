#include "engine/ui/text/SystemFonts.h"

#include <fontconfig/fontconfig.h>

#include <memory>

template <auto destroy> struct EndedBy
{
    void operator()(auto* ended) const { destroy(ended); }
};

/// The system's outline fonts, those similar to a text font first. Fonts that add no character are left out.
static std::unique_ptr<FcFontSet, EndedBy<FcFontSetDestroy>> Sorted()
{
    const std::unique_ptr<FcPattern, EndedBy<FcPatternDestroy>> wanted(
        FcPatternBuild(nullptr, FC_FAMILY, FcTypeString, "sans-serif", FC_WEIGHT, FcTypeInteger, FC_WEIGHT_DEMIBOLD,
                       FC_OUTLINE, FcTypeBool, FcTrue, FC_COLOR, FcTypeBool, FcFalse, nullptr));
    FcConfigSubstitute(nullptr, wanted.get(), FcMatchPattern);
    FcDefaultSubstitute(wanted.get());
    FcResult ignored{};
    return decltype(Sorted())(FcFontSort(nullptr, wanted.get(), FcTrue, nullptr, &ignored));
}

std::optional<SystemFonts::File> SystemFonts::With(char32_t character)
{
    static const auto& fonts = *new auto(Sorted());
    for (int i = 0; fonts && i < fonts->nfont; ++i) {
        FcPattern* font = fonts->fonts[i];
        FcCharSet* letters = nullptr;
        FcChar8* path = nullptr;
        // fonts with neither colours nor outlines are bitmaps of a single size, such as those of X
        FcBool hasColors = FcFalse, hasLines = FcFalse;
        int face = 0;
        const bool isKnown = FcPatternGetCharSet(font, FC_CHARSET, 0, &letters) == FcResultMatch &&
                             FcPatternGetString(font, FC_FILE, 0, &path) == FcResultMatch;
        (void)FcPatternGetBool(font, FC_COLOR, 0, &hasColors);
        (void)FcPatternGetBool(font, FC_OUTLINE, 0, &hasLines);
        (void)FcPatternGetInteger(font, FC_INDEX, 0, &face);
        if (isKnown && hasLines && !hasColors && FcCharSetHasChar(letters, character))
            // the lower bits are the face's index in its file; the upper ones name a style
            return File{reinterpret_cast<const char*>(path), face & 0xFFFF};
    }
    return std::nullopt;
}
