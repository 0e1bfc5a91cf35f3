/*
 * Saves the versus statistics, the flag for the tag mode and the event records as one text. The
 * first and last are parts that pack themselves with their own separators.
 */
#include "player/progress/PvPProgressionData.h"

#include "core/data/PackedText.h"

static constexpr const char* progressEnd = "79;";

void PvPProgressionData::Pack(PackedText& f)
{
    f.Part([this] { return m_PvPStatsData.Pack(); },
           [this](const std::string& text) { return m_PvPStatsData.Load(text); });
    f(m_TagModeUnPlayed, 0);
    f.Part([this] { return m_EventSpecificDataHandler.Pack(); },
           [this](const std::string& text) { return m_EventSpecificDataHandler.Load(text); });
    f.SkipField(); // the text ends with a separator, so an empty field follows
}

std::string PvPProgressionData::Pack() const { return PackedText::Write(progressEnd, *this); }
bool PvPProgressionData::Load(const std::string& text)
{
    // An empty text is valid and changes nothing, so a new object keeps `m_TagModeUnPlayed` at 1.
    return text.empty() || PackedText::Read(text, progressEnd, *this);
}
