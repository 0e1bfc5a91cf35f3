#include "screens/versus/PanelMenuVersusMatchObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "ui/shared/cards/PanelMenuSquadObject.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuVersusMatchObject);

void PanelMenuVersusMatchObject::Describe(Fields& f)
{
    MEMBERS(f, labelName, labelLevel, gridSquad, labelWinStreakBest, labelWinStreak, labelWinRate);
    SKIPPED(f, m_squad);
}

void PanelMenuVersusMatchObject::OnCreated()
{
    constexpr size_t largestTeam = 5;
    m_squad = Templates::MakeMany<PanelMenuSquadObject>("03_UI_Assets/Prefabs/Menu/PanelMenuSquadObject",
                                                        gridSquad->Object(), largestTeam, "Squad_{0:D2}");
}

std::string PanelMenuVersusMatchObject::WinRate(int wins, int losses)
{
    return Text::Format("[6BE38A]{0}[-] - [FF6A6A]{1}", wins, losses);
}

void PanelMenuVersusMatchObject::Show(const Side& side)
{
    labelName->SetText(side.name);
    labelLevel->SetText(Texts::Format("k_EVENT_UNLOCKED_LEVEL", side.level));
    for (size_t i = 0; i < m_squad.size(); ++i) {
        const bool isThere = i < side.squad.size() && side.squad[i];
        m_squad[i]->Object().SetActive(isThere);
        if (!isThere) continue;
        m_squad[i]->InitSquad(*side.squad[i], side.isMine);
        m_squad[i]->EnableSquadInfo(*side.squad[i], side.isMine);
    }
    constexpr float room = 596.0f, largest = 1.3f;
    const float wide = gridSquad->cellWidth * static_cast<float>(std::max<size_t>(side.squad.size(), 1));
    gridSquad->Object().SetLocalScale(Vec3(std::min(largest, room / wide)));
    gridSquad->Reposition();
    labelWinStreakBest->SetText(std::to_string(side.winStreakBest));
    labelWinStreak->SetText(std::to_string(side.winStreak));
    labelWinRate->SetText(WinRate(side.wins, side.losses));
}
