/*
 * Fills one row from a talk and remembers the partner, so that a tap opens the chat with that
 * player. The preview of the last message is cut to the length that the label can print at its
 * full size.
 */
#include "screens/chat/PanelMenuAllianceUserChatObject.h"

#include "engine/base/Fields.h"
#include "engine/data/Text.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/Widgets.h"
#include "screens/alliance/AllianceFeed.h"
#include "screens/alliance/AllianceNames.h"
#include "screens/chat/PanelPopupAlliancePrivateChat.h"
#include "ui/framework/Badge.h"
#include "ui/framework/popups/Popups.h"

#include <algorithm>
#include <ranges>

LISTED_COMPONENT(PanelMenuAllianceUserChatObject);

void PanelMenuAllianceUserChatObject::Describe(Fields& f)
{
    MEMBERS(f, labelName, labelLast, labelTimeAgo, badgeNew, &PanelMenuAllianceUserChatObject::OnButton_Select);
    SKIPPED(f, _user);
}

/// Shows the beginning of the text, as much as fits without smaller letters.
static void ShowBeginning(Label& label, const std::string& text)
{
    // Cuts are made between characters, not bytes, so none of them splits a character that takes
    // several bytes.
    const std::u32string whole = Text::ToCharacters(text);
    // Measuring changes the label, so the text of the last call is the one that stays.
    const auto fits = [&](size_t count) {
        label.SetText(count < whole.size() ? Text::FromCharacters(whole.substr(0, count)) + "…" : text);
        return label.PrintedFontSize() >= static_cast<float>(label.FontSize());
    };
    if (fits(whole.size())) return;
    // Finds the first length that doesn't fit and steps back by one. If 20 of 50 characters fit
    // with the dots and 21 don't, the search gives 21 and the label shows 20. The outer call is
    // needed because the search may have tried another length last.
    fits(*std::ranges::partition_point(std::views::iota(size_t{1}, whole.size()), fits) - 1);
}

void PanelMenuAllianceUserChatObject::EnableTalk(const PrivateTalk& talk)
{
    _user = talk.partner;
    labelName->SetText(AllianceNames::NameOf(*_user));
    // Needs at least one message. PrivateChats::All starts a talk only for a message, so its talks
    // meet this.
    ShowBeginning(*labelLast, talk.messages.back()->message);
    labelTimeAgo->SetText(AllianceFeed::TimeAgo(talk.messages.back()->timeStampSec));
    badgeNew->Show(talk.NewCount());
}

void PanelMenuAllianceUserChatObject::OnButton_Select() { Popups::Open<PanelPopupAlliancePrivateChat>(_user); }
