#include "screens/news/PanelPopupUrlRedirect.h"

#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/data/Texts.h"
#include "engine/input/Browser.h"
#include "engine/net/WebAddress.h"
#include "engine/render/Texture.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "game/GameManager.h"
#include "player/PlayerData.h"
#include "player/save/TutorialProgressionData.h"
#include "services/analytics/Reports.h"
#include "services/remotedata/PluginsManager.h"
#include "services/utilities/PlayerPrefsManager.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/RemotePicture.h"

LISTED_COMPONENT(PanelPopupUrlRedirect);

/// The name of a preference. It stores three values, such as "7;12;0": the number of the invitation, the session in
/// which it first came, and whether the player has followed it.
static constexpr const char* REDIRECT_URL_PREF = "REDIRECT_URL_PREF";

void PanelPopupUrlRedirect::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, labelDesc, labelButton, textureInfo, &PanelPopupUrlRedirect::OnButton_OpenUrl);
    SKIPPED(f, urlStr);
}

// --- Whether the player is asked

static int64_t Number(const std::string& text) { return Text::ToInt64(text).value_or(0); }

static void Remember(int64_t invitation, int session, bool isFollowed)
{
    PlayerPrefsManager::SetString(REDIRECT_URL_PREF,
                                  Text::Format("{0};{1};{2}", invitation, session, isFollowed ? 1 : 0));
}

/// Returns the session in which the invitation to a web page first came. Absent if the player has followed it.
static std::optional<int64_t> FirstSession(int64_t invitation)
{
    const std::vector<std::string> known = Text::Split(PlayerPrefsManager::GetString(REDIRECT_URL_PREF), ";");
    const bool isSound = known.size() == 3;
    if (!isSound && invitation == 0) return 0;
    if (!isSound || Number(known[0]) != invitation) {
        Remember(invitation, PlayerData::Current().m_sessionCount, false);
        return PlayerData::Current().m_sessionCount;
    }
    return known[2] == "1" ? std::nullopt : std::optional(Number(known[1]));
}

bool PanelPopupUrlRedirect::AttemptUrlRedirectPopup()
{
    enum
    {
        ID,
        START,
        END,
        EVERY,
        INSTALL_DAYS,
        LEVEL,
        SPENT,
        TITLE,
        TEXT,
        BUTTON,
        PICTURE,
        LINK,
        COUNT
    };
    if (!TutorialProgressionData::IsComplete(eTutorial::UPGRADE_1)) return false;
    const std::vector<std::string> parts = Text::Split(PluginsManager::GetVariableValue("URL_REDIRECTION"), ";");
    if (parts.size() != COUNT) return false;
    const std::optional<int64_t> first = FirstSession(Number(parts[ID]));
    if (!first) return false;
    const PlayerData& player = PlayerData::Current();
    const int64_t now = GameManager::TimeInSeconds(), every = std::max<int64_t>(Number(parts[EVERY]), 1);
    const bool isTime =
        now >= Number(parts[START]) && now <= Number(parts[END]) && (player.m_sessionCount - *first) % every == 0;
    const bool isMeant = GameManager::GetInstallDays() >= Number(parts[INSTALL_DAYS]) &&
                         PlayerData::Level() >= Number(parts[LEVEL]) &&
                         player.m_totalAmountSpent >= static_cast<double>(Number(parts[SPENT]));
    if (!isTime || !isMeant) return false;
    Popups::Open<PanelPopupUrlRedirect>(parts[TITLE], parts[TEXT], parts[BUTTON], parts[PICTURE], parts[LINK]);
    return true;
}

// --- The popup

void PanelPopupUrlRedirect::ShowPopup(const std::string& headerKey, const std::string& descKey,
                                      const std::string& buttonKey, const std::string& imageName,
                                      const std::string& url)
{
    urlStr = url;
    labelTitle->SetText(Texts::Get(headerKey));
    labelDesc->SetText(Texts::Get(descKey));
    labelButton->SetText(Texts::Get(buttonKey));
    if (!WebAddress::OnlySafe(imageName).empty())
        RemotePicture::Show(*textureInfo, imageName);
    else if (auto picture = Resources::Load<Texture>("03_UI_Assets/Textures/Popup/" + imageName))
        textureInfo->SetTexture(std::move(picture));
}

void PanelPopupUrlRedirect::OnButton_OpenUrl()
{
    if (GetInTransition()) return;
    const std::vector<std::string> known = Text::Split(PlayerPrefsManager::GetString(REDIRECT_URL_PREF), ";");
    if (known.size() == 3) Remember(Number(known[0]), static_cast<int>(Number(known[1])), true);
    Browser::Open(urlStr);
    ClosePopup(true);
    Reports::Record("Survey_Pop_Up", {{"isFollowed", true}});
}

/// Reports that the popup has closed, also after the player has followed the invitation.
void PanelPopupUrlRedirect::DestroyPanel()
{
    PopUpBase::DestroyPanel();
    Reports::Record("Survey_Pop_Up", {{"isFollowed", false}});
}
