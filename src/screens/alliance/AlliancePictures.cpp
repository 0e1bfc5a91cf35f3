/*
 * Finds the textures for crests and flags, and converts between a crest's index and the custom
 * data that an alliance stores. Indices count from 0, but stored numbers and texture names count
 * from 1.
 */
#include "screens/alliance/AlliancePictures.h"

#include "backend/clans/QV_Clan.h"
#include "engine/data/Json.h"
#include "engine/data/Resources.h"
#include "engine/data/Text.h"
#include "engine/render/Texture.h"
#include "online/AsyncAlliance.h"
#include "screens/alliance/eCountryCode.h"

static constexpr const char* folder = "03_UI_Assets/Textures/Alliance/";

std::string AlliancePictures::CrestName(int index) { return Text::Format("Alliance_{0:D2}", index + 1); }

std::string AlliancePictures::CustomData(int index)
{
    Json data = Json::Object();
    // Index 14 is stored as "15", which IndexIn turns back into 14.
    data.Set("IconName", Text::Format("{0:D2}", index + 1));
    return data.Write();
}

static int IndexIn(const std::string& customData)
{
    // Custom data without a readable number counts as 1, so the first crest is shown.
    return Text::ToInt(AsyncAlliance::ClanIcon(customData)).value_or(1) - 1;
}
int AlliancePictures::IndexOf(const QV_Clan& clan) { return IndexIn(clan.customData); }

std::shared_ptr<Texture> AlliancePictures::Crest(const std::string& name)
{
    return Resources::Load<Texture>(folder + name);
}

std::shared_ptr<Texture> AlliancePictures::CrestOf(const QV_Clan& clan) { return CrestOf(clan.customData); }
std::shared_ptr<Texture> AlliancePictures::CrestOf(const std::string& customData)
{
    return Crest(CrestName(IndexIn(customData)));
}

std::shared_ptr<Texture> AlliancePictures::Flag(const std::string& country)
{
    const auto known = EnumFrom<eCountryCode>(country).value_or(eCountryCode::NONE);
    // The folder must become a std::string first, because two character pointers can't be added.
    return Resources::Load<Texture>(std::string(folder) + "Flags/" + Text::ToLower(EnumText(known)));
}
