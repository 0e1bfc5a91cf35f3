/*
 * Searches for players by a typed name and lists the matches as rows. The search button trims the
 * text, decides between a search by the beginning of a name and one by the full name, and sends
 * the question. The answer goes to `Show`, which drops the players who are of no use here, fills
 * the grid and picks the text for an empty list. A null answer means that the servers gave none,
 * and then that text speaks of the network instead.
 */
#include "screens/alliance/popups/PanelPopupAllianceUserSearch.h"

#include "backend/QV_ProfileScores.h"
#include "backend/QV_User.h"
#include "backend/UserNames.h"
#include "core/balancing/GameVariables.h"
#include "core/input/DeviceInUse.h"
#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/pointer/UiPointer.h"
#include "online/Question.h"
#include "screens/alliance/AllianceNames.h"
#include "screens/alliance/PanelMenuAllianceBase.h"
#include "screens/alliance/players/PanelMenuSocialUserObject.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/shared/Rows.h"

LISTED_COMPONENT(PanelPopupAllianceUserSearch);

using Backend = QV_AsyncMultiplayer;

void PanelPopupAllianceUserSearch::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, inputUserName, scrollUsers, gridUsers, labelEmpty, &PanelPopupAllianceUserSearch::OnButton_Search);
}

void PanelPopupAllianceUserSearch::ShowPopup()
{
    // with a keyboard, the player can type at once
    if (DeviceInUse::HasLetters()) UiPointer::Select(&inputUserName->Object());
}

void PanelPopupAllianceUserSearch::OnButton_Search()
{
    // spaces inside the name stay, since names from the social network may contain them
    const std::string name = Text::Trim(inputUserName->Value());
    const auto askForMore = [] {
        PanelPopupOk::OpenOverOthers(Texts::Get("k_ALLIANCE_SEARCH_USER_TITLE"),
                                     Texts::Get("k_ALLIANCE_USER_SEARCH_ERROR"));
    };
    // A name of nothing but spaces is empty after trimming and gets the hint without a question to
    // the servers.
    if (name.empty()) return askForMore();
    // some players have a name that is shorter than the game allows now; such names are only found if they are typed in
    // full
    const bool isShort = Text::Length(name) < UserNames::shortest;
    // If the shortest allowed length were 3, "Al" would be searched as a full name even with
    // `PredictiveUserSearching` on, while "Ali" would also find names that begin with it.
    const bool isBeginning = !isShort && GameVariables::Instance().m_allianceData.PredictiveUserSearching;
    Question::Ask(
        Backend::OnSearchUsersSuccessEvent,
        [name, isBeginning](Backend& backend, Question::Tag tag) {
            backend.SearchUsers(name, false, tag, isBeginning);
        },
        Bind(this, [=, this](const Users* found) {
            // A short name without a match gets the hint to type more, and the rows of the last
            // search stay. A missing answer (null) goes on to `Show`, which reports the network.
            if (isShort && found && found->empty()) return askForMore();
            Show(found ? *found : Users(), found != nullptr);
        }));
}

/// Whether the result shows a player: their country must allow alliances, and guests, computer players and abandoned
/// accounts are left out.
static bool IsOfInterest(const QV_User& user)
{
    const ALLIANCE_DATA& rules = GameVariables::Instance().m_allianceData;
    // A player without a country passes only if all countries are allowed.
    const bool isAllowed =
        rules.AllowInAllCountries || (!user.country.empty() && Text::Contains(rules.AllowedCountries, user.country));
    return isAllowed && !PanelMenuAllianceBase::IsMe(user) && !user.IsGuest() && !user.bIsBot && !user.IsAbandoned();
}

// Whether the player can't be in an alliance yet. Missing scores count as level 0. Someone who
// already has an alliance isn't new, whatever their level.
static bool IsNew(const QV_User& user)
{
    const int level = user.profileScores ? user.profileScores->level : 0;
    return level < GameVariables::Instance().AllianceUnlockLevel && user.clanId.empty();
}

void PanelPopupAllianceUserSearch::Show(const Users& users, bool isAnswered)
{
    constexpr size_t most = 30;
    Users shown;
    // The text for an empty list. The loop may replace it with a more exact reason.
    std::string nobody = Texts::Get(isAnswered ? "k_POP_USER_AL_SEARCH_F" : "k_POP_NETWORK_NULL");
    for (const auto& user : users) {
        const auto known = PanelMenuSocialUserObject::WithAlliance(*user);
        if (!IsOfInterest(*known)) continue;
        // A new player gets no row but is named in the text for an empty list. If two are found
        // and nobody else, the text names the second one. As soon as one row is shown, the text
        // stays hidden.
        if (IsNew(*known))
            nobody = Texts::Format("k_POP_USER_AL_SEARCH_NEW", AllianceNames::NameOf(*known),
                                   GameVariables::Instance().AllianceUnlockLevel);
        else if (shown.size() < most)
            shown.push_back(known);
    }
    const auto rows = Rows::MakeRows<PanelMenuSocialUserObject>(
        *gridUsers, "03_UI_Assets/Prefabs/Menu/PanelMenuSocialUserObject", shown.size());
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->EnableMember(shown[i]);
    labelEmpty->SetText(nobody);
    labelEmpty->Object().SetActive(shown.empty());
    gridUsers->Reposition();
    scrollUsers->ResetPosition();
}
