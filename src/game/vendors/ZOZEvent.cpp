#include "game/vendors/ZOZEvent.h"

#include "backend/QV_Player.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "engine/data/Text.h"
#include "fight/engine/KRN.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/ModeProgression.h"
#include "fight/teams/TagManager.h"
#include "game/GameManager.h"
#include "game/vendors/ZPLDevToDevManager.h"
#include "items/ItemNames.h"
#include "modes/events/EventManager.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/rewards/LootOpening.h"
#include "roster/CharacterDetails.h"
#include "services/vendors/VendorSdk.h"
#include "shop/offers/QVOssineManager.h"

#include <fmt/format.h>

namespace {

using ZOZEvent::SendEvent;

// --- Wrestlers

Json::Members Superstar(const CharacterDetails& who, int countsFrom)
{
    return {
        {"SuperstarEnum", EnumText(who.m_eNames)},           {"SuperstarRarity", EnumText(who.m_characterRarity)},
        {"SuperstarClass", EnumText(who.m_characterColors)}, {"ISuperstarLevel", who.m_currentLevel + countsFrom},
        {"ISuperstarRank", who.m_currentRank + countsFrom},  {"ISuperstarRating", static_cast<int>(who.m_CharRating)}};
}

void OnSuperstarUpgrade(const CharacterDetails& who, const char* type, const char* material)
{
    Json::Members values = Superstar(who, 1);
    values.emplace(values.begin(), "UpgradeType", type);
    values.emplace_back("ISuperstarOverdrive", who.m_OverDriveLevel);
    values.emplace_back("OverdriveMaterial", material);
    SendEvent("SuperstarUpgrade", std::move(values));
}

std::string ShowsOf(const CharacterDetails& who)
{
    std::vector<std::string> shows;
    for (eShowType show : who.m_ShowList) shows.push_back(EnumText(show));
    return Text::Join(shows, "|");
}

void OnCharacterAdded(const CharacterDetails& who)
{
    Json::Members values = Superstar(who, 0);
    const bool isOwned = PlayerData::Current().ReturnCharacterCount(who.m_eNames, who.m_characterRarity) > 1;
    values.emplace_back("OwnedStatus", isOwned ? "Owned" : "Unowned");
    values.emplace_back("ShowTypes", ShowsOf(who));
    SendEvent("CharacterAdded", std::move(values));
}

// --- Matches

std::string TeamText(const Ptr<TagTeam>& team)
{
    std::string text;
    for (const Ptr<CharacterDetails>& who : team ? team->m_CharDetailsList : TagTeam::Characters())
        text += fmt::format("{}{}|{}|{}|{}", text.empty() ? "" : "|", EnumText(who->m_eNames),
                            EnumText(who->m_characterRarity), who->m_CharRating, who->m_CurrentHealth);
    return text.empty() ? "NONE" : text;
}

void AddFighter(Json::Members& values, const std::string& side, const Ptr<TagTeam>& team)
{
    const bool isThere = team && !team->m_CharDetailsList.empty();
    const CharacterDetails* who = isThere ? team->m_CharDetailsList.front().Get() : nullptr;
    values.emplace_back(side + "_Name", who ? EnumText(who->m_eNames) : "NONE");
    values.emplace_back("I" + side + "_Rating", who ? static_cast<int>(who->m_CharRating) : 0);
    values.emplace_back(side + "_Rarity", who ? EnumText(who->m_characterRarity) : "NONE");
}

void OnMatchEnd(double seconds, bool hasWon)
{
    if (KRN::MyLevelManager && KRN::MyLevelManager->m_isForShow) return;
    const std::shared_ptr<EventData>& event = EventManager::Current().CurrentEvent();
    const TagManager& teams = TagManager::Current();
    Json::Members values{
        {"GameMode", EnumText(GameManager::Mode())},
        {"ModeParameter1", event ? event->league->id : ""},
        {"ModeParameter2", ModeProgression::current ? EnumText(ModeProgression::current->GetPlace().target) : ""},
        {"EndType", "FightEnd"},
        {"Result", hasWon ? "WIN" : "LOSE"},
        {"FightTime", seconds}};
    AddFighter(values, "Superstar", teams.m_playerTagTeam);
    AddFighter(values, "Opponent", teams.m_opponentTagTeam);
    values.emplace_back("PlayerTeam", TeamText(teams.m_playerTagTeam));
    values.emplace_back("OpponentTeam", TeamText(teams.m_opponentTagTeam));
    SendEvent("Match_End", std::move(values));
}

// --- What he has

void OnLootcaseOpen(const Loot& loot)
{
    std::string first, second;
    Utility::SetSubtypeStrings(loot.item, first, second);
    SendEvent("LootcaseOpen", {{"LootcaseType", EnumText(loot.type)},
                               {"ItemCat", EnumText(loot.item.m_ItemCategory)},
                               {"SubType1", first},
                               {"SubType2", second},
                               {"Quantity", loot.item.m_quantity}});
}

void OnOfferImpression(const QVOssineManager::ShownPack& pack)
{
    if (!ZPLDevToDevManager::IsZOZEnabled()) return;
    VendorSdk::Of(eVendor::ANALYTICS)
        .Call(eVendorCall::EVENT, "Offer_Impression",
              {{"OfferId", pack.product},
               {"PriceUsd", Text::ToDouble(pack.priceUsd).value_or(0.0)},
               {"Arm", pack.arm},
               {"TriggerSource", pack.trigger}});
}

}

void ZOZEvent::SendEvent(const char* name, Json::Members values)
{
    if (!ZPLDevToDevManager::IsZOZEnabled()) return;
    const bool isInAlliance =
        QV_AsyncMultiplayer::IsInitialized() && QV_AsyncMultiplayer::Instance()->player->HasJoinedClan();
    values.emplace_back("IsInAlliance", isInAlliance ? "Alliance" : "None");
    VendorSdk::Of(eVendor::ANALYTICS).Call(eVendorCall::EVENT, name, values);
}

void ZOZEvent::Start()
{
    static auto& follows = *new std::vector<Connection>;
    if (!follows.empty()) return;
    follows.push_back(LevelManager::OnMatchEnded.Connect(OnMatchEnd));
    follows.push_back(LootOpening::OnLootClaimed.Connect(OnLootcaseOpen));
    follows.push_back(COwnedCharacter::OnReceived.Connect(OnCharacterAdded));
    follows.push_back(QVOssineManager::OnPackShown.Connect(OnOfferImpression));
    follows.push_back(CharacterDetails::OnRankUp.Connect(
        [](const CharacterDetails& who) { OnSuperstarUpgrade(who, "Rank_Up", ""); }));
    follows.push_back(COwnedCharacter::OnOverdriven.Connect([](const CharacterDetails& who, int, bool byMaterial) {
        OnSuperstarUpgrade(who, "Overdrive", byMaterial ? "Material" : "Duplicate");
    }));
    follows.push_back(GameManager::OnStateChanged.Connect([](eGameState state, eGameState before) {
        if (state != eGameState::MENU || before != eGameState::INITIALIZATION) return;
        PlayerSummarySnapShot();
        SendCustomUserProperties();
    }));
}
