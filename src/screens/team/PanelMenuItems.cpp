#include "screens/team/PanelMenuItems.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/presentation/LiveFigure.h"
#include "game/GameManager.h"
#include "items/tables/ItemTables.h"
#include "modes/events/EventManager.h"
#include "modes/story/StoryModeProgressionData.h"
#include "player/PlayerData.h"
#include "player/inventory/PlayerInventory.h"
#include "player/save/PlayerSaveData.h"
#include "player/save/eSave.h"
#include "roster/teams/Team.h"
#include "roster/teams/TeamSystem.h"
#include "screens/store/PanelPopupBuy.h"
#include "screens/store/StoreWords.h"
#include "screens/team/PanelMenuItemSelectBoostObject.h"
#include "screens/team/PanelMenuItemSelectObject.h"
#include "screens/team/PanelMenuItemTeamObject.h"
#include "services/analytics/Reports.h"
#include "shop/StoreDataItem.h"
#include "shop/StoreDataManager.h"
#include "shop/Till.h"
#include "social/events/AllianceEventProgressionData.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelMenuSubNavigation.h"
#include "ui/shared/BoostQuestion.h"
#include "ui/shared/PanelMenuItemObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuItems);

namespace {

constexpr size_t places = 5; // how many members of the team, and how many running boosts, can be shown: enough for all

ItemInventory& Items() { return PlayerData::Current().m_inventory->m_ItemsInventory; }

/// Whether the list shows a boost. Boosts for currencies are listed only if the player has some; others can be bought
/// in the store. At the highest level, boosts for experience are also listed only if the player has some, since they
/// then only help with tasks.
bool IsShown(const BoostBase& boost, eItemsState state)
{
    const bool isForCash = boost.m_eBoostType == eBoostType::CASH_MULTIPLIER_BOOST;
    if (isForCash != (state == eItemsState::CURRENCY)) return false;
    const ItemId id{eItemCategory::BOOSTS, static_cast<int>(boost.m_eBoostID), -1};
    return (!isForCash && !BoostQuestion::IsWasted(id)) || Items().Count(id) > 0;
}

}

void PanelMenuItems::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, labelTitle, labelEmpty, spriteEmpty, labelLeft, textureWrestler, scrollItems, gridItems, panelTeam,
            gridTeam, panelActive, gridActive);
    SKIPPED(f, m_state, m_team, m_slot, m_isForTeam, m_isForAlliance, m_rows, m_members, m_active);
}

void PanelMenuItems::Show(int slot, Team* team, eItemsState state)
{
    MenuScreens::Use<PanelMenuItems>([=](PanelMenuItems& items) {
        items.m_team = team;
        items.m_state = state;
        items.m_isForTeam = slot < 0 && team && team->GetNonEmptySlotCount() > 1;
        items.m_slot = std::max(slot, 0);
        const UIManager::MenuState from = UIManager::GetStateMenu();
        if (from != UIManager::MenuState::ITEMS) items.m_isForAlliance = from == UIManager::MenuState::ALLIANCE;
        // fills the screen again, since it is already open with other items
        if (items.IsOpen()) return items.Enable(true);
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::ITEMS);
    });
}

void PanelMenuItems::InitializePanel()
{
    m_members = Templates::MakeMany<PanelMenuItemTeamObject>("03_UI_Assets/Prefabs/Menu/PanelMenuItemTeamObject",
                                                             gridTeam->Object(), places, "{0}_Squad");
    m_active = Templates::MakeMany<PanelMenuItemSelectBoostObject>(
        "03_UI_Assets/Prefabs/Menu/PanelMenuItemSelectBoostObject", gridActive->Object(), places, "{0}_Active");
    for (size_t i = 0; i < m_members.size(); ++i)
        m_members[i]->OnSelect = [this, i] { OnTeamSelect(static_cast<int>(i)); };
}

void PanelMenuItems::PrepareEnablePanel(bool)
{
    using Labels = PanelMenuSubNavigation::Labels;
    const bool hasTabs = m_state == eItemsState::HEAL_REVIVE && m_team && m_team->GetNonEmptySlotCount() > 1;
    PanelMenuSubNavigation::OnSubNavigationNavEvent(
        hasTabs ? m_isForTeam : -1, hasTabs ? Labels{Texts::Get("k_WRESTLER"), Texts::Get("k_TEAM")} : Labels(),
        [this](int tab) { return OnAttemptSubNavigation(tab); });
    UIManager::OnMenuSubstateChangeEvent(1);
    if (UIManager* manager = UIManager::GetInstance()) manager->ToggleBackground(true, false);
    Load();
}

// --- The listed items

static std::string TitleOf(eItemsState state)
{
    using enum eItemsState;
    if (state == HEAL_REVIVE) return "";
    return Texts::Get(state == CURRENCY       ? "k_ITEMS_CASH_BOOSTS"
                      : state == VERSUS_BOOST ? "k_PREFIGHT_VERSUS_BOOSTS"
                                              : "k_ITEMS_BOOSTS");
}

/// Shows the wrestler whom a healing kit would treat, or else the player's best one, if there is room beside the items.
void PanelMenuItems::ShowWrestler()
{
    constexpr size_t fewItems = 3;
    constexpr int margin = 24, wrestler = 500;
    const PlayerData& player = PlayerData::Current();
    const SquadInfo& best = player.m_bestCharacter;
    const CharacterDetails* who = m_team ? m_team->GetCharacterForSlot(m_slot) : nullptr;
    if (!who) who = player.GetOwnedCharacterDetails(best.ID, best.Rarity);
    const bool hasRoom = who && !UIManager::GetLowWidth() && m_rows.size() <= fewItems;
    textureWrestler->Object().SetActive(hasRoom);
    using Mood = LiveFigure::Mood;
    const Mood mood = m_state != eItemsState::HEAL_REVIVE ? Mood::Waits : m_rows.empty() ? Mood::Wins : Mood::Loses;
    if (hasRoom) textureWrestler->Object().Get<LiveFigure>()->Show(*who, mood);
    auto& window = *scrollItems->Object().Parent()->Get<Widget>();
    window.rightAnchor.absolute = -margin - (hasRoom ? wrestler : 0);
    window.UpdateAnchors();
}

void PanelMenuItems::Load()
{
    const bool isHealing = m_state == eItemsState::HEAL_REVIVE;
    labelTitle->SetText(TitleOf(m_state));
    labelLeft->SetText("");
    panelTeam->SetActive(isHealing);
    panelActive->SetActive(!isHealing);
    for (const auto& row : m_rows) row->Remove();
    m_rows.clear();
    isHealing ? LoadHealRevives() : LoadBoosts();
    for (const auto& row : m_rows) {
        row->OnAmountChange = [this](Row& changed) { OnAmountChange(changed); };
        row->OnUse = [this](Row& used) { OnUse(used); };
        row->OnBuy = [this](Row& bought) { OnBuy(bought); };
    }
    labelEmpty->Object().SetActive(m_rows.empty());
    spriteEmpty->SetSpriteName(isHealing ? "AbilityHealth" : "AbilityEnergy");
    ShowWrestler();
    gridItems->Reposition();
    scrollItems->ResetPosition();
    if (isHealing) ChooseFirst();
}

/// Chooses a healing kit in advance: one that the player has, or else the first that can be bought.
void PanelMenuItems::ChooseFirst()
{
    const auto first =
        std::ranges::max_element(m_rows, {}, [](const Ref<Row>& row) { return row->GetSupply().owned > 0; });
    if (first != m_rows.end()) Choose((*first)->GetSupply().info.Id(), 1);
}

static std::vector<Ref<PanelMenuItemSelectObject>> MakeRows(Grid& grid, size_t count)
{
    return Templates::MakeMany<PanelMenuItemSelectObject>("03_UI_Assets/Prefabs/Menu/PanelMenuItemSelectObject",
                                                          grid.Object(), count, "{0:D2}_Item");
}

static PanelMenuItemSelectObject::Supply SupplyOf(const ItemId& id, int kind, float seconds)
{
    return {.info = {id.category, id.subtype1, kind, 1, 0},
            .owned = Items().Count(id),
            .most = ItemInventory::LimitOf(id),
            .keeps = true,
            .time = PanelMenuItemObject::GetTimer(static_cast<int64_t>(seconds))};
}

std::vector<PanelMenuItems::Supply> PanelMenuItems::Boosts() const
{
    std::vector<Supply> supplies;
    if (m_state == eItemsState::VERSUS_BOOST) {
        for (const VersusBoostBase& boost : ItemTables::Current().m_VsBoostCollection.All())
            supplies.push_back(SupplyOf({eItemCategory::VERSUS_BOOST, static_cast<int>(boost.m_eVSBoostID), -1},
                                        boost.m_eVSBoostType, boost.m_ActiveDuration));
        return supplies;
    }
    std::vector<const BoostBase*> boosts;
    for (const BoostBase& boost : ItemTables::Current().m_BoostCollection.All())
        if (IsShown(boost, m_state)) boosts.push_back(&boost);
    std::ranges::stable_sort(boosts, {},
                             [](const BoostBase* boost) { return BoostBase::GetBoostOrder(boost->m_eBoostID); });
    for (const BoostBase* boost : boosts)
        supplies.push_back(SupplyOf({eItemCategory::BOOSTS, static_cast<int>(boost->m_eBoostID), -1},
                                    static_cast<int>(boost->m_eBoostType), boost->m_ActiveDuration));
    return supplies;
}

void PanelMenuItems::LoadBoosts()
{
    const std::vector<Supply> supplies = Boosts();
    m_rows = MakeRows(*gridItems, supplies.size());
    for (size_t i = 0; i < supplies.size(); ++i) m_rows[i]->EnableItem(supplies[i]);
    labelEmpty->SetText(Texts::Get("k_ITEMS_NONE"));
    ShowRunning();
}

/// Shows which boosts are running: there is one icon for each kind of boost that belongs to the open list.
void PanelMenuItems::ShowRunning()
{
    const bool isForVersus = m_state == eItemsState::VERSUS_BOOST;
    for (size_t i = 0; i < m_active.size(); ++i) {
        const auto type = static_cast<eBoostType>(i);
        const bool isForCash = type == eBoostType::CASH_MULTIPLIER_BOOST;
        m_active[i]->Object().SetActive(isForVersus ? i == 0 : isForCash == (m_state == eItemsState::CURRENCY));
        isForVersus ? m_active[i]->EnableVersusBoost() : m_active[i]->EnableBoost(type);
    }
    gridActive->Reposition();
}

/// Returns the team's slot of the wrestler whom the kits treat, or all slots if they treat the whole team.
std::vector<int> PanelMenuItems::TreatedSlots() const
{
    std::vector<int> slots;
    for (int slot = 0; m_team && slot < m_team->Count(); ++slot)
        if ((m_isForTeam || slot == m_slot) && m_team->GetCharacterForSlot(slot)) slots.push_back(slot);
    return slots;
}

/// Returns the healing kits that would help one of the treated wrestlers. If a single wrestler is treated, these
/// include kits for teams. Alliances have kits of their own.
std::vector<const HealReviveKit*> PanelMenuItems::UsefulKits() const
{
    bool needsReviving = false, needsHealing = false;
    for (int slot : TreatedSlots()) {
        const CharacterDetails& member = *m_team->GetCharacterForSlot(slot);
        needsReviving |= member.m_CurrentHealth <= 0.0f;
        needsHealing |= member.m_CurrentHealth > 0.0f && member.m_CurrentHealth < member.m_Health;
    }
    const bool isAlone = m_team && m_team->GetNonEmptySlotCount() == 1;
    std::vector<eHealKitType> types;
    for (const bool forTeam : {false, true}) {
        if (forTeam != m_isForTeam && !isAlone) continue;
        if (needsReviving) std::ranges::copy(HealReviveKit::GetReviveKitTypes(forTeam), std::back_inserter(types));
        if (needsHealing) std::ranges::copy(HealReviveKit::GetHealKitTypes(forTeam), std::back_inserter(types));
    }
    std::vector<const HealReviveKit*> kits;
    const auto add = [&](const auto& table) {
        for (const eHealKitType type : types)
            if (const HealReviveKit* kit = table.Find(&HealReviveKit::m_eHealReviveKitType, type)) kits.push_back(kit);
    };
    if (m_isForAlliance)
        add(ItemTables::Current().m_AllianceHealthKitCollection);
    else
        add(ItemTables::Current().m_HealthKitCollection);
    return kits;
}

/// How many healing kits the player may still use. Only the sets that an alliance plays together have a limit.
static int UsesAllowed(const ItemInfo& kit)
{
    const auto sets = GameManager::Mode() == eGameMode::ALLIANCE_EVENT
                          ? AllianceEventProgressionData::Of(EventManager::EventBeingPlayed(eGameMode::ALLIANCE_EVENT))
                          : nullptr;
    return sets && sets->CurrentBattleGroup() ? sets->UsesLeft(kit) : std::numeric_limits<int>::max();
}

/// How many healing kits can be used with an effect, until one more would help nobody. A beaten wrestler can be revived
/// only once.
int PanelMenuItems::CountOfUse(const ItemInfo& kit) const
{
    if (HealReviveKit::GetHealKitRevive(static_cast<eHealKitType>(kit.Subtype1))) return 1;
    int count = 1;
    const auto helps = [&](int slot) {
        const CharacterDetails& member = *m_team->GetCharacterForSlot(slot);
        return PanelMenuItemTeamObject::HealthAfter(member, kit, count + 1) >
               PanelMenuItemTeamObject::HealthAfter(member, kit, count);
    };
    while (std::ranges::any_of(TreatedSlots(), helps)) ++count;
    return count;
}

void PanelMenuItems::LoadHealRevives()
{
    LoadTeam();
    constexpr int any = std::numeric_limits<int>::max();
    int left = any;
    std::vector<PanelMenuItemSelectObject::Supply> supplies;
    for (const HealReviveKit* kit : UsefulKits()) {
        const eHealKitType type = kit->m_eHealReviveKitType;
        const ItemId id{kit->m_ItemCategory, static_cast<int>(type), -1};
        const int count = Items().Count(id);
        const bool isForSale =
            StoreDataManager::Current().GetStoreDataItem(ItemInfo(id.category, id.subtype1, 0, 0, 0));
        const bool isWorthBuying =
            isForSale && !kit->m_HideInMenu && HealReviveKit::GetHealKitTeam(type) == m_isForTeam;
        if (count == 0 && !isWorthBuying) continue;
        const ItemInfo info(id.category, id.subtype1, static_cast<int>(kit->m_HealReviveKitValueType), kit->m_HealValue,
                            0);
        const int allowed = UsesAllowed(info);
        left = std::min(left, allowed);
        if (allowed == 0) continue;
        supplies.push_back({.info = info,
                            .owned = count,
                            .most = ItemInventory::LimitOf(id),
                            .usable = std::min(CountOfUse(info), allowed)});
    }
    m_rows = MakeRows(*gridItems, supplies.size());
    for (size_t i = 0; i < supplies.size(); ++i) m_rows[i]->EnableItem(supplies[i]);
    labelEmpty->SetText(Texts::Get(left == 0     ? "k_ITEMS_SET_LIMIT"
                                   : m_isForTeam ? "k_ALL_WRESTLER_HEALED"
                                                 : "k_WRESTLER_HEALED"));
    if (left > 0 && left < any) labelLeft->SetText(Texts::Format("k_ITEMS_SET_LEFT", left));
}

// --- The team

void PanelMenuItems::LoadTeam()
{
    for (int slot = 0; slot < std::ssize(m_members); ++slot) {
        PanelMenuItemTeamObject& member = *m_members[static_cast<size_t>(slot)];
        member.EnableTeam(m_team ? m_team->GetCharacterForSlot(slot) : nullptr);
        member.SelectTeam(m_isForTeam || slot == m_slot, true);
    }
    gridTeam->Reposition();
}

bool PanelMenuItems::OnAttemptSubNavigation(int tab)
{
    if (m_isForTeam == (tab == 1)) return false;
    m_isForTeam = tab == 1;
    Load();
    return true;
}

/// Chooses the wrestler to treat. On the tab for the whole team, this leads to the one for a single wrestler.
void PanelMenuItems::OnTeamSelect(int slot)
{
    if (m_isForTeam) return Show(slot, m_team, m_state);
    if (slot == m_slot) return;
    m_slot = slot;
    Load();
}

/// Sets the chosen numbers of all other rows to 0, since only one kind of item is chosen at a time.
void PanelMenuItems::OnAmountChange(Row& row)
{
    for (const auto& other : m_rows)
        if (other.Get() != &row && other->Amount() > 0) other->SetAmount(0);
    if (m_state != eItemsState::HEAL_REVIVE) return;
    for (int slot = 0; slot < std::ssize(m_members); ++slot)
        m_members[static_cast<size_t>(slot)]->RefreshTeam(row.GetSupply().info,
                                                          m_isForTeam || slot == m_slot ? row.Amount() : 0);
}

// --- Using and buying

static void ReportPurchase(const ItemInfo& item, int before, int amount, const Currency& cost)
{
    if (item.Item == eItemCategory::BOOSTS || item.Item == eItemCategory::VERSUS_BOOST)
        Reports::Record("OnBoostBuy", {{"boost", item},
                                       {"owned", before},
                                       {"used", amount},
                                       {"currency", cost.Type},
                                       {"price", static_cast<int>(cost.Amount)}});
    else
        Reports::Record("OnHeal_ReviveBuy", {{"kit", item},
                                             {"owned", before},
                                             {"used", amount},
                                             {"currency", cost.Type},
                                             {"price", static_cast<int>(cost.Amount)}});
}

void PanelMenuItems::OnBuy(Row& row)
{
    if (GetInTransition() || !row.Product()) return;
    const StoreDataItem product = *row.Product();
    const ItemInfo item = row.GetSupply().info;
    const int before = row.GetSupply().owned, amount = row.Amount();
    const Currency cost = product.CostOf(amount);
    const auto onAnswer = [=, this](bool isBought) {
        if (!isBought) return;
        ReportPurchase(item, before, amount, cost);
        AudioManager::Instance().PlayAudio(eAudioSource::UI, "Purchased");
        if (m_state == eItemsState::HEAL_REVIVE) return UseKit(item, amount); // a kit is used as soon as it is bought
        Load();
        Choose(item.Id(), amount);
    };
    PanelPopupBuy::AskForGold(StoreWords::TitleOf(product), cost, StillOpen(),
                              Bind(this, [=, this] { Till::Buy(product, amount, Bind(this, onAnswer)); }));
}

static bool IsFor(const PanelMenuItemSelectObject& row, const ItemId& item)
{
    const ItemInfo& shown = row.GetSupply().info;
    return shown.Item == item.category && shown.Subtype1 == item.subtype1;
}

/// Chooses an item in the list, such as one that the player has just bought. `amount` is how many of it the player will
/// use.
void PanelMenuItems::Choose(const ItemId& item, int amount)
{
    for (const auto& row : m_rows) {
        if (!IsFor(*row, item)) continue;
        row->SetAmount(std::min(amount, row->GetSupply().usable));
        OnAmountChange(*row);
    }
}

Widget* PanelMenuItems::GetUseButton(eHealKitType kit, const CharacterDetails& member)
{
    for (int slot = 0; m_team && slot < m_team->Count(); ++slot)
        if (m_team->GetCharacterForSlot(slot) == &member && (m_isForTeam || slot != m_slot))
            Show(slot, m_team, eItemsState::HEAL_REVIVE);
    const ItemId item{eItemCategory::HEAL_REVIVE_KIT, static_cast<int>(kit), -1};
    const auto row = std::ranges::find_if(m_rows, [&](const Ref<Row>& each) { return IsFor(*each, item); });
    if (row == m_rows.end()) return nullptr;
    if ((*row)->Amount() == 0) Choose(item, 1);
    return (*row)->buttonUse.Get();
}

static bool IsExperienceAhead(const Team* team)
{
    const auto story = StoryModeProgressionData::Current();
    return team != &PlayerData::Current().m_teamSystem->m_pveStoryTeam || !story || story->BringsExperience();
}

void PanelMenuItems::OnUse(Row& row)
{
    if (GetInTransition()) return;
    const ItemInfo item = row.GetSupply().info;
    if (m_state == eItemsState::HEAL_REVIVE) return UseKit(item, row.Amount());
    BoostQuestion::Use({item.Item, item.Subtype1}, Bind(this, [this, item] { UseBoost(item); }),
                       IsExperienceAhead(m_team));
}

/// Uses kits, unless they have become useless: if the player is removed from the alliance, the team for its events
/// starts again with full health.
void PanelMenuItems::UseKit(const ItemInfo& kit, int amount)
{
    const ItemId id{kit.Item, kit.Subtype1, -1};
    const auto helps = [&](int slot) {
        const CharacterDetails& member = *m_team->GetCharacterForSlot(slot);
        return PanelMenuItemTeamObject::HealthAfter(member, kit, amount) > member.m_CurrentHealth;
    };
    if (Items().Count(id) < amount || std::ranges::none_of(TreatedSlots(), helps)) return Load();
    const CharacterDetails* one = m_team && !m_isForTeam ? m_team->GetCharacterForSlot(m_slot) : nullptr;
    Reports::Record("OnHeal_ReviveUse", {{"who", one}, {"kit", kit}, {"owned", Items().Count(id)}, {"used", amount}});
    for (int slot : TreatedSlots())
        m_team->SetHealthForSlot(PanelMenuItemTeamObject::HealthAfter(*m_team->GetCharacterForSlot(slot), kit, amount),
                                 slot);
    for (int i = 0; i < amount; ++i) Items().Consume(id);
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Healing");
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    Load();
}

void PanelMenuItems::UseBoost(const ItemInfo& boost)
{
    const ItemId id{boost.Item, boost.Subtype1, -1};
    const int owned = Items().Count(id);
    if (!PlayerData::Current().m_inventory->UseBoost(id)) return;
    Reports::Record("OnBoostUse", {{"boost", boost}, {"owned", owned}, {"used", 1}});
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    Load();
}
