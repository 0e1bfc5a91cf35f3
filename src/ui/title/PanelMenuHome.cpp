/*
 * Shows the player's level, experience and cash each time the panel is about to appear, and
 * handles its two buttons. One asks the GameManager for the change to the fight; the other reads
 * the roster from a JSON file and shows it in a popup.
 */
#include "ui/title/PanelMenuHome.h"

#include "engine/base/Fields.h"
#include "engine/base/Log.h"
#include "engine/data/JsonRecords.h"
#include "engine/data/Resources.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/Sound.h"
#include "engine/ui/widgets/Label.h"
#include "game/GameManager.h"
#include "player/PlayerData.h"
#include "ui/framework/PopupManager.h"
#include "ui/popups/PanelPopupRoster.h"

namespace {

struct Wrestler
{
    std::string name; // keys of texts
    std::string nickname;
    std::string wrestlerClass;
    std::string color;
    float power = 0.0f;
    void Describe(Fields& f)
    {
        MEMBERS(f, name, nickname);
        // `class` is a reserved word in C++, so this field is described by hand under the name
        // that the file uses.
        f("class", wrestlerClass);
        MEMBERS(f, color, power);
    }
};

std::vector<RosterEntry> ReadRoster()
{
    constexpr const char* file = "characters/Roster.json";
    std::vector<RosterEntry> entries;
    // A file that can't be read counts as empty text.
    auto roster = ParseRecord<std::vector<Wrestler>>(Resources::ReadFile(file).value_or(""));
    if (!roster) {
        Log::Error(std::string(file) + ": " + roster.Error());
        // After a failure the popup still opens, but with an empty roster.
        return entries;
    }
    // Keys become texts in the current language here. A colour that can't be parsed falls back to
    // the default Color.
    for (const Wrestler& wrestler : *roster)
        entries.push_back({Texts::Get(wrestler.name), Texts::Get(wrestler.nickname), Texts::Get(wrestler.wrestlerClass),
                           Color::Parse(wrestler.color).value_or(Color{}), wrestler.power});
    return entries;
}

}

LISTED_COMPONENT(PanelMenuHome);

void PanelMenuHome::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, labelLevel, labelXp, labelCash);
    MEMBERS(f, &PanelMenuHome::OnButton_Fight, &PanelMenuHome::OnButton_Roster);
}

void PanelMenuHome::PrepareEnablePanel(bool)
{
    const GameManager* game = GameManager::m_instance;
    // Without a game or player data, the labels keep the texts they have.
    if (!game || !game->m_playerData) return;
    const PlayerData& player = *game->m_playerData;
    labelLevel->SetText(Texts::Format("k_PLAYER_LEVEL", player.m_XpLevels.m_CurrentXpLevel));
    labelXp->SetText(Texts::Format("k_PLAYER_XP", player.m_XpLevels.m_CurrentXp, player.m_XpLevels.GetNextXpLevel()));
    labelCash->SetText(Texts::Format("k_PLAYER_CASH", player.m_wallet.Cash()));
}

void PanelMenuHome::OnButton_Fight()
{
    Sound::PlayOnce(Resources::Load<AudioClip>("sounds/UiButton"));
    GameManager::m_instance->AttemptChangeState(eGameState::GAME, false);
}

void PanelMenuHome::OnButton_Roster()
{
    Sound::PlayOnce(Resources::Load<AudioClip>("sounds/UiButton"));
    auto popup = PopupManager::GetInstance()->ActivatePopUp<PanelPopupRoster>("PanelPopupRoster");
    // The roster is read anew on each press, so it follows a change of language.
    if (popup) popup->ShowPopup(Texts::Get("k_ROSTER_TITLE"), ReadRoster());
}
