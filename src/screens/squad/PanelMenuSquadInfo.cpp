#include "screens/squad/PanelMenuSquadInfo.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "items/tables/Materials.h"
#include "player/COwnedCharacter.h"
#include "player/CharacterTraining.h"
#include "player/inventory/PlayerInventory.h"
#include "player/save/PlayerSaveData.h"
#include "roster/CharacterDetails.h"
#include "roster/Warehouse.h"
#include "screens/frame/PanelMenuNavigation.h"
#include "screens/squad/PanelPopUpAbility.h"
#include "screens/squad/SquadStrengths.h"
#include "screens/store/PanelPopupStoreItemInfo.h"
#include "shop/StoreDataManager.h"
#include "shop/offers/UnownedCharacterOffers.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/framework/Popups.h"
#include "ui/shared/MenuManager.h"
#include "ui/shared/PanelMenuHomeCharacterObject.h"
#include "ui/shared/PriceTag.h"
#include "ui/shared/cards/PanelMenuSquadListObject.h"

#include <algorithm>
#include <cmath>
#include <set>

LISTED_COMPONENT(PanelMenuSquadInfo);

void PanelMenuSquadInfo::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, widgetCharacter, buttonOutfit, buttonTrain, labelTrain, priceTrain, buttonOffer, labelCount, scrollSquad,
            gridSquad, strengths, &PanelMenuSquadInfo::OnButton_Outfit, &PanelMenuSquadInfo::OnButton_Offer,
            &PanelMenuSquadInfo::OnButton_Train, &PanelMenuSquadInfo::OnButton_Abilities);
    SKIPPED(f, m_entries, m_cards, m_selected, m_wanted, m_from);
}

void PanelMenuSquadInfo::ShowSquad(const SquadInfo& who)
{
    MenuScreens::Use<PanelMenuSquadInfo>([=, from = UIManager::GetStateMenu()](PanelMenuSquadInfo& squad) {
        squad.m_wanted = who;
        squad.m_from = from;
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::SQUAD);
    });
}

void PanelMenuSquadInfo::InitializePanel()
{
    untilDestroyed.Add(UIManager::BackEvent(UIManager::MenuState::SQUAD), this, [this] {
        const UIManager::MenuState from = std::exchange(m_from, UIManager::MenuState::HOME);
        if (from != UIManager::MenuState::HOME) return UIManager::OnMenuUITransitionEvent(from);
        PanelMenuNavigation::OnAttemptNavigationEvent(NavigationState::HOME);
    });
}

void PanelMenuSquadInfo::PrepareEnablePanel(bool)
{
    PanelMenuSubNavigation::OnSubNavigationNavEvent(-1, {}, {});
    UIManager::OnMenuSubstateChangeEvent(1);
    if (UIManager* manager = UIManager::GetInstance()) manager->ToggleBackground(false, true);
    MenuManager::OnCameraTransitionEvent(MenuManager::CameraState::SQUAD);
    Fill(PlayerData::Current());
    sinceFilled.Add(PlayerSaveData::OnChanged, this, [this](eSave) { ShowTraining(); });
}

void PanelMenuSquadInfo::CompleteEnablePanel()
{
    constexpr float behindCards = 0.53f; // as the layout has it
    MenuManager::OnStageCoveredEvent(behindCards);
}

/// He has looked at the new ones.
void PanelMenuSquadInfo::PrepareDisablePanel(bool)
{
    MenuManager::OnStageCoveredEvent(0.0f);
    PlayerData::Current().m_newOwnedCharacters.clear();
    PlayerData::Current().m_ownedTeamManagers.m_newOwnedTeamManagers.clear();
    PanelMenuNavigation::OnRefreshNavigationEvent(NavigationState::SQUAD);
}

static const StoreDataItem* OfferOf(const SquadInfo& who)
{
    return StoreDataManager::Current().GetStoreDataItem(
        UnownedCharacterOffers::Current().GetValidPayload(who.ID, who.Rarity));
}

/// Whom he lacks is there as the store sells him.
std::vector<PanelMenuSquadInfo::Entry> PanelMenuSquadInfo::Everybody(const PlayerData& player)
{
    std::vector<Entry> all;
    for (const auto& owned : player.GetTopCharacters(static_cast<int>(player.m_ownedCharacters.size())))
        all.push_back({{owned->m_character->m_eNames, owned->m_character->m_characterRarity}, true});
    for (const auto& [key, details] : Warehouse::Current().m_CharMasterCollection.CharacterDictionary()) {
        auto isKnown = [&](const Entry& entry) { return entry.who.ID == key.characterNames; };
        if (details->m_disableCharacter) continue;
        const SquadInfo who{key.characterNames, key.rarity};
        const auto known = std::ranges::find_if(all, isKnown);
        if (known == all.end())
            all.push_back({who, false});
        else if (!known->isOwned && !OfferOf(known->who) && OfferOf(who))
            known->who = who;
    }
    return all;
}

void PanelMenuSquadInfo::Fill(const PlayerData& player)
{
    m_entries = Everybody(player);
    std::set<eCharacterNames> owned, all; // whoever is there twice is one wrestler
    for (const Entry& entry : m_entries) {
        all.insert(entry.who.ID);
        if (entry.isOwned) owned.insert(entry.who.ID);
    }
    labelCount->SetText(Texts::Format("k_SQUAD_COUNT", owned.size(), all.size()));
    for (const auto& card : m_cards) card->Object().DestroyNow();
    m_cards = Templates::MakeMany<PanelMenuSquadListObject>("03_UI_Assets/Prefabs/Menu/PanelMenuSquadListObject",
                                                            gridSquad->Object(), m_entries.size(), "Squad_{0:D2}");
    for (size_t i = 0; i < m_cards.size(); ++i) {
        const Entry& entry = m_entries[i];
        m_cards[i]->InitSquad(entry.who.ID, entry.who.Rarity, entry.isOwned);
        m_cards[i]->EnableSquadAll();
        m_cards[i]->EnableSquadInactive(!entry.isOwned);
        m_cards[i]->OnSelect = [this, i] {
            AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Toggle");
            Select(i);
        };
    }
    FitCards();
    if (m_cards.empty()) return;
    const std::optional<SquadInfo> wanted = std::exchange(m_wanted, std::nullopt);
    auto first = std::ranges::find_if(m_cards, [&](const auto& card) {
        return wanted ? card->CharID() == wanted->ID && card->Rarity() == wanted->Rarity
                      : card->widgetNewBadge->IsSetActive();
    });
    Select(first == m_cards.end() ? 0 : static_cast<size_t>(first - m_cards.begin()));
}

/// As many in a line as come closest to three quarters of their own size.
void PanelMenuSquadInfo::FitCards()
{
    constexpr float wanted = 0.75f;
    const float cardsInLine =
        static_cast<float>(scrollSquad->Object().Parent()->Get<Widget>()->Width()) / gridSquad->cellWidth;
    gridSquad->maxPerLine = std::max(static_cast<int>(std::round(cardsInLine / wanted)), 1);
    gridSquad->Object().SetLocalScale(Vec3(cardsInLine / static_cast<float>(gridSquad->maxPerLine)));
    gridSquad->Reposition();
    scrollSquad->ResetPosition();
}

void PanelMenuSquadInfo::Select(size_t index)
{
    const SquadInfo& who = m_entries[index].who;
    m_cards[m_selected < m_cards.size() ? m_selected : index]->ToggleSelected(false);
    m_cards[index]->ToggleSelected(true);
    m_selected = index;
    if (const CharacterDetails* details = m_cards[index]->Bound()) {
        widgetCharacter->EnableCharacter(*details);
        strengths->Show(*details);
    }
    MenuManager::OnUnitPlayerPreviewEvent(who, MenuManager::CameraState::SQUAD);
    buttonOutfit->SetActive(Looks().size() > 1);
    buttonOffer->SetActive(Offer() != nullptr);
    ShowTraining();
}

CharacterDetails* PanelMenuSquadInfo::Selected() const
{
    if (m_entries.empty()) return nullptr;
    const SquadInfo& who = m_entries[m_selected].who;
    return PlayerData::Current().GetOwnedCharacterDetails(who.ID, who.Rarity);
}

const StoreDataItem* PanelMenuSquadInfo::Gear() const
{
    CharacterDetails* character = Selected();
    const std::optional<ItemInfo> missing = character ? CharacterTraining(*character).Missing() : std::nullopt;
    return missing ? StoreDataManager::Current().GetStoreDataItem(*missing) : nullptr;
}

void PanelMenuSquadInfo::ShowTraining()
{
    for (const auto& card : m_cards) card->ShowTraining();
    CharacterDetails* character = Selected();
    const StoreDataItem* gear = Gear();
    const auto next = character ? CharacterTraining(*character).Next() : CharacterTraining::Step::None;
    buttonTrain->SetActive(gear || next != CharacterTraining::Step::None);
    if (gear) {
        const Currency cost = gear->CostOf(1);
        labelTrain->SetText(Texts::Get("k_SQUAD_GEAR"));
        priceTrain->Show(cost.Type, static_cast<int64_t>(cost.Amount));
    } else if (next != CharacterTraining::Step::None) {
        labelTrain->SetText(Texts::Get(next == CharacterTraining::Step::Promote ? "k_SQUAD_PROMOTE" : "k_SQUAD_TRAIN"));
        priceTrain->Show(eCurrency::Cash, CharacterTraining(*character).Price());
    }
}

static void Sell(const StoreDataItem* product)
{
    if (product) Popups::Open<PanelPopupStoreItemInfo>(*product);
}

void PanelMenuSquadInfo::OnButton_Train()
{
    if (const StoreDataItem* gear = Gear()) return Sell(gear);
    CharacterDetails* character = Selected();
    if (!character) return;
    const bool isPromotion = CharacterTraining(*character).Next() == CharacterTraining::Step::Promote;
    CharacterTraining(*character).Take([panel = Ref(this), isPromotion](bool isPaid) {
        using MenuManager::eLockerRoomVFX;
        if (!isPaid || !panel) return;
        MenuManager::OnLockerRoomVFXEvent(isPromotion ? eLockerRoomVFX::RANKUP : eLockerRoomVFX::LEVELUP);
        MenuManager::OnUnitAnimEvent(MenuManager::eCharAnimStates::OnUpgrade);
        AudioManager::Instance().PlayAudio(eAudioSource::UI, "Upgrade_Level");
        panel->m_cards[panel->m_selected]->EnableSquadAll();
        panel->Select(panel->m_selected);
    });
}

const StoreDataItem* PanelMenuSquadInfo::Offer() const
{
    const Entry& entry = m_entries[m_selected];
    return entry.isOwned ? nullptr : OfferOf(entry.who);
}

void PanelMenuSquadInfo::OnButton_Offer() { Sell(Offer()); }

void PanelMenuSquadInfo::OnButton_Abilities()
{
    if (const CharacterDetails* details = m_cards[m_selected]->Bound()) Popups::Open<PanelPopUpAbility>(*details);
}

std::vector<const CharOutfit*> PanelMenuSquadInfo::Looks() const
{
    const Entry& entry = m_entries[m_selected];
    if (!entry.isOwned) return {};
    std::vector<const CharOutfit*> looks =
        PlayerData::Current().m_inventory->m_ItemsInventory.GetOwnedCharOutfitsFor(entry.who.ID, entry.who.Rarity);
    looks.insert(looks.begin(), nullptr);
    return looks;
}

void PanelMenuSquadInfo::OnButton_Outfit()
{
    std::vector<const CharOutfit*> looks = Looks();
    const SquadInfo& who = m_entries[m_selected].who;
    PlayerData::OwnedCharacter owned = PlayerData::Current().GetOwnedCharacter(who.ID, who.Rarity);
    if (!owned || looks.empty()) return;
    auto isWorn = [&](const CharOutfit* look) {
        return look && look->m_eOutFitID == owned->m_character->m_eAppliedOutFit;
    };
    auto worn = std::ranges::find_if(looks, isWorn); // none: his own look, from which the first one follows
    size_t next = worn == looks.end() ? 1 : static_cast<size_t>(worn - looks.begin()) + 1;
    owned->m_character->SetOutfit(looks[next % looks.size()]);
    m_cards[m_selected]->EnableSquadAll();
    Select(m_selected);
}
