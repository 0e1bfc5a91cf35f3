/*
 * Turns what happens in the game into named events for the analytics vendor. Start connects the
 * handlers once; most of them collect pairs of name and value and hand them to SendEvent, which
 * drops them while the vendor isn't enabled and otherwise adds the alliance. Shown offers and the
 * price group go to the vendor directly, so they check this themselves and carry no alliance. When
 * the game goes from its initialization to the menu, the player's summary, properties and price
 * group are sent.
 */
#include "game/vendors/ZOZEvent.h"

#include "backend/QV_Player.h"
#include "backend/async/QV_AsyncMultiplayer.h"
#include "engine/data/Text.h"
#include "fight/flow/LevelManager.h"
#include "game/GameManager.h"
#include "game/reports/fields/CharacterFields.h"
#include "game/vendors/ZPLDevToDevManager.h"
#include "items/GachaItem.h"
#include "items/ItemNames.h"
#include "modes/story/StoryModeProgressionData.h"
#include "player/COwnedCharacter.h"
#include "roster/CharacterDetails.h"
#include "services/analytics/ReportCatalogue.h"
#include "services/vendors/VendorSdk.h"
#include "shop/offers/QVOssineManager.h"

namespace {

using Reports::Report;
using ZOZEvent::SendEvent;

// --- Wrestlers

Json::Members Superstar(const CharacterDetails& who, int countsFrom)
{
    // The offset is added to level and rank alike. Upgrades pass 1 and new wrestlers 0, so a
    // stored level of 4 is sent as 5 in "SuperstarUpgrade" but as 4 in "CharacterAdded". The
    // rating loses its fraction.
    return {
        {"SuperstarEnum", EnumText(who.m_eNames)},           {"SuperstarRarity", EnumText(who.m_characterRarity)},
        {"SuperstarClass", EnumText(who.m_characterColors)}, {"ISuperstarLevel", who.m_currentLevel + countsFrom},
        {"ISuperstarRank", who.m_currentRank + countsFrom},  {"ISuperstarRating", static_cast<int>(who.m_CharRating)}};
}

// Serves both kinds of upgrade. The material is empty for a rank up, and tells for an overdrive
// whether a material or a duplicate was used.
void OnSuperstarUpgrade(const CharacterDetails& who, const char* type, const char* material)
{
    Json::Members values = Superstar(who, 1);
    values.emplace(values.begin(), "UpgradeType", type);
    values.emplace_back("ISuperstarOverdrive", who.m_OverDriveLevel);
    values.emplace_back("OverdriveMaterial", material);
    SendEvent("SuperstarUpgrade", std::move(values));
}

/// Reports a new wrestler to this vendor, unless the vendor gets all of the game's reports anyway: they say more about
/// it.
void OnCharacterAdded(const Report& report)
{
    // The function may be unset; then the event is sent.
    if (Reports::isHeard && !Reports::isHeard(Reports::Switch::All)) return;
    const auto& who = report.Get<CharacterDetails>("who");
    Json::Members values = Superstar(who, 0);
    values.emplace_back("OwnedStatus", report.Text("isOwned?Owned:Unowned"));
    values.emplace_back("ShowTypes", QVA::GetCharShowTypeInfo(who, "|"));
    values.emplace_back("ClaimSource", report.Text("source:comesFrom"));
    const auto story = StoryModeProgressionData::Current();
    // Without a current story this is false rather than left out.
    values.emplace_back("IsExtendedStory", story && story->IsTour());
    SendEvent("CharacterAdded", std::move(values));
}

// --- The player's belongings

void OnLootcaseOpen(const Report& report)
{
    const auto& item = report.Get<GachaItem>("item");
    std::string first, second;
    // Fills both texts. They start empty, so a subtype that isn't set is sent as an empty text.
    Utility::SetSubtypeStrings(item, first, second);
    SendEvent("LootcaseOpen", {{"LootcaseType", report.Text("case")},
                               {"ClaimSource", report.Text("source")},
                               {"ItemCat", EnumText(item.m_ItemCategory)},
                               {"SubType1", first},
                               {"SubType2", second},
                               {"Quantity", item.m_quantity}});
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

/// Tells the player's group in the test of prices, whether or not the player ever sees a pack: else the groups couldn't
/// be compared.
void SetStarterPriceArm()
{
    // An empty group sends nothing. The group is set as a property of the player, not as an event,
    // both at the first menu and again when a pack is chosen.
    const std::string group = QVOssineManager::PriceGroup();
    if (ZPLDevToDevManager::IsZOZEnabled() && !group.empty())
        VendorSdk::Of(eVendor::ANALYTICS).Call(eVendorCall::PROPERTY, "STARTER_PRICE_NOV26", {{"value", group}});
}

}

// Takes its own copy of the values, because it appends one. Handlers needn't check whether the
// vendor is enabled, since it is checked here.
void ZOZEvent::SendEvent(const char* name, Json::Members values)
{
    if (!ZPLDevToDevManager::IsZOZEnabled()) return;
    // The order protects the access: the instance is used only after multiplayer is known to be
    // initialized. Before that, the player counts as being in no alliance.
    const bool isInAlliance =
        QV_AsyncMultiplayer::IsInitialized() && QV_AsyncMultiplayer::Instance()->player->HasJoinedClan();
    values.emplace_back("IsInAlliance", isInAlliance ? "Alliance" : "None");
    VendorSdk::Of(eVendor::ANALYTICS).Call(eVendorCall::EVENT, name, values);
}

void ZOZEvent::Start()
{
    // Never deleted, so that the handlers stay connected until the program ends; a filled list
    // makes a second call return at once.
    static auto& follows = *new std::vector<Connection>;
    if (!follows.empty()) return;
    follows.push_back(LevelManager::OnMatchEnded.Connect(SendFight));
    ListenToEnds();
    Reports::Listen("On_Lootcase_Open", OnLootcaseOpen);
    Reports::Listen("On_Character_Added", OnCharacterAdded);
    follows.push_back(QVOssineManager::OnPackShown.Connect(OnOfferImpression));
    follows.push_back(QVOssineManager::OnPackChosen.Connect(SetStarterPriceArm));
    follows.push_back(CharacterDetails::OnRankUp.Connect(
        [](const CharacterDetails& who) { OnSuperstarUpgrade(who, "Rank_Up", ""); }));
    follows.push_back(COwnedCharacter::OnOverdriven.Connect([](const CharacterDetails& who, int, bool byMaterial) {
        OnSuperstarUpgrade(who, "Overdrive", byMaterial ? "Material" : "Duplicate");
    }));
    follows.push_back(GameManager::OnStateChanged.Connect([](eGameState state, eGameState before) {
        // Returning to the menu from a fight comes from another state and sends nothing.
        if (state != eGameState::MENU || before != eGameState::INITIALIZATION) return;
        PlayerSummarySnapShot();
        SendCustomUserProperties();
        SetStarterPriceArm();
    }));
}
