/*
 * Turns the war ratings into a text with ";" between its fields, and back. Load runs the text
 * through the same Pack that lists the fields, so their order there is the order in the text.
 */
#include "social/war/WarPersistentData.h"

#include "backend/clans/QV_Clan.h"
#include "core/data/PackedText.h"

WarPersistentData WarPersistentData::ReadRatings(const QV_Clan& clan)
{
    WarPersistentData data;
    const auto shared = clan.savedData.find(PersistantDataKey);
    if (shared != clan.savedData.end()) data.Load(shared->second);
    return data;
}

bool WarPersistentData::Load(const std::string& text)
{
    constexpr size_t fewest = 3; // two fields, and the empty one after the last separator
    // Reads into a second object, so that a refused text leaves this one as it was.
    WarPersistentData read;
    PackedText fields(text, ";");
    if (fields.Count() < fewest) return false;
    read.Pack(fields);
    read.Timestamp = PastMoment(read.Timestamp).IfKnown();
    // The time must be strictly later: loading the same text twice returns false the second time.
    if (!fields.IsSound() || read.Timestamp <= Timestamp) return false;
    *this = read;
    return true;
}

void WarPersistentData::Pack(PackedText& f)
{
    f(Timestamp);
    f(LastCompletedRating);
    f(RatingBefore, 0.0);
    f.SkipField(); // skips the empty part after the text's last separator
}

std::string WarPersistentData::Pack() const { return PackedText::Write(";", *this); }
