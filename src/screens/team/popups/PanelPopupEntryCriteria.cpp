#include "screens/team/popups/PanelPopupEntryCriteria.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/episodes/EntryEligibilty.h"
#include "fight/texts/GameNames.h"
#include "modes/events/EventData.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "player/save/PlayerSaveData.h"
#include "roster/Warehouse.h"
#include "roster/kinds/eFightGender.h"
#include "shop/offers/OfferManager.h"
#include "ui/framework/PanelNotificationText.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/PanelMenuItemObject.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

#include <algorithm>
#include <climits>

LISTED_COMPONENT(PanelPopupEntryCriteria);
LISTED_COMPONENT(PanelPopupEntryCriteriaObject);
LISTED_COMPONENT(PanelPopupEntryCriteriaCharacterObject);

void PanelPopupEntryCriteria::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelDesc, spriteCriteria, scrollPanel, tableCriteria, buttonSpend,
            &PanelPopupEntryCriteria::OnButton_SpendCurrency);
    SKIPPED(f, m_entry, m_onPaid, m_fee);
}
void PanelPopupEntryCriteriaObject::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, spriteMark, labelRule, gridIcons);
}
void PanelPopupEntryCriteriaCharacterObject::Describe(Fields& f)
{
    Component::Describe(f);
    MEMBERS(f, spriteMark, labelRule, gridCharacters);
}

// --- A rule

static void Mark(Sprite& mark, bool isMet)
{
    mark.SetSpriteName(isMet ? "IconTick" : "IconClose");
    mark.SetColor(isMet ? Color{0.29f, 0.83f, 0.39f, 1.0f} : Color{1.0f, 0.36f, 0.36f, 1.0f});
}

/// Shows the icons, then the portraits. If there are too many for the line, they are made smaller.
static void ShowPictures(Grid& grid, const std::vector<std::string>& icons,
                         const std::vector<const CharacterDetails*>& wrestlers = {})
{
    constexpr float room = 6.0f;
    const auto sprites = grid.Object().GetAllInChildren<Sprite>(true);
    for (size_t i = 0; i < sprites.size(); ++i) {
        const bool isUsed = i < icons.size() && !icons[i].empty();
        if (isUsed) sprites[i]->SetSpriteName(icons[i]);
        sprites[i]->Object().SetActive(isUsed);
    }
    const auto portraits = grid.Object().GetAllInChildren<Picture>(true);
    for (size_t i = 0; i < portraits.size(); ++i) {
        const bool isUsed = i < wrestlers.size();
        if (isUsed) portraits[i]->SetTexture(PanelMenuSquadObject::GetCharacterTexture(wrestlers[i]));
        portraits[i]->Object().SetActive(isUsed);
    }
    const size_t count = std::max<size_t>(icons.size() + std::min(wrestlers.size(), portraits.size()), 1);
    grid.Object().SetLocalScale(Vec3(std::min(room / static_cast<float>(count), 1.0f)));
    grid.Reposition();
}

void PanelPopupEntryCriteriaObject::Show(const std::string& rule, bool isMet, const std::vector<std::string>& icons)
{
    Mark(*spriteMark, isMet);
    labelRule->SetText(rule);
    ShowPictures(*gridIcons, icons);
}

void PanelPopupEntryCriteriaCharacterObject::Show(const std::string& rule, bool isMet,
                                                  const std::vector<const CharacterDetails*>& characters)
{
    Mark(*spriteMark, isMet);
    labelRule->SetText(rule);
    const auto cards =
        Templates::MakeMany<PanelMenuSquadObject>("03_UI_Assets/Prefabs/Menu/PanelMenuSquadSmallObject",
                                                  gridCharacters->Object(), characters.size(), "Who_{0:D2}");
    for (size_t i = 0; i < cards.size(); ++i) {
        cards[i]->InitSquad(*characters[i], false);
        cards[i]->EnableSquadAll();
    }
    gridCharacters->Reposition();
}

/// Returns the icons of the shows, classes or stars in the list. If several of them have the same icon, it is returned
/// once.
template <class T, class... Args>
static std::vector<std::string> Icons(const std::vector<T>& list, const char* (*iconOf)(T, Args...), Args... args)
{
    std::vector<std::string> icons;
    for (const T one : list)
        if (const std::string icon = iconOf(one, args...); std::ranges::find(icons, icon) == icons.end())
            icons.push_back(icon);
    return icons;
}

static std::vector<std::string> IconsOf(const EntryEligibilty& entry, eEntryRule rule)
{
    using Card = PanelMenuSquadObject;
    switch (rule) {
    case eEntryRule::GENDER:
        return {Card::GetGenderSprite(entry.moveGender.front())};
    case eEntryRule::SHOW:
        return Icons(entry.showTypeList, Card::GetShowSprite);
    case eEntryRule::CLASS:
        return Icons<eCharacterColors>(entry.colorList, Card::GetTypeSprite);
    case eEntryRule::RARITY:
        return Icons(entry.rarityList, Card::GetRaritySprite, false);
    case eEntryRule::OVERDRIVE:
        return Icons(entry.overDriveList, Card::GetRaritySprite, true);
    default:
        return {};
    }
}

/// Returns the wrestlers whom the rule names, with the stars that it asks for, if any.
static std::vector<const CharacterDetails*> Named(const EntryEligibilty& entry, eEntryRule rule)
{
    const CharMasterCollection& roster = Warehouse::Current().m_CharMasterCollection;
    const bool isPair = rule == eEntryRule::PAIR;
    const auto& names = isPair ? entry.charRarityNameList : entry.characterList;
    std::vector<const CharacterDetails*> found;
    for (size_t i = 0; i < names.size(); ++i) {
        eRarity stars = eRarity::NONE;
        if (isPair && i < entry.charRarityStarList.size()) stars = entry.charRarityStarList[i];
        if (!isPair && !entry.rarityList.empty()) stars = std::ranges::min(entry.rarityList);
        const CharacterDetails* exact = roster.GetCharacter(names[i], stars);
        if (const CharacterDetails* who = exact ? exact : roster.GetCharacterOfLowestRarity(names[i], false))
            found.push_back(who);
    }
    return found;
}

void PanelPopupEntryCriteria::ShowIcons(Grid& grid, const ModeData& rules)
{
    using enum eEntryRule;
    std::vector<std::string> icons;
    std::vector<const CharacterDetails*> wrestlers;
    for (const eEntryRule rule : {GENDER, SHOW, CLASS, RARITY, OVERDRIVE})
        if (rules.entry.HasRule(rule)) std::ranges::copy(IconsOf(rules.entry, rule), std::back_inserter(icons));
    if (rules.EligibleForTitle != eTitle::NONE)
        icons.push_back(
            PanelMenuItemObject::GetIcon(eItemCategory::TITLE, static_cast<int>(rules.EligibleForTitle), -1));
    for (const eEntryRule rule : {CHARACTER, PAIR})
        if (rules.entry.HasRule(rule)) std::ranges::copy(Named(rules.entry, rule), std::back_inserter(wrestlers));
    ShowPictures(grid, icons, wrestlers);
}

void PanelPopupEntryCriteria::AddRule(eEntryRule rule, bool isMet)
{
    const std::string folder = "03_UI_Assets/Prefabs/Popup/", text = m_entry->GetRuleInfo(rule);
    using enum eEntryRule;
    if (rule == CHARACTER || rule == CHARACTER_OF_RARITY || rule == PAIR)
        Templates::Make<PanelPopupEntryCriteriaCharacterObject>(folder + "PanelPopupEntryCriteriaCharacterObject",
                                                                tableCriteria->Object())
            ->Show(text, isMet, Named(*m_entry, rule));
    else
        Templates::Make<PanelPopupEntryCriteriaObject>(folder + "PanelPopupEntryCriteriaObject",
                                                       tableCriteria->Object())
            ->Show(text, isMet, IconsOf(*m_entry, rule));
}

// --- All of them

/// Whether the rule has a line of its own. If one wrestler must have both a certain name and certain stars, one line
/// tells both.
static bool IsTold(const EntryEligibilty& entry, eEntryRule rule)
{
    using enum eEntryRule;
    const bool isOne = !entry.useOrCondition && entry.HasRule(CHARACTER_OF_RARITY);
    if (rule == CHARACTER_OF_RARITY) return isOne;
    return entry.HasRule(rule) && !(isOne && (rule == CHARACTER || rule == RARITY));
}

/// Shows each rule, and whether it is met. If one wrestler has to meet all rules, each rule is only checked for the
/// wrestlers who have met the rules before it.
void PanelPopupEntryCriteria::ShowPopup(const EntryEligibilty& entry)
{
    Squad left;
    for (const auto& owned : PlayerData::Current().GetTopCharacters(INT_MAX)) left.push_back(owned->m_character.get());
    left = entry.MembersThatCount(std::move(left));
    Show(entry, "k_ELIGIBILITY_DESC", [&](eEntryRule rule) {
        Squad meeting = left;
        std::erase_if(meeting, [&](const CharacterDetails* member) {
            return !entry.IsMetBy(rule, *member) || (rule == eEntryRule::SHOW && !entry.IsOfShowNow(*member));
        });
        const bool isMet = !meeting.empty();
        if (!entry.useOrCondition) left = std::move(meeting);
        return isMet;
    });
}

void PanelPopupEntryCriteria::ShowPopup(const EntryEligibilty& entry, const Squad& team, std::function<void()> onPaid)
{
    m_onPaid = std::move(onPaid);
    Show(entry, "k_ELIGIBILITY_TEAM_DESC", [&](eEntryRule rule) { return entry.IsMetBy(rule, team); });
}

static std::string WhoCounts(const EntryEligibilty& entry)
{
    if (entry.fightOf.value_or(eFightGender::MIX) == eFightGender::MIX) return "";
    return Texts::Get(entry.fightOf == eFightGender::MALE ? "k_ONLY_MEN_COUNT" : "k_ONLY_WOMEN_COUNT") + " ";
}

void PanelPopupEntryCriteria::Show(const EntryEligibilty& entry, const char* description,
                                   const std::function<bool(eEntryRule)>& judge)
{
    using enum eEntryRule;
    m_entry = std::make_shared<EntryEligibilty>(entry);
    int rows = 0;
    bool isAnyMet = false;
    for (const eEntryRule rule :
         {GENDER, CHARACTER_OF_RARITY, CHARACTER, SHOW, TAG, CLASS, RARITY, OVERDRIVE, RANK, PAIR}) {
        if (!IsTold(entry, rule)) continue;
        const bool isMet = judge(rule);
        AddRule(rule, isMet);
        ++rows;
        isAnyMet |= isMet;
    }
    if (!entry.currencyList.empty()) {
        m_fee = Templates::Make<PanelPopupEntryCriteriaObject>(
            "03_UI_Assets/Prefabs/Popup/PanelPopupEntryCriteriaObject", tableCriteria->Object());
        ShowFee();
    }
    labelDesc->SetText(rows == 0 ? "" : WhoCounts(entry) + Texts::Get(entry.useOrCondition ? "k_ANYONE" : description));
    tableCriteria->Reposition();
    scrollPanel->ResetPosition();
    const bool canPay = m_onPaid && !entry.currencyList.empty();
    buttonSpend->SetActive(canPay);
    constexpr int margin = 36, button = 140;
    spriteCriteria->bottomAnchor.absolute = canPay ? margin + button : margin;
    spriteCriteria->UpdateAnchors();
    if (canPay && entry.useOrCondition && rows > 1 && !isAnyMet) StartRoutine(ScrollToCurrencyConditionNextFrame());
}

// --- Rules of an event

void PanelPopupEntryCriteria::AddOwnRule(const std::string& rule, bool isMet, const std::string& icon)
{
    Templates::Make<PanelPopupEntryCriteriaObject>("03_UI_Assets/Prefabs/Popup/PanelPopupEntryCriteriaObject",
                                                   tableCriteria->Object())
        ->Show(rule, isMet, {icon});
}

void PanelPopupEntryCriteria::ShowPopup(const EventData& event)
{
    const ModeData& rules = event.modeData;
    const int title = static_cast<int>(rules.EligibleForTitle);
    ShowPopup(rules.entry);
    labelDesc->SetText(Texts::Get("k_EVENT_ENTRY_DESC"));
    if (rules.unlockLevel > 0)
        AddOwnRule(Texts::Format("k_EVENT_UNLOCKED_LEVEL", rules.unlockLevel), event.IsPlayerLevelEligible(), "");
    if (rules.vip_pass) AddOwnRule(Texts::Get("k_STORE_LOCK_VIP"), rules.HasVipAccess(), "VIPPass");
    if (rules.season_pass) AddOwnRule(Texts::Get("k_ITEM_SEASON_PASS"), PlayerData::HasSeasonPass(), "SeasonPass");
    if (rules.EligibleForTitle != eTitle::NONE)
        AddOwnRule(PanelMenuItemObject::GetTitle(eItemCategory::TITLE, title, -1), rules.HasTitle(),
                   PanelMenuItemObject::GetIcon(eItemCategory::TITLE, title, -1));
    tableCriteria->Reposition();
    scrollPanel->ResetPosition();
}

void PanelPopupEntryCriteria::Refuse(const EventData& event, eIngameOfferPlacement placement)
{
    const auto numbers = [](const auto& kinds) {
        std::vector<int> all;
        for (const auto kind : kinds) all.push_back(static_cast<int>(kind));
        return all;
    };
    const EntryEligibilty& asked = event.modeData.entry;
    const OfferMoment moment{.placement = placement,
                             .rarities = numbers(asked.rarityList),
                             .colors = numbers(asked.colorList),
                             .shows = numbers(asked.showTypeList)};
    if (asked.characterList.empty() && OfferManager::Instance().AttemptOffer(moment))
        // An offer to buy fitting wrestlers has opened. This text tells the player why: the event asks for certain
        // wrestlers.
        PanelNotificationText::AttemptShowText(Texts::Get("k_TEAM_SELECT_CRITERIA_INFO"));
    else
        Popups::Open<PanelPopupEntryCriteria>(event);
}

// --- The fee

void PanelPopupEntryCriteria::AskForFee(const Currency& fee, const std::function<bool()>& stillHolds,
                                        const std::function<void()>& onYes)
{
    const std::string currency = GameTexts::GetItemCatName(eItemCategory::CURRENCY, static_cast<int>(fee.Type), -1);
    Popups::Ask<PanelPopupYesNo>(
        "", While(stillHolds, IfYes(onYes)),
        PanelPopupYesNo::Question{.title = Texts::Get("k_ENTRY_COST"),
                                  .info = Texts::Format("k_ENTRY_COST_DISC", static_cast<int>(fee.Amount), currency)});
}

/// Shows the fee and the player's balance, which is red if it is lower than the fee.
void PanelPopupEntryCriteria::ShowFee()
{
    std::vector<std::string> icons, balances;
    for (size_t i = 0; i < m_entry->currencyList.size(); ++i) {
        const int64_t balance = PlayerData::Current().m_wallet.Balance(m_entry->currencyList[i]);
        const bool isShort = balance < m_entry->CurrencyAmount(i);
        icons.push_back(PanelMenuItemObject::GetCurrencyIcon(m_entry->currencyList[i], true));
        balances.push_back(Texts::Fill(isShort ? "[FF9C8C]{0:n0}[-]" : "{0:n0}", balance));
    }
    m_fee->Show(Texts::Format("k_POP_ENTRY_FEE", m_entry->GetCurrencyEligibilityInfo()) + "\n" +
                    Texts::Format("k_CURRENT_BALANCE", Texts::Listed(balances)),
                m_entry->IsFeeMet(), icons);
}

/// Scrolls to the fee, which is the last line.
Routine PanelPopupEntryCriteria::ScrollToCurrencyConditionNextFrame()
{
    constexpr int framesToSettle = 6; // frames until the rows are placed, and the list has its final height
    for (int i = 0; i < framesToSettle; ++i) co_await NextFrame();
    scrollPanel->SetProgress({0.0f, 1.0f});
}

void PanelPopupEntryCriteria::OnButton_SpendCurrency()
{
    Popups::Ask<PanelPopupYesNo>(
        "SpendCurrencyConfirm",
        While([fee = Ref(this)] { return fee && fee->StillHolds(); }, IfYes(Bind(this, &PanelPopupEntryCriteria::Pay))),
        PanelPopupYesNo::Question{
            .title = Texts::Get("k_SPEND_CURRENCY_CONFIRM_TITLE"),
            .info = Texts::Format("k_SPEND_CURRENCY_CONFIRM", m_entry->GetCurrencyEligibilityInfo())});
}

/// Pays the whole fee, or nothing if the player's balance has become too low since the popup was opened.
void PanelPopupEntryCriteria::Pay()
{
    if (!m_entry->CheckCurrencyEligibility()) return ShowFee();
    for (size_t i = 0; i < m_entry->currencyList.size(); ++i)
        PlayerData::Current().m_wallet.AttemptDebit(m_entry->currencyList[i], m_entry->CurrencyAmount(i),
                                                    "EntryCurrencyGate");
    PlayerSaveData::MarkDirty(eSave::MY_PLAYER);
    const std::function<void()> onPaid = std::move(m_onPaid);
    ClosePopup(true);
    onPaid();
}
