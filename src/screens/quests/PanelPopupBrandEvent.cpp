/*
 * Explains an event in pages and lets the player join one of two shows. ShowPopup stores the shows
 * and fills both sides with names, counts and a wrestler before it hands the pages to
 * PanelPopupInfoList. ShowPage switches between the explanations and the two views that follow
 * them, and Join passes the chosen show to PlayerTeamSystem. ShowPopup has to come first, since
 * Join looks the show up in m_shows.
 */
#include "screens/quests/PanelPopupBrandEvent.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "fight/texts/GameNames.h"
#include "modes/events/PlayerTeamSystem.h"
#include "player/COwnedCharacter.h"
#include "player/PlayerData.h"
#include "roster/CharacterDetails.h"
#include "services/analytics/Reports.h"
#include "ui/framework/PanelNotification.h"
#include "ui/framework/UIManager.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelPopupBrandEvent);

static const PanelPopupInfoList::Pages& OfShows()
{
    // Built at the first call and never freed, so the returned reference stays valid until the
    // program ends.
    static const auto& pages = *new PanelPopupInfoList::Pages{
        {"k_POP_BRAND_EV_INFO_1", "k_POP_BRAND_EV_INFO_2", "k_POP_BRAND_EV_INFO_3", "k_POP_BRAND_EV_INFO_4",
         "k_POP_BRAND_EV_INFO_5"},
        {"BrandInfoChoose", "BrandInfoEnd", "BrandInfoReq", "BrandInfoReward", "BrandInfoDaily"}};
    return pages;
}

void PanelPopupBrandEvent::Describe(Fields& f)
{
    PanelPopupInfoList::Describe(f);
    MEMBERS(f, objInfo, objZaruveroze, objSelect, objShows, labelShow0, labelShow1, spriteShow0, spriteShow1,
            spriteShowBkg0, spriteShowBkg1, objCharacter0, objCharacter1, labelZaruveroze0, labelZaruveroze1);
    SKIPPED(f, m_shows);
}

void PanelPopupBrandEvent::ShowPopup(const std::vector<eShowType>& shows)
{
    m_shows = shows;
    // Makes sure that there are exactly two entries, because the code below and Join use fixed
    // places. A single show gets NONE as its partner, and a third would be dropped.
    m_shows.resize(2, eShowType::NONE);
    auto load = [](eShowType show, Label& name, PanelMenuSquadObject& card, Label& count) {
        const PlayerData::OwnedCharacters owned = PlayerData::Current().GetOwnedCharOfShow(show);
        name.SetText(GameTexts::GetShowTypeName(show));
        // Counts all owned wrestlers of the show, including those passed over for the picture. If
        // both of two wrestlers are free agents too, another show says 2 but has no card.
        count.SetText(Texts::Format("k_POP_BRAND_EV_OWNED", owned.size()));
        // the show is pictured by the first of the player's wrestlers who belongs to it; free agents only count for
        // their own show
        const auto face = std::ranges::find_if(owned, [show](const auto& one) {
            const auto& shows = one->m_character->m_ShowList;
            return show == eShowType::FREE_AGENT || std::ranges::find(shows, eShowType::FREE_AGENT) == shows.end();
        });
        card.Object().SetActive(face != owned.end());
        // Without a suitable wrestler the card stays hidden, and `face` must not be dereferenced.
        if (face == owned.end()) return;
        card.InitSquad((*face)->m_CharacterName, (*face)->m_RarityType, true);
        card.EnableSquadAll();
    };
    load(m_shows[0], *labelShow0, *objCharacter0, *labelZaruveroze0);
    load(m_shows[1], *labelShow1, *objCharacter1, *labelZaruveroze1);
    spriteShow0->SetSpriteName(PanelMenuSquadObject::GetShowSprite(m_shows[0]));
    spriteShow1->SetSpriteName(PanelMenuSquadObject::GetShowSprite(m_shows[1]));
    spriteShowBkg0->SetColor(PanelMenuSquadObject::GetShowColor(m_shows[0]));
    spriteShowBkg1->SetColor(PanelMenuSquadObject::GetShowColor(m_shows[1]));
    // A copy, since the pages of OfShows are shared and the names of these two shows belong only
    // to this popup.
    Pages pages = OfShows();
    pages.parameter[0] = {GameTexts::GetShowTypeName(m_shows[0]), GameTexts::GetShowTypeName(m_shows[1])};
    PanelPopupInfoList::ShowPopup(Texts::Get("k_POP_BRAND_EV_TITLE"), std::move(pages));
}

void PanelPopupBrandEvent::ShowPage(int page)
{
    // With five keys, pages 0 to 4 are explanations, page 5 shows objZaruveroze and any later page
    // objSelect. The base class is called only for pages that have a key.
    const int explained = static_cast<int>(OfShows().keys.size());
    objInfo->SetActive(page < explained);
    objShows->SetActive(page >= explained);
    objZaruveroze->SetActive(page == explained);
    objSelect->SetActive(page > explained);
    if (page < explained) PanelPopupInfoList::ShowPage(page);
}

void PanelPopupBrandEvent::Join(size_t show)
{
    // `show` is a place in m_shows, so 0 or 1. The message appears only if the team system reports
    // success, while the popup closes either way.
    if (PlayerTeamSystem::Current().SelectTeamShowType(m_shows[show]))
        PanelNotification::AddMessage("", Texts::Get("k_TEAMSYSTEM_SELECT_INBOX_RWD_TITLE"),
                                      Texts::Format("k_POP_BRAND_EV_JOINED", GameTexts::GetShowTypeName(m_shows[show])),
                                      3.0f)
            .Opens(UIManager::MenuState::SOCIAL);
    ClosePopup(true);
}

/// Reports which show the player belongs to now, even if the popup was closed without a choice.
void PanelPopupBrandEvent::DestroyPanel()
{
    Reports::Record("Choose_Faction", {{"show", PlayerTeamSystem::Current().GetMySelectedShowType()}});
    PanelPopupInfoList::DestroyPanel();
}
