#include "modes/events/ModeData.h"

#include "core/balancing/GameVariables.h"
#include "engine/data/Text.h"
#include "fight/kinds/eMoveGender.h"
#include "items/tables/Passes.h"
#include "modes/events/EventReader.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/passes/VipPassManager.h"

namespace {

/// Reads a list of names. Unknown names become `otherwise`, if it is given.
template <class E> void ReadNames(const EventReader& read, const char* key, std::vector<E>& list,
                                  std::optional<E> otherwise = std::nullopt)
{
    const Json* names = read.Find(key);
    if (!names || names->AllItems().empty()) return;
    list.clear();
    for (const Json& name : names->AllItems()) {
        if (name.Text().empty()) continue;
        const std::optional<E> value = EnumFrom<E>(name.Text());
        if (value || otherwise) list.push_back(value ? *value : *otherwise);
    }
}

/// Reads an enumerator's name in upper or lower case, or its number.
template <class E> std::optional<E> EnumInAnyCase(const std::string& name)
{
    constexpr E nobody = static_cast<E>(-1000);
    const E value = Utility::ParseEnum(nobody, name, true);
    return value == nobody ? std::nullopt : std::optional(value);
}

/// Reads a whole number that is written as a text. Anything else leaves the field unchanged.
void ReadWholeNumber(const EventReader& read, const char* key, int& field)
{
    if (const Json* value = read.Find(key)) field = Text::ToInt(value->Text()).value_or(0);
}
void ReadSwitch(const EventReader& read, const char* key, bool& field)
{
    int number = field;
    ReadWholeNumber(read, key, number);
    field = number > 0;
}

void ReadAmount(EventReader& read, const char* key, int& field)
{
    const Json* value = read.Find(key);
    if (!value) return;
    const std::string text = EventReader::TextOf(*value);
    const std::optional<int> amount = text.empty() ? 0 : Text::ToInt(text);
    if (!amount) return read.Fail(key);
    field = *amount;
}

void ReadPlace(const Json& place, ModeData& data)
{
    if (place.AllItems().size() != 4) return;
    for (int i = 0; double* number : {&data.latitude, &data.longitude, &data.radius}) {
        if (!place[i].Text().empty()) *number = Utility::ParseStrToDouble(place[i].Text(), 0.0);
        ++i;
    }
    data.locationStr = place[3].Text(data.locationStr);
}

}

bool ModeData::GetEligible(const CharacterDetails& character) const
{
    if (entry.MaySetOut(character)) return true;
    // if the list contains a certain variant of a character, only that variant may take part
    EntryEligibilty exact = entry;
    exact.bMatchExactCharacter = true;
    return !entry.characterList.empty() && exact.MaySetOut(character);
}

bool ModeData::GetEligibilityActive() const
{
    using enum eEntryRule;
    for (eEntryRule rule : {RARITY, OVERDRIVE, CLASS, SHOW, CHARACTER, GENDER})
        if (entry.HasRule(rule)) return true;
    return EligibleForTitle != eTitle::NONE;
}

static bool HasTitle(eTitle title)
{
    return title == eTitle::NONE || PlayerData::Current().m_inventory->m_ItemsInventory.IsTitleOwned(title);
}
bool ModeData::HasTitle() const { return ::HasTitle(EligibleForTitle); }

bool ModeData::HasVipStage() const
{
    return PlayerData::Current().m_vipPassManager->GetCurrentVipStage() >= stageUnlockLevel;
}

bool ModeData::HasVipAccess() const
{
    return !vip_pass || (PlayerData::Current().m_vipPassManager->Perks().m_VipEventAccess && HasVipStage());
}

bool ModeData::IsShown() const
{
    const bool needsPass = season_pass && !GameVariables::Instance().m_SeasonPassVariable.m_AlwaysShowEvent;
    return ::HasTitle(ShowForTitle) && (!needsPass || PlayerData::HasSeasonPass());
}

/// Whether the player meets the event's conditions and has a wrestler who may take part. A condition about the player's
/// whereabouts is ignored, since a desktop doesn't know where it is.
bool ModeData::CanEnter() const
{
    return HasTitle() && HasVipAccess() && (!season_pass || PlayerData::HasSeasonPass()) &&
           std::ranges::any_of(PlayerData::Current().m_ownedCharacters,
                               [this](const auto& owned) { return GetEligible(*owned.second->m_character); });
}

Result<void> ModeData::CopyFrom(const Json& data)
{
    EventReader price(data["cost"]);
    if (const Json* currency = price.Find("curr")) costType = EventReader::CurrencyOf(currency->Text(), true);
    ReadAmount(price, "qty", cost);
    ReadAmount(price, "disc_qty", disc_cost);
    if (Result<void> read = price.Done(); !read) return read;
    const EventReader looks(data["res"]);
    looks.AnyText("icon", iconName);
    looks.AnyText("bg", bgName);
    EventReader(data).AnyText("location", location);
    return ReadEligibility(data["eligibility"]);
}

Result<void> ModeData::ReadEligibility(const Json& data)
{
    EventReader read(data);
    if (const Json* names = read.Find("starRating"); names && !names->AllItems().empty()) {
        entry.rarityList.clear();
        for (const Json& name : names->AllItems()) {
            if (name.Text().empty()) continue;
            const std::optional<eRarity> rarity = EnumInAnyCase<eRarity>(name.Text());
            if (rarity)
                entry.rarityList.push_back(*rarity);
            else
                read.Fail("starRating");
        }
    }
    if (const std::string& name = read["gender"].Text(); !name.empty()) {
        const std::optional<eMoveGender> gender = EnumInAnyCase<eMoveGender>(name);
        if (!gender) read.Fail("gender");
        entry.moveGender.clear();
        if (gender == eMoveGender::MALE_ONLY || gender == eMoveGender::FEMALE_ONLY) entry.moveGender = {*gender};
    }
    ReadNames(read, "class", entry.colorList, std::optional(eCharacterColors::TRANSPERENT));
    ReadNames(read, "tag", entry.characterTagList, std::optional(eCharacterTag::NONE));
    ReadNames(read, "showType", entry.showTypeList);
    ReadNames(read, "overDrive", entry.overDriveList);
    ReadNames(read, "character", entry.characterList);
    ReadPlace(data["location"], *this);
    ReadWholeNumber(read, "level", unlockLevel);
    ReadWholeNumber(read, "meber_count", memberCountRestriction);
    ReadWholeNumber(read, "stagelevel", stageUnlockLevel);
    ReadSwitch(read, "season_pass", season_pass);
    ReadSwitch(read, "vip_pass", vip_pass);
    if (const Json* title = read.Find("show_for_title"))
        ShowForTitle = EnumFrom<eTitle>(title->Text()).value_or(eTitle::NONE);
    if (const Json* title = read.Find("eligible_for_title")) {
        EligibleForTitle = EnumFrom<eTitle>(title->Text()).value_or(eTitle::NONE);
        ShowForTitle = eTitle::NONE;
    }
    return read.Done();
}
