/*
 * Shows one line of the alliance's feed: an activity, a chat message or a request to join. Each
 * Enable function first sets m_request and m_line, of which at most one is filled, and then calls
 * Show, which arranges the line by them. Show ends with ShowTime, which OnFrame repeats whenever
 * the second changes.
 */
#include "screens/alliance/PanelMenuAllianceChatObject.h"

#include "backend/QV_User.h"
#include "backend/clans/QV_ClanActivity.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/text/Markup.h"
#include "game/GameManager.h"
#include "screens/alliance/AllianceFeed.h"
#include "screens/alliance/AllianceNames.h"
#include "screens/profile/PanelPopupPlayerProfile.h"
#include "social/alliance/AllianceManager.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuAllianceChatObject);

void PanelMenuAllianceChatObject::Describe(Fields& f)
{
    MEMBERS(f, spriteBkg, labelActivity, labelTimeAgo, objUser, objOnline, labelName, labelRole, objInvite,
            &PanelMenuAllianceChatObject::OnButton_Accept, &PanelMenuAllianceChatObject::OnButton_Reject,
            &PanelMenuAllianceChatObject::OnButton_Info);
    SKIPPED(f, m_request, m_line, m_time, m_shownAt);
}

/// Shows the text below the speaker's name, and makes the line as high as it needs, but at least as high as `least`.
void PanelMenuAllianceChatObject::Show(const std::string& text, int least)
{
    constexpr int padding = 32, name = 36;
    constexpr Color ofOthers(1.0f, 1.0f, 1.0f), own(0.66f, 0.84f, 1.0f);
    // Only messages have a speaker's name, which takes 36 units above the text. The text is moved
    // by half of that, -18.
    const int above = m_line ? name : 0;
    labelActivity->SetText(text);
    labelActivity->Object().SetLocalPosition({labelActivity->Object().LocalPosition().x, -0.5f * above, 0.0f});
    objUser->SetActive(m_line.has_value());
    objInvite->SetActive(m_request.has_value());
    spriteBkg->SetColor(m_line && m_line->isMine ? own : ofOthers);
    // Measured after SetText, since it depends on the new text. A message 60 high gives 60 + 32 +
    // 36 = 128; an activity 20 high gives 52, which is raised to 76.
    const int height = static_cast<int>(labelActivity->PrintedSize().y) + padding + above;
    spriteBkg->SetSize(spriteBkg->Width(), std::max(height, least));
    ShowTime();
}

static constexpr int leastHeight = 76;

void PanelMenuAllianceChatObject::EnableActivity(const QV_ClanActivity& activity, const std::string& text)
{
    // Without these resets, an object that showed a request or message before would keep its
    // buttons or speaker.
    m_request.reset();
    m_line.reset();
    m_time = activity.creationTimeStamp;
    // The activity's text is shown as it comes, so the caller must have escaped any names in it.
    labelActivity->SetColor(AllianceFeed::ColorOf(activity));
    Show(text, leastHeight);
}

void PanelMenuAllianceChatObject::EnableMessage(const TalkLine& line)
{
    m_request.reset();
    m_line = line;
    m_time = line.time;
    labelName->SetText(line.name);
    labelRole->SetText(line.role);
    labelRole->SetColor(line.roleColor);
    labelActivity->SetColor({1.0f, 1.0f, 1.0f});
    // Players write this text themselves, so it is escaped to keep its signs from acting as
    // markup.
    Show(Markup::Escape(line.text), leastHeight);
}

void PanelMenuAllianceChatObject::EnableRequest(const QV_ClanJoinRequest& request)
{
    constexpr int withButtons = 108;
    // m_time isn't set, because ShowTime doesn't use it for requests. The request must have a
    // user, whose name is shown below.
    m_request = request;
    m_line.reset();
    labelActivity->SetColor({1.0f, 0.9f, 0.5f});
    Show(Texts::Format("k_ALLIANCE_AL_CHAT_JOIN", AllianceNames::NameOf(*request.user)), withButtons);
}

/// Shows how long ago the line was written, or how long a request remains open.
void PanelMenuAllianceChatObject::ShowTime()
{
    const int64_t now = m_shownAt = GameManager::TimeInSeconds();
    // A request that never expires shows no time at all.
    const bool ends = m_request && m_request->expiresAt < QV_ClanJoinRequest::never;
    labelTimeAgo->SetText(ends        ? AllianceFeed::TimeLeft(m_request->expiresAt - now)
                          : m_request ? ""
                                      : AllianceFeed::TimeAgo(m_time));
    // The speaker may come or go while the line is visible, so this is updated along with the
    // time.
    if (m_line) objOnline->SetActive(m_line->IsOnline());
}

void PanelMenuAllianceChatObject::OnFrame()
{
    // Avoids setting the texts in each frame, as they can only change with the second.
    if (m_shownAt != GameManager::TimeInSeconds()) ShowTime();
}

void PanelMenuAllianceChatObject::OnButton_Accept()
{
    // Needs a request in m_request, as do the other two buttons. Show activates objInvite only in
    // that case.
    AllianceManager::Instance()->AnswerJoinRequest(*m_request, true);
}
void PanelMenuAllianceChatObject::OnButton_Reject()
{
    AllianceManager::Instance()->AnswerJoinRequest(*m_request, false);
}
void PanelMenuAllianceChatObject::OnButton_Info() { Popups::Open<PanelPopupPlayerProfile>(m_request->user->userName); }
