#include "ui/framework/PanelLoading.h"

#include "core/helpers/StringIdentifier.h"
#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "engine/data/Text.h"
#include "engine/data/Texts.h"
#include "engine/render/Screen.h"
#include "engine/render/Texture.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "engine/ui/widgets/Sprite.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "services/images/QVImageUtil.h"
#include "services/remotedata/PluginsManager.h"
#include "services/utilities/PlayerPrefsManager.h"

#include <algorithm>
#include <optional>

void PanelLoading::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, labelLoading, labelTip, textureGame, pictureFighter, pictureOpponent, textureMenu, spriteProgress,
            pictureMenu);
    SKIPPED(f, textureMenuLoaded, textureMenuURL, m_fightsBefore);
}

void PanelLoading::OnFrame()
{
    spriteProgress->Object().Parent()->SetActive(Progress < 1.0f);
    spriteProgress->SetFillAmount(Progress);
    pictureFighter->SetTexture(Fighters[0]);
    pictureOpponent->SetTexture(Fighters[1]);
}

/// Returns the player's level from the preferences, since the save may not be loaded yet.
static int PlayerLevel()
{
    constexpr int firstLevel = 1;
    return PlayerPrefsManager::GetInt("PLAYER_XP_LEVEL", firstLevel);
}

void PanelLoading::PrepareEnablePanel(bool)
{
    AskForRemotePicture();
    bool isFight = GameManager::m_state == eGameState::GAME;
    textureGame->SetActive(isFight);
    textureMenu->SetActive(!isFight);
    if (!isFight && GameManager::m_statePrev == eGameState::GAME && textureMenuLoaded.empty()) ShowPictureAfterFight();
    UpdateCenterLoadingText();
    if (RemoteSwitches::Get().LoadingTipsActive)
        ShowTip();
    else
        labelTip->SetText({});
}

/// Shows the text in the middle once the game has started. On the way to the menu, this only happens if a remote
/// variable asks for it.
void PanelLoading::UpdateCenterLoadingText()
{
    const eGameState state = GameManager::m_state;
    const bool hasStarted = state >= eGameState::INITIALIZATION;
    labelLoading->Object().SetActive(hasStarted &&
                                     (state == eGameState::GAME || RemoteSwitches::Get().LoadingTextCenter));
}

// --- The background

static std::shared_ptr<Texture> PictureNamed(const std::string& name)
{
    return name.empty() ? nullptr : Resources::Load<Texture>(Text::Format(PanelLoading::PATH_TEXTURE, name));
}

void PanelLoading::SetThemeTexture(const std::string& name)
{
    if (name.empty()) return AskForRemotePicture();
    if (name != textureMenuLoaded && ShowPicture(PictureNamed(name))) textureMenuLoaded = name;
}

/// Downloads the server's picture, so that it can be shown the next time.
void PanelLoading::AskForRemotePicture()
{
    const std::string& url = RemoteSwitches::Get().LoadingImageURL;
    if (std::exchange(textureMenuURL, url) == url || !url.starts_with("https")) return;
    QVImageUtil::DownloadImagesFromUrl({url});
}

/// Shows a picture after a fight: for players who aren't beginners, the one that the server names, or one from the web;
/// otherwise one of the game's own.
void PanelLoading::ShowPictureAfterFight()
{
    constexpr int levelForNews = 7, pictures = 3;
    const bool isForNews = PlayerLevel() >= levelForNews;
    if (isForNews && ShowPicture(PictureNamed(PluginsManager::GetVariableValue("LOADING_IMAGE_NAME")))) return;
    if (isForNews && ShowPicture(QVImageUtil::LoadFromUrlIfExist(textureMenuURL, true, true))) return;
    ShowPicture(PictureNamed("Zaruveroze_" + std::to_string(m_fightsBefore++ % pictures)));
}

/// Shows a picture that fills the screen, whose edges are cut off if necessary. False if there is none, and the
/// previous one stays.
bool PanelLoading::ShowPicture(std::shared_ptr<Texture> texture)
{
    if (!texture) return false;
    const float aspect = static_cast<float>(texture->Width()) / static_cast<float>(texture->Height());
    const float x = 0.5f * std::min(Screen::Aspect() / aspect, 1.0f),
                y = 0.5f * std::min(aspect / Screen::Aspect(), 1.0f);
    pictureMenu->SetTextureRect({0.5f - x, 0.5f - y, 0.5f + x, 0.5f + y});
    pictureMenu->SetTexture(std::move(texture));
    pictureMenu->Object().SetActive(true);
    return true;
}

// --- The tip

/// Returns the kind of tips that suits the present mode. Absent for modes without tips of their own.
static std::optional<eTipsType> TipsForNow()
{
    if (GameManager::m_state != eGameState::GAME) return eTipsType::GENERAL;
    switch (GameManager::Mode()) {
    case eGameMode::NONE:
    case eGameMode::QUEST:
        return eTipsType::GENERAL;
    case eGameMode::STORY_MODE:
        return eTipsType::STORY_MODE;
    case eGameMode::PVE_EVENT:
        return eTipsType::PVE_EVENT;
    case eGameMode::PVP_DEFENSE:
        return eTipsType::PVP_DEFENSE;
    case eGameMode::PVP_EVENT:
    case eGameMode::PVP_RIVAL:
        return eTipsType::PVP_EVENT;
    case eGameMode::ALLIANCE_DEFENSE:
    case eGameMode::ALLIANCE_EVENT:
    case eGameMode::ALLIANCE_RIVAL:
    case eGameMode::ALLIANCE_SEASONS:
        return eTipsType::ALLIANCE;
    case eGameMode::CAMPAIGN_EVENT:
        return eTipsType::CAMPAIGN;
    default:
        return std::nullopt;
    }
}

void PanelLoading::ShowTip()
{
    auto tips = Resources::Load<LoadingTipScript>(StringIdentifier::SO_PATH_LOADING_TIPS_COLLECTION);
    const LoadingTipData* category = tips ? tips->CategoryFor(PlayerLevel()) : nullptr;
    if (!category) return;
    for (const LoadingTip& tip : category->LoadingTipList)
        if (tip.TipType == TipsForNow() && !tip.TipsList.empty())
            labelTip->SetText(
                Texts::Get(tip.TipsList[static_cast<size_t>(Random::Range(0, static_cast<int>(tip.TipsList.size())))]));
}
