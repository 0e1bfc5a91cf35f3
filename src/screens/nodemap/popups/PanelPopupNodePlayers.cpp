#include "screens/nodemap/popups/PanelPopupNodePlayers.h"

#include "backend/QV_GameScores.h"
#include "core/audio/AudioManager.h"
#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "screens/nodemap/popups/PanelPopupNodePlayerObject.h"

LISTED_COMPONENT(PanelPopupNodePlayers);

void PanelPopupNodePlayers::Describe(Fields& f)
{
    PopUpBase::Describe(f);
    MEMBERS(f, labelTitle, panelPlayers, gridPlayers);
}

void PanelPopupNodePlayers::ShowPopup(const std::string& title, const std::vector<QV_GameScore>& players)
{
    AudioManager::Instance().PlayAudio(eAudioSource::UI_STATE, "Popup");
    labelTitle->SetText(title);
    if (players.empty()) return ClosePopup(true);
    LoadPlayers(players);
}

void PanelPopupNodePlayers::LoadPlayers(const std::vector<QV_GameScore>& players)
{
    const auto rows =
        Templates::MakeMany<PanelPopupNodePlayerObject>("03_UI_Assets/Prefabs/Popup/PanelPopupNodePlayerObject",
                                                        gridPlayers->Object(), players.size(), "Player_{0:D2}");
    for (size_t i = 0; i < rows.size(); ++i) rows[i]->EnablePlayer(players[i].name, players[i], false);
    gridPlayers->Reposition();
    panelPlayers->ResetPosition();
}
