#include "screens/versus/VersusSearch.h"

#include "core/audio/AudioManager.h"
#include "engine/data/Texts.h"
#include "online/AsyncMatchMaking.h"
#include "player/PlayerData.h"
#include "ui/framework/PanelNotificationText.h"

void VersusSearch::Begin(const std::string& tag, const Currency& cost, Answers answers, const Wanted& wanted)
{
    if (IsRunning()) return;
    m_cost = cost;
    m_isAnybody = wanted.name.empty();
    m_answers = std::move(answers);
    AudioManager::Instance().PlayAudio(eAudioSource::UI, "Purchased");
    m_waits.emplace(Texts::Get(m_isAnybody ? "k_CONNECT_SEARCH" : "k_CONNECT_FETCH"));
    const ReplyTag question =
        ReplyTag(tag).When(AsyncMatchMaking::MatchMakingSuccessEvent, Bind(this, &VersusSearch::OnMatchMakingSuccess));
    if (wanted.isMadeUp)
        AsyncMatchMaking::Instance->FindMadeUpOpponent(question);
    else if (m_isAnybody)
        AsyncMatchMaking::Instance->FindMatch(question, wanted.rules);
    else
        AsyncMatchMaking::Instance->FindOpponent(wanted.name, wanted.isUserName, question);
}

void VersusSearch::Cancel()
{
    m_cost.reset();
    m_waits.reset();
}

void VersusSearch::OnMatchMakingSuccess(const std::shared_ptr<const QV_User>& user)
{
    if (!m_cost) return;
    const Currency cost = *m_cost;
    const Answers answers = m_answers;
    const Opponent opponent = user ? answers.make(user) : Opponent();
    Cancel();
    if (!user && m_isAnybody) PanelNotificationText::AttemptShowText(Texts::Get("k_VS_SEARCH_EMPTY"));
    if (opponent.Team.empty()) return answers.refused();
    if (!cost.Valid()) return answers.found(opponent);
    m_isPaying = true;
    const auto onAnswer = [this, answers, opponent](bool isPaid) {
        m_isPaying = false;
        isPaid ? answers.found(opponent) : answers.refused();
    };
    PlayerData::Current().m_wallet.AttemptDebit(cost.Type, static_cast<int>(cost.Amount), "VersusSearch",
                                                Bind(this, onAnswer), answers.isWanted);
}
