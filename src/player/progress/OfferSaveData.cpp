/*
 * Keeps the state of each offer under its id and saves it together with the date of the last daily
 * purchase. In the text, the offers come first and the date second, each followed by the same
 * separator.
 */
#include "player/progress/OfferSaveData.h"

#include "core/data/PackedText.h"
#include "engine/data/Text.h"

static constexpr const char* offerEnd = "31;";
static constexpr const char* _stDailySep = "32;";

ActiveIngameOfferItem* OfferSaveData::Get(int offerId)
{
    auto offer = m_ActiveIngameOffers.find(offerId);
    return offer == m_ActiveIngameOffers.end() ? nullptr : &offer->second;
}

void ActiveIngameOfferItem::Pack(PackedText& f)
{
    f(offerId, 0);
    f(triggeredTimeInSecs, 0);
    f(treggeredSessionNo, 0);
    f(triggerCount, 0);
    f.Flag(isPuchased);
    f.Flag(isOfferActive);
    f(lifeTimeCounter, 0);
    f(lifeTimeFrequecyCount, 0);
    // This field may be left out because it comes last, so no other field loses its place. When
    // reading, its absence gives -1.
    if (f.IsReading() || triggeredBefore > 0) f(triggeredBefore, -1);
}

std::string OfferSaveData::Pack() const
{
    std::vector<std::string> entries;
    for (const auto& [id, offer] : m_ActiveIngameOffers) entries.push_back(PackedText::Write("|", offer));
    return Text::Join(entries, offerEnd) + _stDailySep + m_dailyOfferPurchaseDate + _stDailySep;
}

bool OfferSaveData::Load(const std::string& text)
{
    bool isSound = true;
    m_ActiveIngameOffers.clear();
    std::vector<std::string> parts = Text::Split(text, _stDailySep);
    for (const std::string& entry : Text::SplitWithoutEmpty(parts[0], offerEnd)) {
        ActiveIngameOfferItem offer;
        isSound &= PackedText::Read(entry, "|", offer);
        // The number is saved, but counting starts again at 0 after each load.
        offer.triggerCount = 0;
        // If an id occurs twice, the first entry stays.
        m_ActiveIngameOffers.try_emplace(offer.offerId, offer);
    }
    // Without a date in the text, the member keeps its former value.
    if (parts.size() > 1 && !parts[1].empty()) m_dailyOfferPurchaseDate = parts[1];
    return isSound;
}
