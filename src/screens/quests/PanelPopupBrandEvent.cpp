#include "screens/quests/PanelPopupBrandEvent.h"

#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "modes/quests/PlayerTeamSystem.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

LISTED_COMPONENT(PanelPopupBrandEvent);

void PanelPopupBrandEvent::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelShow0, labelShow1, objCharacter0, objCharacter1, labelZaruveroze0, labelZaruveroze1);
    SKIPPED(f, m_shows);
}

void PanelPopupBrandEvent::ShowPopup(const std::vector<eShowType>& shows)
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Popup");
    m_shows = shows;
    m_shows.resize(2, eShowType::NONE);
    auto load = [](eShowType show, Label& name, PanelMenuSquadObject& card, Label& count) {
        const PlayerData::OwnedCharacters his = PlayerData::Current().GetOwnedCharOfShow(show);
        name.SetText(Texts::Get("k_SHOW_" + EnumText(show)));
        count.SetText(Texts::Format("k_POP_BRAND_EV_OWNED", his.size()));
        card.Object().SetActive(!his.empty());
        if (his.empty()) return;
        card.InitSquad(his.front()->m_CharacterName, his.front()->m_RarityType, true);
        card.EnableSquadAll();
    };
    load(m_shows[0], *labelShow0, *objCharacter0, *labelZaruveroze0);
    load(m_shows[1], *labelShow1, *objCharacter1, *labelZaruveroze1);
}

void PanelPopupBrandEvent::Join(size_t show)
{
    PlayerTeamSystem::Current().SelectTeamShowType(m_shows[show]);
    ClosePopup(true);
}
