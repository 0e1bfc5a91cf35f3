/*
 * Fills the pause screen of a fight with the teams, notes about the match, the useful controls and
 * the sound options, and ends the pause or the fight. PrepareEnablePanel gathers everything once;
 * after that, only a change of device fills the controls again, and OnFrame updates the resume
 * button in a match between two devices. The layout depends on the order: the notes must be in
 * place before the controls, whose position is measured from them. Quitting goes through a
 * question first, and in a shared match it is left to the partner object.
 */
#include "fight/hud/PanelGamePauseNew.h"

#include "core/audio/AudioManager.h"
#include "core/audio/AudioMutes.h"
#include "core/input/DeviceInUse.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "fight/cards/Card.h"
#include "fight/engine/KRN.h"
#include "fight/episodes/EpisodeData.h"
#include "fight/episodes/EpisodeNode.h"
#include "fight/episodes/FightBase.h"
#include "fight/flow/AutoPlay.h"
#include "fight/flow/FightPause.h"
#include "fight/flow/LevelManager.h"
#include "fight/flow/ModeProgression.h"
#include "fight/flow/TutorialManager.h"
#include "fight/hud/PanelGamePauseNoteObject.h"
#include "fight/hud/PanelGamePauseTeamObject.h"
#include "fight/hud/PanelGameSpecialObject.h"
#include "fight/hud/buttons/ControlRow.h"
#include "fight/input/ControlsGuide.h"
#include "fight/input/PanelGameInput.h"
#include "fight/moves/MoveMapBase.h"
#include "fight/teams/ManagerPower.h"
#include "fight/teams/TagManager.h"
#include "fight/teams/TagPlayer.h"
#include "fight/texts/BonusTexts.h"
#include "fight/texts/GameNames.h"
#include "game/GameManager.h"
#include "roster/CharacterDetails.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/Rows.h"

#include <algorithm>

using AudioMutes::Kind;
using Note = PanelGamePauseNoteObject::Note;

namespace {

// Gives each place in the row the next member's details, or null if there is no team. The grid is
// arranged afterwards, because places may have appeared or gone.
void ShowTeam(Grid& row, const TagTeam* team, bool isPlayers)
{
    int index = 0;
    for (PanelGamePauseTeamObject* member : row.Object().GetAllInChildren<PanelGamePauseTeamObject>(true))
        member->EnableTeam(team ? team->GetPlayerDetails(index++).Get() : nullptr, isPlayers);
    row.Reposition();
}

void ToggleMute(Kind kind) { AudioMutes::SetMuted(kind, !AudioMutes::IsMuted(kind)); }

// --- Notes about the match

/// A note about an opponent with raised values, or one that a whole alliance fights together.
Note AboutGiant(const TagManager& teams, const EpisodeNode* node)
{
    // A node fought by the alliance goes first, so a raised value of the opponent isn't mentioned
    // there.
    if (node && node->m_nodeType == eNodeType::ALLIANCE_COOP_NODE)
        return {Texts::Get("k_MATCH_COOP_TITLE"), Texts::Get("k_MATCH_COOP"), eNodeBadgeType::MATCH_COOP};
    // Only the first opponent is examined; raised values of its partners give no note.
    const Ptr<CharacterDetails> first =
        teams.m_opponentTagTeam ? teams.m_opponentTagTeam->GetPlayerDetails(0) : nullptr;
    const auto about = [](eNodeBadgeType badge, const char* key) {
        return Note{Texts::Get("k_MATCH_GIANT_TITLE"), Texts::Get(key), badge};
    };
    switch (first ? first->m_StatOverride : eOpponentOverride::NONE) {
    case eOpponentOverride::HEALTH:
        return about(eNodeBadgeType::MATCH_GIANT_HEALTH, "k_MATCH_GIANT_HEALTH_INFO");
    case eOpponentOverride::DAMAGE:
        return about(eNodeBadgeType::MATCH_GIANT_DAMAGE, "k_MATCH_GIANT_DAMAGE_INFO");
    case eOpponentOverride::HEALTH_DAMAGE:
        return about(eNodeBadgeType::MATCH_GIANT, "k_MATCH_GIANT_INFO");
    default:
        // An empty title means that there is no note; Notes removes such entries.
        return {};
    }
}

/// A note about the special that must end the match, with the name that the player's fighter has for it.
Note AboutWinningMove(const TagManager& teams)
{
    // Without a team, an active fighter or a card to win with, the note stays empty and is dropped
    // by Notes.
    const Ptr<TagPlayer> fighter = teams.m_playerTagTeam ? teams.m_playerTagTeam->GetActiveTagPlayer() : nullptr;
    const Ptr<Card> card = fighter ? fighter->m_moveMap->GetCardToWinWith() : nullptr;
    if (!card) return {};
    return {Texts::Get("k_WIN_CONDITION_BUTTON"), Texts::Format("k_WIN_CONDITION_SIGNATURE", Texts::Get(card->m_name)),
            eNodeBadgeType::NONE, PanelGameSpecialObject::GetIcon(*card)};
}

// Collects the notes in the order of display: type of fight, type of match, giant, then the
// winning conditions and enhancements of the node.
std::vector<Note> Notes()
{
    const GameManager* game = GameManager::m_instance;
    if (!game) return {};
    // Works on a copy, so that a missing fight can be replaced by default rules.
    const FightBase rules = game->m_currentFight ? *game->m_currentFight : FightBase();
    // -1 means that there is no episode.
    const int arena = game->m_currentEpisode ? game->m_currentEpisode->m_arenaType : -1;
    using Badge = PanelMenuNodeSelectBadgeObject;
    std::vector<Note> notes{{GameTexts::GetMatchFightName(rules.m_fightType),
                             GameTexts::GetMatchFightInfo(rules.m_fightType), Badge::TypeOf(rules.m_fightType)},
                            {GameTexts::GetMatchTypeName(rules.m_matchType),
                             GameTexts::GetMatchTypeInfo(rules.m_matchType, arena == EpisodeData::cageArena),
                             Badge::TypeOf(rules.m_matchType, arena)},
                            AboutGiant(TagManager::Current(), game->m_episodeNode.get())};
    if (const EpisodeNode* node = game->m_episodeNode.get()) {
        // If several moves can win, only the first is named.
        if (const std::vector<eMoveType>& moves = node->m_exitEligibility.winMoveType; !moves.empty())
            notes.push_back({Texts::Get("k_WIN_CONDITION_BUTTON"),
                             Texts::Format("k_WIN_CONDITION_MOVE", GameTexts::GetLastMoveName(moves.front()))});
        notes.push_back(AboutWinningMove(TagManager::Current()));
        for (const EnhancementData& each : node->Enhancements())
            notes.push_back({GameTexts::GetGameplayEnhancementTitle(each.enhancementType, each.value),
                             GameTexts::GetGameplayEnhancementDesc(each.enhancementType, each.value, each.playerType)});
    }
    // Must come before the notes are counted, since InitNotes makes a place for each and widens a
    // single one.
    std::erase_if(notes, [](const Note& note) { return note.title.empty(); });
    return notes;
}

/// Whether the control does anything in this match: some need partners, a manager, or the right to let the computer
/// fight.
bool IsOfUse(const ControlUse& use)
{
    // Controls are told apart by their text keys, so a renamed key must be changed here too;
    // otherwise the control counts as useful in every match.
    const std::string_view control = use.text;
    const Ptr<TagTeam> team = TagManager::Current().TeamOf(KRN::localPlayer);
    // The fighter in the ring isn't a partner: a team of three has two, so both tag controls are
    // of use, while a team of two loses the second. Without a team there are none.
    const int partners = team ? team->GetSize() - 1 : 0;
    if (control == "k_CTRL_TAG" || control == "k_CTRL_ASSIST") return partners >= 1;
    if (control == "k_CTRL_TAG_2") return partners >= 2;
    if (control == "k_CTRL_MANAGER") return ManagerInFight() != nullptr;
    // Any control not named above is of use; the automatic fight only if nothing stands in its
    // way.
    return control != "k_CTRL_AUTO_FIGHT" || !AutoPlay::ObstacleInRing();
}

}

void PanelGamePauseNew::Describe(Fields& f)
{
    PanelBase::Describe(f);
    MEMBERS(f, widgetContent, spriteBack, gridPlayers, gridOpponents, objManager, gridNotes, gridControls, labelTiming,
            buttonResume, buttonQuit, labelResume, labelSFX, labelMusic, labelCommentary);
    MEMBERS(f, &PanelGamePauseNew::OnButton_Resume, &PanelGamePauseNew::OnButton_Menu,
            &PanelGamePauseNew::OnButton_ToggleSFX, &PanelGamePauseNew::OnButton_ToggleMusic,
            &PanelGamePauseNew::OnButton_ToggleCommentary);
}

// InitNotes has to run before InitControls, which ends by placing the controls below the notes
// according to their number.
void PanelGamePauseNew::PrepareEnablePanel(bool)
{
    AudioManager::Instance().PauseAudio(true);
    InitTeam();
    InitNotes();
    InitControls();
    // The names of keys and buttons differ between devices, so the controls are filled again when
    // the device changes.
    sinceFilled.Add(DeviceInUse::Changed(), this, &PanelGamePauseNew::InitControls);
    LoadOptions();
    labelResume->SetText(Texts::Get("k_PAUSE_RESUME"));
    buttonResume->SetEnabled(true);
    buttonQuit->SetActive(!TutorialManager::TutorialActive());
}

void PanelGamePauseNew::PrepareDisablePanel(bool) { AudioManager::Instance().PauseAudio(false); }

/// In a match between two devices, shows both players how long the pause can last. Only the player who has paused can
/// end it.
void PanelGamePauseNew::OnFrame()
{
    // In a match on one device, the label and the button stay as PrepareEnablePanel set them.
    if (!FightPause::IsShared()) return;
    const FightPause::Partner& other = *FightPause::partner;
    const char* text = other.HasPaused() ? "k_MP_PAUSE_WAITING_OPPONENT" : "k_PAUSE_RESUME";
    // Set again in each frame, because the remaining seconds run down.
    labelResume->SetText(Texts::Get(text) + " (" + std::to_string(other.SecondsLeft()) + ")");
    buttonResume->SetEnabled(other.MayResume());
}

void PanelGamePauseNew::InitTeam()
{
    const TagManager& teams = TagManager::Current();
    ShowTeam(*gridPlayers, teams.TeamOf(KRN::localPlayer).Get(), true);
    // The other player's number: 3 - 1 is 2, and 3 - 2 is 1.
    ShowTeam(*gridOpponents, teams.TeamOf(3 - KRN::localPlayer).Get(), false);
    objManager->EnableManager(ManagerInFight());
    gridPlayers->Reposition();
    // One fighter against one leaves room, so both pictures grow to 1.6 times their size and move
    // down from 395 to 260. The teams must be filled before they are counted.
    const bool areAlone = gridPlayers->Children().size() == 1 && gridOpponents->Children().size() == 1;
    for (const Ref<Grid>& team : {gridPlayers, gridOpponents}) {
        team->Object().SetLocalScale(Vec3(areAlone ? 1.6f : 1.0f));
        team->Object().SetLocalY(areAlone ? 260.0f : 395.0f);
    }
}

void PanelGamePauseNew::InitNotes()
{
    const std::vector<Note> notes = Notes();
    constexpr int half = 556;
    const int width = notes.size() == 1 ? spriteBack->Width() : half; // a single note is as wide as all other panels
    // Each place takes the note of the same index, so there must not be more places than notes.
    const auto places = Rows::MakeRows<PanelGamePauseNoteObject>(*gridNotes, "Component/PauseNote", notes.size());
    for (size_t i = 0; i < places.size(); ++i) {
        places[i]->Get<Widget>()->SetWidth(width);
        places[i]->Show(notes[i]);
    }
    // Comes after the widths are set, so that the grid arranges the final places.
    gridNotes->Reposition();
}

/// Shows the controls of the player's device that have a use in this match. A gamepad's stick runs, but can't walk.
void PanelGamePauseNew::InitControls()
{
    SceneObject& list = gridControls->Object();
    PanelGameInput::ExpectPlayersDevice();
    const DeviceKind device = DeviceInUse::Current();
    labelTiming->SetText(Texts::Get(DeviceInUse::TextForDevice("k_PAUSE_TIMING")));
    std::vector<ControlUse> uses = ControlsGuide::InTheRing();
    // The rows are made only once, from the full list before anything is filtered out. Their
    // number therefore doesn't depend on the device or the match, and RemoveGapOfHiddenLines
    // relies on it to reserve room.
    if (list.GetAllInChildren<ControlRow>(true).empty())
        Templates::MakeMany<ControlRow>("Component/ControlRow", list, uses.size(), "Use_{0:D2}");
    // Replaces the list only after the rows exist. If this list were longer than the rows, the
    // surplus would not be shown.
    if (!DeviceInUse::HasButtons()) uses = ControlsGuide::ByHand();
    // Drops controls without a use in this match, and those that have no entry for the device:
    // buttons count for a gamepad, keys for all others.
    std::erase_if(uses, [&](const ControlUse& use) {
        return !IsOfUse(use) || (device == DeviceKind::Gamepad ? use.buttons : use.keys).empty();
    });
    size_t index = 0;
    // Hidden rows must be visited as well, since one that was hidden for the last device may be
    // needed now. With 10 rows and 7 uses, the first 7 are shown and the last 3 hidden.
    for (ControlRow* row : list.GetAllInChildren<ControlRow>(true)) {
        row->Object().SetActive(index < uses.size());
        if (index < uses.size()) row->Show(uses[index++]);
    }
    gridControls->Reposition();
    // Needs the controls in their final number and the new text of the timing label, because it
    // measures both.
    RemoveGapOfHiddenLines();
}

static float HeightOf(const Grid& grid)
{
    // Rounds up to whole lines: 5 children with 2 per line make (5 + 2 - 1) / 2 = 3 lines, and no
    // children make none. maxPerLine must not be 0.
    const int lines = (static_cast<int>(grid.Children().size()) + grid.maxPerLine - 1) / grid.maxPerLine;
    return static_cast<float>(lines) * grid.cellHeight;
}

/// Puts the controls right below the notes about the match, and centres everything on the screen; with many notes, it
/// shrinks to fit. There is always room for the keys of every device, so that no button moves away from the pointer
/// when the player changes the device.
void PanelGamePauseNew::RemoveGapOfHiddenLines()
{
    constexpr float top = 512.0f, gap = 14.0f;
    // Counts hidden rows too, unlike the height of the background below: 9 rows with 2 per line
    // make 8 / 2 + 1 = 5 lines, however many are shown.
    const int allLines = (gridControls->Object().ChildCount() - 1) / gridControls->maxPerLine + 1;
    // A grid's position is the middle of its first line, so half a cell leads to its upper edge.
    const float topOfNotes = gridNotes->Object().LocalPosition().y + gridNotes->cellHeight * 0.5f;
    const float start = topOfNotes - HeightOf(*gridNotes);
    spriteBack->Object().SetLocalY(start);
    // Goes back from the upper edge to the middle of the first line, which is where the grid's
    // position lies.
    gridControls->Object().SetLocalY(start - gap - 0.5f * gridControls->cellHeight);
    const float belowControls = HeightOf(*gridControls) + gap;
    labelTiming->Object().SetLocalY(start - belowControls);
    const float timing = static_cast<float>(labelTiming->Height()) + gap;
    // The background covers only the lines now shown and the timing text, so it can be shorter
    // than the reserved room.
    spriteBack->SetHeight(ToInt(belowControls + timing));
    // The lower edge if all rows were shown. Scale and centre depend on this value, so they don't
    // jump when rows are hidden.
    const float bottom = start - gap - static_cast<float>(allLines) * gridControls->cellHeight - timing;
    // Shrinks but never enlarges. For a screen height of 1080 and a bottom of -803, it is (1080 -
    // 28) / (512 + 803) = 0.8.
    const float scale = std::min(1.0f, (UiRoot::Height - 2.0f * gap) / (top - bottom));
    widgetContent->SetLocalScale(Vec3(scale));
    // Moves the middle of the scaled content to 0. In the same example the shift is 116.4, and the
    // content then reaches from -526 to 526.
    widgetContent->SetLocalY(-0.5f * scale * (top + bottom));
}

// Reads the mutes anew, so the labels match the real state; each toggle calls this after its
// change.
void PanelGamePauseNew::LoadOptions()
{
    labelSFX->SetText(Texts::Get(AudioMutes::IsMuted(Kind::Effects) ? "k_PAUSE_SOUND_OFF" : "k_PAUSE_SOUND_ON"));
    labelMusic->SetText(Texts::Get(AudioMutes::IsMuted(Kind::Music) ? "k_PAUSE_MUSIC_OFF" : "k_PAUSE_MUSIC_ON"));
    labelCommentary->SetText(
        Texts::Get(AudioMutes::IsMuted(Kind::Commentary) ? "k_PAUSE_COMMENTARY_OFF" : "k_PAUSE_COMMENTARY_ON"));
}

void PanelGamePauseNew::OnButton_Resume()
{
    // A press while the panel is still moving is ignored.
    if (!GetInTransition()) FightPause::End();
}

// Chooses the text that tells what quitting costs. The first case that fits wins, so the order
// matters: once the match is decided, neither the mode nor the type of fight changes the text.
static const char* PriceOfQuitting()
{
    const FightBase* fight = GameManager::CurrentFight();
    const LevelManager* level = LevelManager::_instance.Get();
    if (level && level->IsDecided()) return "k_POP_QUIT_GAME_INFO_DECIDED";
    if (FightPause::IsShared()) return "k_MP_QUIT_INFO";
    if (GameManager::Mode() == eGameMode::TRAINING) return "k_POP_QUIT_GAME_INFO_TRAINING";
    if (fight && fight->m_fightType == eFightType::FIGHT_SURPRISE) return "k_POP_QUIT_GAME_INFO_SUP";
    if (GameManager::Mode() == eGameMode::PVP_EVENT) return "k_POP_QUIT_GAME_INFO_PVP";
    // Both the progression and its wounded team can be missing; then the general text is used.
    const bool leavesWounds = ModeProgression::current && ModeProgression::current->GetWoundedTeam();
    return leavesWounds ? "k_POP_QUIT_GAME_INFO_DOWN" : "k_POP_QUIT_GAME_INFO";
}

void PanelGamePauseNew::OnButton_Menu()
{
    if (GetInTransition()) return;
    // Quit runs only if the player answers yes.
    Popups::Ask<PanelPopupYesNo>(
        "GameQuitPopup", IfYes(Bind(this, &PanelGamePauseNew::Quit)),
        PanelPopupYesNo::Question{.title = Texts::Get("k_POP_QUIT_MATCH"), .info = Texts::Get(PriceOfQuitting())});
}

void PanelGamePauseNew::Quit()
{
    // In a shared match, the partner object does all the quitting, and none of the steps below
    // run.
    if (FightPause::IsShared()) return FightPause::partner->Quit();
    // Set before the end of the game is announced, so that whatever reacts to it can already see
    // that the player quit.
    if (LevelManager::_instance) LevelManager::_instance->m_fightQuit = true;
    // Sound and game must run again before the change to the menu, or the pause would outlast the
    // fight.
    AudioManager::Instance().PauseAudio(false);
    KRN::PauseGame(false);
    KRN::FireGameEnds(KRN::GetPlayer2(), KRN::GetPlayer1());
    GameManager::m_instance->AttemptChangeState(eGameState::MENU, false);
}

void PanelGamePauseNew::OnButton_ToggleSFX()
{
    ToggleMute(Kind::Effects);
    LoadOptions();
}

void PanelGamePauseNew::OnButton_ToggleMusic()
{
    ToggleMute(Kind::Music);
    LoadOptions();
}

void PanelGamePauseNew::OnButton_ToggleCommentary()
{
    ToggleMute(Kind::Commentary);
    LoadOptions();
}
