#include "screens/inbox/PanelMenuSocialInboxObject.h"

#include "engine/base/Fields.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "screens/inbox/PanelMenuSocialInbox.h"
#include "ui/shared/CountdownLabel.h"

LISTED_COMPONENT(PanelMenuSocialInboxObject);

void PanelMenuSocialInboxObject::Describe(Fields& f)
{
    MEMBERS(f, spriteMessage, labelName, labelDesc, objTimer, labelTimer, objClaim, objClaimed, objSelected,
            &PanelMenuSocialInboxObject::OnButton_Select);
    SKIPPED(f, _message);
}

/// Shows as many words as fit on one line.
static void ShowBeginning(Label& label, const std::string& text)
{
    const auto isWhole = [&] { return label.PrintedFontSize() >= static_cast<float>(label.FontSize()); };
    label.SetText(text);
    for (size_t end = text.size(); !isWhole() && (end = text.find_last_of(" \n", end - 1)) < text.size() && end > 0;)
        label.SetText(text.substr(0, end) + " ...");
}

void PanelMenuSocialInboxObject::EnableMessage(std::shared_ptr<InboxMessage> message)
{
    _message = std::move(message);
    Object().SetActive(_message != nullptr);
    if (!_message) return;
    const bool isNew = !_message->m_isVisited;
    labelName->SetText(_message->DisplayTitle());
    ShowBeginning(*labelDesc, _message->m_RefRewardMsg.description);
    const int64_t end = _message->m_bIsTimerActive ? _message->m_RefRewardMsg.expiredTimeStamp / 1000 : 0;
    labelDesc->Object().SetActive(end <= 0);
    objTimer->SetActive(end > 0);
    if (end > 0) labelTimer->Show(end, [] { PlayerInbox::OnChanged(); });
    spriteMessage->SetAlpha(isNew ? 1.0f : 0.35f);
    objClaim->SetActive(_message->m_bIsRewardMessage && isNew);
    objClaimed->SetActive(_message->m_bIsRewardMessage && !isNew);
}

void PanelMenuSocialInboxObject::Highlight(bool isRead) { objSelected->SetActive(isRead); }

void PanelMenuSocialInboxObject::OnButton_Select()
{
    if (_message) Object().GetInParents<PanelMenuSocialInbox>()->Read(_message);
}
