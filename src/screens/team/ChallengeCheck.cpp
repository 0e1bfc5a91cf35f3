#include "screens/team/ChallengeCheck.h"

#include "engine/data/Texts.h"
#include "modes/events/EventData.h"
#include "modes/quests/QuestSystemManager.h"
#include "roster/CharacterDetails.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/PanelPopupYesNo.h"
#include "ui/framework/popups/Popups.h"

using EventQuest = QuestSystemManager::EventQuest;

static std::string Info(const char* text, const EventQuest& challenge)
{
    const TaskBase& task = challenge.quest->m_QuestTasks.front();
    return Texts::Format(text, challenge.event->league->name) + "\n\n" + task.TaskDescription() +
           (task.TaskCount() > 0.0 ? "\n" + task.TaskProgress() : "");
}

static void Ask(const char* title, const char* text, const char* edit, const EventQuest& challenge,
                PopupManagerButtonDelegate callback)
{
    Popups::Ask<PanelPopupYesNo>("", std::move(callback),
                                 PanelPopupYesNo::Question{.title = Texts::Get(title),
                                                           .info = Info(text, challenge),
                                                           .left = Texts::Get(edit),
                                                           .right = Texts::Get("k_BUTTON_CONTINUE"),
                                                           .positive = true,
                                                           .hasCloseButton = false});
}

bool ChallengeCheck::ShowWhetherTeamSuits(const std::string& eventTag, eDifficulty difficulty,
                                          const std::vector<CharacterDetails*>& team,
                                          PopupManagerButtonDelegate callback)
{
    const EventQuest* challenge = QuestSystemManager::Current().GetChallenge(eventTag, difficulty);
    if (!challenge) return false;
    if (QuestSystemManager::CheckForQuestCriteria(*challenge, team))
        Popups::Ask<PanelPopupOk>("", std::move(callback), Texts::Get("k_CHALLENGE_CRITERIA_ACHIEVED_TITLE"),
                                  Info("k_CHALLENGE_CRITERIA_ACHIEVED", *challenge), Texts::Get("k_BUTTON_OK"), false);
    else
        Ask("k_CHALLENGE_CRITERIA_WARNING_TITLE", "k_CHALLENGE_CRITERIA_WARNING", "k_EDIT_TEAM", *challenge,
            std::move(callback));
    return true;
}

bool ChallengeCheck::AskForFighters(const std::string& eventTag, eDifficulty difficulty,
                                    std::vector<CharacterDetails*> team, const std::vector<CharacterDetails*>& fighters,
                                    PopupManagerButtonDelegate callback)
{
    std::erase_if(team, [](const CharacterDetails* member) { return member->m_CurrentHealth <= 0.0f; });
    const EventQuest* challenge = QuestSystemManager::Current().GetChallenge(eventTag, difficulty);
    if (!challenge || QuestSystemManager::CheckForQuestCriteria(*challenge, fighters) ||
        !QuestSystemManager::CheckForQuestCriteria(*challenge, team))
        return false;
    Ask("k_CHALLENGE_CRITERIA_MISMATCH_TITLE", "k_CHALLENGE_CRITERIA_MISMATCH", "k_ALLIANCE_AL_EDIT", *challenge,
        std::move(callback));
    return true;
}
