#include "screens/versus/PanelMenuVersusMatchObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "modes/versus/VersusMode.h"
#include "player/PlayerData.h"
#include "roster/stats/WholeRating.h"
#include "roster/teams/TeamSystem.h"
#include "screens/alliance/AlliancePictures.h"
#include "screens/profile/PanelPopupPlayerProfile.h"
#include "screens/squad/PanelPopUpAbility.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/UserLine.h"
#include "ui/shared/cards/Duelist.h"

#include <algorithm>
#include <cmath>

LISTED_COMPONENT(PanelMenuVersusMatchObject);

void PanelMenuVersusMatchObject::Describe(Fields& f)
{
    MEMBERS(f, figure, line, labelLevel, textureFlag, gridSquad, gridStats, objDefense, objRespect, objWinStreakBest,
            labelDefenders, labelDefense, labelRespect, labelWinStreakBest, labelWinStreak, labelWinRate,
            &PanelMenuVersusMatchObject::OnButton_Player);
    SKIPPED(f, m_squad, m_openPlayer);
}

void PanelMenuVersusMatchObject::OnCreated()
{
    constexpr size_t largestTeam = 5;
    m_squad = Templates::MakeMany<Duelist>(figure, gridSquad->Object(), largestTeam, "Squad_{0:D2}");
}

std::string PanelMenuVersusMatchObject::WinRate(int wins, int losses)
{
    // a text of numbers alone would run from left to right, unlike its caption
    const char* asInCaption = Texts::IsRightToLeft() ? "\u200F" : "";
    return asInCaption + Text::Format("[6BE38A]{0}[-] - [FF6A6A]{1}", wins, losses);
}

/// Returns a defender's rating. The player's own defenders get the bonus that their slots give to some classes.
static int DefenseRating(const CharacterDetails& defender, bool isMine)
{
    const Team& team = PlayerData::Current().m_teamSystem->m_pvpRivalDefenseTeam;
    const auto slot = std::ranges::find(team.m_characterSlots, &defender,
                                        [](const CharacterSlot& each) { return each.m_characterRef.get(); });
    return isMine && slot != team.m_characterSlots.end() ? slot->DefenseRating(defender)
                                                         : WholeRating(defender.m_CharRating);
}

static bool IsRival() { return VersusMode::Current().Mode == eVersusMode::RIVALS; }

/// Returns the wrestlers to show. Of a rival's defenders, only the strongest is shown.
static CharacterDetails::Squad Shown(const PanelMenuVersusMatchObject::Side& side)
{
    if (!IsRival() || side.squad.empty()) return side.squad;
    return {*std::ranges::max_element(
        side.squad, {}, [&](const CharacterDetails* one) { return one ? DefenseRating(*one, side.isMine) : -1; })};
}

void PanelMenuVersusMatchObject::Show(const Side& side)
{
    const CharacterDetails::Squad squad = Shown(side);
    line->Show(side.user, side.profile);
    m_openPlayer = [isMine = side.isMine, name = side.user.userName] {
        isMine ? Popups::Open<PanelPopupPlayerProfile>() : Popups::Open<PanelPopupPlayerProfile>(name);
    };
    if (side.profile.TopCharacters.empty() && !side.squad.empty()) { // a made-up opponent has no profile
        line->texturePicture->SetTexture(PanelMenuSquadObject::GetCharacterTexture(side.squad.front()));
        if (!side.isMine) m_openPlayer = [who = side.squad.front()] { Popups::Open<PanelPopUpAbility>(*who, false); };
    }
    textureFlag->Object().SetActive(!side.user.country.empty());
    textureFlag->SetTexture(AlliancePictures::Flag(side.user.country));
    labelLevel->SetText(Texts::Format("k_EVENT_UNLOCKED_LEVEL", side.level));
    for (size_t i = 0; i < m_squad.size(); ++i) {
        const bool isThere = i < squad.size() && squad[i];
        m_squad[i]->Object().SetActive(isThere);
        if (!isThere) continue;
        m_squad[i]->InitSquad(*squad[i], side.isMine);
        m_squad[i]->EnableSquadInfo(*squad[i]);
        m_squad[i]->OnSelect = [who = squad[i], isMine = side.isMine] {
            Popups::Open<PanelPopUpAbility>(*who, isMine);
        };
        if (IsRival() && side.isMine) m_squad[i]->WriteRating(DefenseRating(*squad[i], true));
    }
    Duelist::FitSide(*gridSquad, squad.size());
    ShowStats(side);
}

void PanelMenuVersusMatchObject::ShowStats(const Side& side)
{
    const bool isRival = IsRival();
    constexpr float room = 564.0f;
    objDefense->SetActive(isRival);
    objRespect->SetActive(isRival);
    objWinStreakBest->SetActive(!isRival);
    gridStats->cellWidth = room / (isRival ? 4.0f : 3.0f);
    gridStats->Reposition();
    labelDefenders->SetText(Texts::Format("k_VS_STAT_DEFENSE", side.squad.size()));
    labelDefense->SetText(Texts::Fill("{0:n0}", std::ceil(side.defense)));
    // respect (the points for versus matches) is only counted during a season
    labelRespect->SetText(VersusMode::Season() ? Texts::Fill("{0:n0}", side.respect) : "-");
    labelWinStreakBest->SetText(std::to_string(side.winStreakBest));
    labelWinStreak->SetText(std::to_string(side.winStreak));
    labelWinRate->SetText(WinRate(side.wins, side.losses));
}
