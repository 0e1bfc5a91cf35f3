#include "ui/framework/PanelLoading.h"

#include "core/helpers/StringIdentifier.h"
#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "engine/data/Texts.h"
#include "engine/ui/widgets/Label.h"
#include "game/GameManager.h"
#include "game/RemoteSwitches.h"
#include "services/utilities/PlayerPrefsManager.h"

#include <optional>

void PanelLoading::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, labelLoading, labelTip, textureGame, textureMenu);
}

void PanelLoading::PrepareEnablePanel(bool)
{
    bool isFight = GameManager::m_state == eGameState::GAME;
    textureGame->SetActive(isFight);
    textureMenu->SetActive(!isFight);
    UpdateCenterLoadingText();
    if (RemoteSwitches::Get().LoadingTipsActive)
        ShowTip();
    else
        labelTip->SetText({});
}

/// Once the game has started; on the way to the menu only where the server wants it.
void PanelLoading::UpdateCenterLoadingText()
{
    const eGameState state = GameManager::m_state;
    const bool hasStarted = state >= eGameState::INITIALIZATION;
    labelLoading->Object().SetActive(hasStarted &&
                                     (state == eGameState::GAME || RemoteSwitches::Get().LoadingTextCenter));
}

/// Nothing for modes without tips of their own.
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
    constexpr int firstLevel = 1;
    int level = PlayerPrefsManager::GetInt("PLAYER_XP_LEVEL", firstLevel); // the player himself may not stand yet
    auto tips = Resources::Load<LoadingTipScript>(StringIdentifier::SO_PATH_LOADING_TIPS_COLLECTION);
    const LoadingTipData* category = tips ? tips->CategoryFor(level) : nullptr;
    if (!category) return;
    for (const LoadingTip& tip : category->LoadingTipList)
        if (tip.TipType == TipsForNow() && !tip.TipsList.empty())
            labelTip->SetText(
                Texts::Get(tip.TipsList[static_cast<size_t>(Random::Range(0, static_cast<int>(tip.TipsList.size())))]));
}
