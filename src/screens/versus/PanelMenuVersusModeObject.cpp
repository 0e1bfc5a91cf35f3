#include "screens/versus/PanelMenuVersusModeObject.h"

#include "core/balancing/GameVariables.h"
#include "engine/base/Fields.h"
#include "engine/data/Resources.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "player/PlayerData.h"
#include "player/progress/PlayerProgressionData.h"
#include "player/save/PlayerSaveData.h"
#include "screens/versus/PanelMenuVersus.h"
#include "ui/framework/MainButton.h"
#include "ui/shared/RemotePicture.h"

LISTED_COMPONENT(PanelMenuVersusModeObject);

namespace {

struct Look
{
    const char *name, *banner;
    int level;                // the level that the mode requires
    const std::string& other; // the address of a server's picture; if empty, the banner is shown
};

Look LookOf(eVersusMode mode)
{
    const GameVariables& variables = GameVariables::Instance();
    if (mode == eVersusMode::RIVALS)
        return {"k_VS_EVENT_RIVALS", "03_UI_Assets/Textures/Events/PvpBannerRivals",
                variables.m_PvP_Rivals_Config.LevelRequirement, variables.m_PvPRivalModeBGName};
    return {"k_VS_EVENT_1V1", "03_UI_Assets/Textures/Events/PvpBanner1v1", 0, variables.m_PvPSingleModeBGName};
}

}

void PanelMenuVersusModeObject::Describe(Fields& f)
{
    MEMBERS(f, textureBackground, labelName, objLocked, labelLocked, objTag, labelTag, objButtonEnter,
            &PanelMenuVersusModeObject::OnButton_Select);
    SKIPPED(f, _mode);
}

void PanelMenuVersusModeObject::EnableEvent(eVersusMode mode, float offset)
{
    constexpr Color dim{0.25f, 0.25f, 0.25f, 1.0f}, bright{1.0f, 1.0f, 1.0f, 1.0f};
    _mode = mode;
    const Look look = LookOf(mode);
    const bool isLocked = PlayerData::Level() < look.level;
    textureBackground->SetTexture(Resources::Load<Texture>(look.banner));
    RemotePicture::Show(*textureBackground, look.other);
    textureBackground->SetColor(isLocked ? dim : bright);
    labelName->SetText(Texts::Get(look.name));
    labelName->SetColor(isLocked ? dim : bright);
    labelLocked->SetText(Texts::Format("k_EVENT_UNLOCKED_LEVEL", look.level));
    objLocked->SetActive(isLocked);
    objButtonEnter->Object().SetActive(!isLocked);
    MainButton::Mark(*Get<Button>(), *objButtonEnter, mode == eVersusMode::SINGLE);
    Object().SetLocalPosition({offset, 0.0f, 0.0f});
    Object().SetActive(true);
}

void PanelMenuVersusModeObject::EnableTag(const std::string& tag)
{
    objTag->SetActive(!tag.empty());
    labelTag->SetText(tag);
}

void PanelMenuVersusModeObject::DisableEvent()
{
    _mode = eVersusMode::NONE;
    Object().SetActive(false);
}

void PanelMenuVersusModeObject::OnButton_Select()
{
    if (!objButtonEnter->Object().IsSetActive()) return;
    int& unplayed = PlayerProgressionData::Current().m_PvPProgressionData.m_TagModeUnPlayed;
    if (_mode == eVersusMode::SINGLE && std::exchange(unplayed, 0) != 0) PlayerSaveData::MarkDirty(eSave::PROGRESSION);
    PanelMenuVersus::OnVersusModeSelectEvent(_mode);
}
