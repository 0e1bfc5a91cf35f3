/*
 * Turns a save's account record into one text, with fields separated by #, and back, and compares
 * two such records. In finds that text within a whole save and ignores invalid numbers in it.
 * IsOutdatedBy builds on IsMatched, so a copy from another account outdates a record whatever its
 * time and progress.
 */
#include "player/save/SyncInfo.h"

#include "backend/async/UserNameRules.h"
#include "engine/data/Json.h"
#include "engine/data/Text.h"

SyncInfo SyncInfo::In(const Json& save)
{
    SyncInfo info;
    (void)info.Load(save[saveKey].Text());
    return info;
}

std::string SyncInfo::Pack() const
{
    // A # within the name would shift all later fields by one place.
    return Text::Format("{0}#{1}#{2}#{3}#{4:0.000000}#{5}#{6}#", Text::Replace(userName, "#", ""), timeStampSec,
                        bIsFlagged ? 1 : 0, bIsCompressed ? 1 : 0, progression, uniqueID, uType);
}

bool SyncInfo::Load(const std::string& data)
{
    std::vector<std::string> parts = Text::Split(data, "#");
    if (parts.size() < 2) return true;
    bool isSound = true;
    auto read = [&](size_t place, auto& field) {
        if (place >= parts.size()) return;
        std::optional<double> number = Text::ToDouble(parts[place]);
        isSound &= number.has_value();
        if (number) field = static_cast<std::remove_reference_t<decltype(field)>>(*number);
    };
    userName = Text::Trim(parts[0]);
    read(1, timeStampSec);
    read(2, bIsFlagged);
    read(3, bIsCompressed);
    read(4, progression);
    if (parts.size() > 5) uniqueID = Text::Trim(parts[5]);
    // A text that ends with the # after the id may yield an empty seventh part, which isn't an
    // invalid number.
    if (parts.size() > 6 && !parts[6].empty()) read(6, uType);
    return isSound;
}

bool SyncInfo::IsMatched(const SyncInfo& other) const
{
    if (!uniqueID.empty() && uniqueID == other.uniqueID) return true;
    return !userName.empty() && UserNameRules::IsMatched(userName, other.userName);
}

bool SyncInfo::IsOutdatedBy(const SyncInfo& copy) const
{
    return !IsMatched(copy) || copy.timeStampSec > timeStampSec || copy.progression > progression;
}
