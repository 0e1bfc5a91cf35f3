/*
 * Lets the player look for alliances by name, tag, size, type and country, and lists what is
 * found. Opening the page empties the filters and asks for recommended alliances, while the search
 * button builds its queries from the filters. Both ways lead through SearchClans, which numbers
 * each search, to OnSearchResults, which sifts and sorts the answer before LoadClans turns it into
 * rows. Changing a filter only updates the form; nothing is asked until the search button is
 * pressed.
 */
#include "screens/alliance/PanelMenuAllianceClanSearch.h"

#include "backend/clans/QV_Clan.h"
#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "game/GameManager.h"
#include "online/Question.h"
#include "screens/alliance/AllianceNames.h"
#include "screens/alliance/AlliancePictures.h"
#include "screens/alliance/PanelMenuAllianceClanObject.h"
#include "screens/alliance/popups/PanelPopupCountrySelect.h"
#include "services/analytics/Reports.h"
#include "social/alliance/AllianceManager.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/Rows.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuAllianceClanSearch);

using Backend = QV_AsyncMultiplayer;

void PanelMenuAllianceClanSearch::Describe(Fields& f)
{
    PanelMenuAllianceBase::Describe(f);
    MEMBERS(f, inputName, inputTag, inputMembers, textureCountry, labelCountryCode, labelPrivacy, labelEmpty,
            scrollClans, gridClans, objBlocker);
    MEMBERS(f, &PanelMenuAllianceClanSearch::OnClanNameChange, &PanelMenuAllianceClanSearch::OnClanTagChange,
            &PanelMenuAllianceClanSearch::OnMemberCountSelected, &PanelMenuAllianceClanSearch::OnButton_Filter,
            &PanelMenuAllianceClanSearch::OnButton_FlagSelect, &PanelMenuAllianceClanSearch::OnButton_Search,
            &PanelMenuAllianceClanSearch::OnButton_Close);
    SKIPPED(f, m_privacy, selectedCountryCode, m_search);
}

void PanelMenuAllianceClanSearch::InitializePanel()
{
    inputName->characterLimit = AsyncAlliance::clanNamesetting.maximumCharacters;
    inputTag->characterLimit = AsyncAlliance::clanTagsetting.maximumCharacters;
    // Two characters allow for numbers up to 99; QueriesOfPlayer lowers them further if the rules
    // allow fewer members.
    inputMembers->characterLimit = 2;
}

void PanelMenuAllianceClanSearch::PrepareEnablePanel(bool)
{
    for (const Ref<TextInput>& input : {inputName, inputTag, inputMembers}) input->SetValue("", false);
    m_privacy = ClanPrivacy::none;
    ShowPrivacy();
    OnCountryFilter("");
    objBlocker->SetActive(MyClan() != nullptr);
    LoadClans({});
    // LoadClans has just shown this label, since it was given an empty list. No search has been
    // answered yet, so the label is hidden again until one has.
    labelEmpty->Object().SetActive(false);
    AttemptFetchRecommendedAlliances();
}

// --- What the player searches for

void PanelMenuAllianceClanSearch::OnClanNameChange(const std::string& text)
{
    inputName->SetValue(AllianceNames::FilterName(text));
}
void PanelMenuAllianceClanSearch::OnClanTagChange(const std::string& text)
{
    inputTag->SetValue(AllianceNames::FilterTag(text));
}
void PanelMenuAllianceClanSearch::OnMemberCountSelected(const std::string& text)
{
    std::string digits = text;
    // Drops all but digits, so "1a2" becomes "12". A minus sign goes too, so the number can't be
    // negative.
    std::erase_if(digits, [](char c) { return c < '0' || c > '9'; });
    inputMembers->SetValue(digits);
}

/// Switches to the next filter: all alliances, open ones, or those that players must ask to join.
void PanelMenuAllianceClanSearch::OnButton_Filter()
{
    using enum ClanPrivacy;
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Toggle");
    m_privacy = m_privacy == none ? open : m_privacy == open ? closed : none;
    ShowPrivacy();
}

void PanelMenuAllianceClanSearch::ShowPrivacy()
{
    // Here none is a choice of its own, "any type", so it gets its own text instead of the name of
    // a type.
    labelPrivacy->SetText(m_privacy == ClanPrivacy::none ? Texts::Get("k_ALLIANCE_AL_SORT_ANY")
                                                         : AllianceNames::PrivacyText(m_privacy));
}

void PanelMenuAllianceClanSearch::OnButton_FlagSelect()
{
    Popups::Open<PanelPopupCountrySelect>(Bind(this, &PanelMenuAllianceClanSearch::OnCountryFilter), true);
}

void PanelMenuAllianceClanSearch::OnCountryFilter(const std::string& country)
{
    // Both an empty code and "GLOBAL" stand for any country. Either is stored as an empty code,
    // which makes QueriesOfPlayer leave the country out, while the flag is still looked up as
    // "GLOBAL".
    const bool isAny = country.empty() || country == "GLOBAL";
    selectedCountryCode = isAny ? "" : country;
    textureCountry->SetTexture(AlliancePictures::Flag(isAny ? "GLOBAL" : country));
    labelCountryCode->SetText(isAny ? Texts::Get("k_ALLIANCE_COUNTRY_GLOBAL") : country);
}

// --- Asked and answered

void PanelMenuAllianceClanSearch::AttemptFetchRecommendedAlliances()
{
    // With a maximum of 50 members this asks for "<50". That is the maximum of the rules, not of
    // the single alliance, so OnSearchResults still has to drop those that are full.
    SearchClans({{"membership", "open"}, {"member_count", "<" + std::to_string(Rules().createRules.clanMaxMembers)}},
                true);
}

/// Returns the queries for the player's search. If no name and no tag is given, full alliances are left out.
PanelMenuAllianceClanSearch::Queries PanelMenuAllianceClanSearch::QueriesOfPlayer() const
{
    const std::string name = Text::Trim(inputName->Value()), tag = Text::Trim(inputTag->Value());
    const int most = Rules().createRules.clanMaxMembers;
    const auto members = Text::ToInt(inputMembers->Value());
    Queries queries;
    if (!name.empty()) queries["name"] = "~=" + name;
    if (!tag.empty()) queries["attributes.tag"] = "~=" + tag;
    // With a maximum of 50, a typed 80 asks for "<=50" and a typed 20 for "<=20". Only if there is
    // no number do name and tag decide: "<50" if both are empty, otherwise "<=50", so that a full
    // alliance can still be found by its name.
    if (members)
        queries["member_count"] = "<=" + std::to_string(std::min(*members, most));
    else
        queries["member_count"] = (name.empty() && tag.empty() ? "<" : "<=") + std::to_string(most);
    if (m_privacy != ClanPrivacy::none) queries["membership"] = EnumText(m_privacy);
    if (!selectedCountryCode.empty()) queries["attributes.country"] = selectedCountryCode;
    return queries;
}

void PanelMenuAllianceClanSearch::ReportSearch() const
{
    const std::string name = Text::Trim(inputName->Value());
    Reports::Record("Alliance_Search_Join",
                    {{"name", name.empty() ? " " : name},
                     {"tag", Text::Trim(inputTag->Value())},
                     {"members", inputMembers->Value()},
                     {"country", selectedCountryCode},
                     {"privacy", m_privacy == ClanPrivacy::none ? "any" : EnumText(m_privacy)}});
}

void PanelMenuAllianceClanSearch::OnButton_Search()
{
    // Recorded only for players without an alliance, and before the lengths are checked, so a
    // search that is then refused is recorded too.
    if (!AllianceManager::MyClan()) ReportSearch();
    const auto isShort = [](const TextInput& input, const AsyncAlliance::AsyncSetting& setting, const char* field) {
        const size_t length = Text::Length(Text::Trim(input.Value()));
        // An empty field isn't too short, it just sets no condition. With a minimum of 3, "ab"
        // brings up the message and "abc" passes.
        if (length == 0 || length >= static_cast<size_t>(setting.minimumCharacters)) return false;
        OnAllianceOkPopup(API::Search,
                          Texts::Format("k_ALLIANCE_SEARCH_ERROR", setting.minimumCharacters, Texts::Get(field)));
        return true;
    };
    // The first field that is too short ends the search, so the player sees one message at a time.
    if (isShort(*inputName, AsyncAlliance::clanNamesetting, "k_NAME")) return;
    if (isShort(*inputTag, AsyncAlliance::clanTagsetting, "k_ALLIANCE_AL_TAG_TITLE")) return;
    SearchClans(QueriesOfPlayer(), false);
}

void PanelMenuAllianceClanSearch::SearchClans(const Queries& queries, bool isRecommended)
{
    // The number is raised and captured while the callback is made, so each search remembers its
    // own. If search 4 is answered after search 5 was asked, 4 no longer equals m_search and the
    // late answer can't replace the newer one. The queries are captured as a copy, so they don't
    // depend on the caller's map.
    Question::Ask(
        Backend::OnSearchClansSuccessEvent,
        [queries](Backend& backend, Question::Tag tag) {
            backend.clans.SearchClans(queries, AsyncAlliance::defaultSearchcount, 0, tag);
        },
        Bind(this,
             [this, isRecommended, search = ++m_search](const Clans* found) {
                 if (search == m_search) OnSearchResults(found, isRecommended);
             }),
        isRecommended);
}

void PanelMenuAllianceClanSearch::OnSearchResults(const Clans* found, bool isRecommended)
{
    // The page may have been closed while the search was under way; then neither results nor an
    // error are shown.
    if (!Object().IsActive()) return;
    // Null means that the search failed. An empty list is a valid answer: it goes on to LoadClans,
    // which shows the label for no results.
    if (!found) {
        // without a network, no message is needed here: the player has been told already
        if (GameManager::IsNetworkConnected()) OnAllianceOkPopup(API::Search, Texts::Get("k_ALLIANCE_SERVER_ERROR"));
        return;
    }
    Clans clans = *found;
    // Leaves out bots, alliances marked isOfStrangers, and those whose member count is impossible:
    // none at all, or more than their own maximum. Full ones are dropped only from
    // recommendations, since a player who searches may want to see them.
    std::erase_if(clans, [isRecommended](const Clan& clan) {
        const bool isReal = !clan->bIsBot && clan->memberCount > 0 && clan->memberCount <= clan->memberMax;
        return !isReal || clan->isOfStrangers || (isRecommended && clan->IsFull());
    });
    // Largest first, and among equals the higher loyalty first: (30, 5) comes before (30, 2), and
    // both before (12, 9). Since the sort is stable, alliances equal in both keep the order of the
    // answer.
    std::ranges::stable_sort(clans, std::greater(), [](const Clan& clan) {
        return std::pair(clan->memberCount, clan->profileScores.Loyalty());
    });
    LoadClans(clans);
}

void PanelMenuAllianceClanSearch::LoadClans(const Clans& clans)
{
    Rows::FitColumns(*gridClans, *scrollClans->Object().Parent()->Get<Widget>());
    const auto rows = Rows::MakeRows<PanelMenuAllianceClanObject>(
        *gridClans, "03_UI_Assets/Prefabs/Menu/PanelMenuAllianceClanObject", clans.size());
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->EnableClan(clans[i]);
    labelEmpty->Object().SetActive(clans.empty());
    // The grid places its new rows before the scroll view is reset, so that the reset deals with
    // the new layout and not the former one.
    gridClans->Reposition();
    scrollClans->ResetPosition();
}

void PanelMenuAllianceClanSearch::OnButton_Close()
{
    // A tap while the page is still opening or closing is ignored.
    if (!GetInTransition()) Disable(false);
}
