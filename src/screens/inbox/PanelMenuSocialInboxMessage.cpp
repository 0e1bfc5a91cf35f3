#include "screens/inbox/PanelMenuSocialInboxMessage.h"

#include "backend/QV_Player.h"
#include "engine/base/Bind.h"
#include "engine/base/Fields.h"
#include "engine/data/Texts.h"
#include "engine/input/Browser.h"
#include "engine/scene/ListedComponent.h"
#include "engine/ui/UiRoot.h"
#include "engine/ui/Widgets.h"
#include "engine/ui/layout/Template.h"
#include "engine/ui/pointer/TouchArea.h"
#include "game/GameManager.h"
#include "items/ItemInfo.h"
#include "player/inbox/PlayerInbox.h"
#include "player/save/PlayerSaveData.h"
#include "screens/DeepLinks.h"
#include "screens/alliance/PanelMenuAllianceBase.h"
#include "screens/alliance/PanelMenuAllianceClanObject.h"
#include "screens/alliance/popups/PanelPopupAllianceClanInfo.h"
#include "screens/inbox/PanelMenuSocialInbox.h"
#include "services/analytics/Reports.h"
#include "shop/StoreDataManager.h"
#include "ui/framework/MenuScreens.h"
#include "ui/framework/PanelConnecting.h"
#include "ui/framework/UIManager.h"
#include "ui/framework/popups/PanelPopupOk.h"
#include "ui/framework/popups/Popups.h"
#include "ui/shared/CountdownLabel.h"
#include "ui/shared/PanelMenuRewardObject.h"
#include "ui/shared/RemotePicture.h"

#include <algorithm>

LISTED_COMPONENT(PanelMenuSocialInboxMessage);

void PanelMenuSocialInboxMessage::Describe(Fields& f)
{
    MEMBERS(f, objMessage, labelTitle, labelDesc, labelURL, textureMessage, scrollMessage, objTimer, countdown,
            gridItems, objClan, buttonClaim, buttonDelete, buttonNavigate, buttonURL, labelNavigate,
            &PanelMenuSocialInboxMessage::OnButton_Collect, &PanelMenuSocialInboxMessage::OnButton_Delete,
            &PanelMenuSocialInboxMessage::OnButton_URL, &PanelMenuSocialInboxMessage::OnButton_Navigate);
    SKIPPED(f, _message, itemObjects);
}

void PanelMenuSocialInboxMessage::EnableMessage(std::shared_ptr<InboxMessage> message)
{
    const bool isSame = message == _message;
    _message = std::move(message);
    objMessage->SetActive(_message != nullptr);
    if (!_message) return;
    const InboxMessage& shown = *_message;
    const bool isClaimable = shown.m_bIsRewardMessage && !shown.m_isVisited;
    labelTitle->SetText(shown.DisplayTitle());
    labelDesc->SetText(shown.m_RefRewardMsg.description);
    labelURL->SetText(shown.m_URLText);
    buttonURL->SetActive(!shown.m_URLText.empty());
    buttonClaim->SetActive(isClaimable);
    buttonDelete->SetActive(!isClaimable);
    const UIManager::MenuState screen = DeepLinks::ScreenOf(shown.navigate);
    const bool isInvite = !shown.m_InviteID.empty(),
               hasScreen = screen != UIManager::MenuState::SOCIAL && MenuScreens::Of(screen);
    buttonNavigate->SetActive(isInvite || (hasScreen && !shown.m_buttonName.empty()));
    labelNavigate->SetText(isInvite ? Texts::Get("k_ALLIANCE_INVITE_VIEW") : shown.m_buttonName);
    const bool isTimed = shown.m_bIsTimerActive && shown.m_RefRewardMsg.expiredTimeStamp > 0;
    objTimer->SetActive(isTimed);
    if (isTimed) countdown->Show(shown.m_RefRewardMsg.expiredTimeStamp / 1000, [] { PlayerInbox::OnChanged(); });
    const StoreDataItem* product = StoreDataManager::Current().GetStoreDataItem(shown.m_productId);
    const bool isSold =
        shown.m_productId.empty() || (product && product->GetItemValid(false, true) && product->CurrentSale().isOpen);
    buttonNavigate->Get<Button>()->SetEnabled(isInvite || isSold);
    LoadPicture();
    LoadItems();
    LoadClan();
    FitHeight();
    if (!isSame) scrollMessage->ResetPosition();
}

/// Makes the box only as high as the message needs.
void PanelMenuSocialInboxMessage::FitHeight()
{
    // units above the text, and below it, where prizes or an alliance may lie above the buttons
    constexpr int above = 136, belowText = 150, belowWithPrizes = 350, forPicture = 240;
    constexpr int belowBox = 50, aboveBox = 230, least = 440;
    const bool hasPrizes = !_message->m_RewardItem.empty() || objClan->Object().IsSetActive();
    const int below = hasPrizes ? belowWithPrizes : belowText;
    const int text = ToInt(labelDesc->PrintedSize().y) + 64 + (textureMessage->Object().IsSetActive() ? forPicture : 0);
    const int full = ToInt(UiRoot::Height) - aboveBox - belowBox;
    auto& box = *Get<Widget>();
    box.bottomAnchor.absolute = belowBox + full - std::clamp(above + text + below, least, full);
    box.UpdateAnchors();
    auto& window = *scrollMessage->Object().Parent()->Get<Widget>();
    window.bottomAnchor.absolute = below;
    window.UpdateAnchors();
}

/// Shows the message's picture as soon as it is loaded.
void PanelMenuSocialInboxMessage::LoadPicture()
{
    const std::string url = _message->m_RefRewardMsg.rwdUrl;
    textureMessage->Object().SetActive(false);
    RemotePicture::Show(*textureMessage, url, Bind(this, [this, url] {
        if (!_message || _message->m_RefRewardMsg.rwdUrl != url) return;
        textureMessage->Object().SetActive(true);
        scrollMessage->InvalidateBounds();
        FitHeight();
    }));
}

void PanelMenuSocialInboxMessage::LoadItems()
{
    std::vector<ItemInfo> items; // equal items are added up
    for (const RewardItem& reward : _message->m_RewardItem) ItemInfo(reward).AddTo(items);
    if (itemObjects.size() < items.size()) {
        auto more =
            Templates::MakeMany<PanelMenuRewardObject>("03_UI_Assets/Prefabs/Menu/PanelMenuRewardObject",
                                                       gridItems->Object(), items.size() - itemObjects.size(), "Item");
        itemObjects.insert(itemObjects.end(), more.begin(), more.end());
    }
    for (size_t i = 0; i < itemObjects.size(); ++i) {
        if (i < items.size())
            itemObjects[i]->EnableReward(items[i], _message->m_isVisited);
        else
            itemObjects[i]->DisableReward();
    }
    // the scale of the prizes: if there are only a few, and if they fill a whole line
    constexpr float largest = 1.35f, wholeLine = 0.9f;
    const float count = static_cast<float>(std::max(items.size(), size_t(1)));
    const float fits = wholeLine * static_cast<float>(gridItems->maxPerLine) / count;
    gridItems->Object().SetLocalScale(Vec3(std::clamp(fits, wholeLine, largest)));
    gridItems->Reposition();
}

/// Shows the alliance of an invitation.
void PanelMenuSocialInboxMessage::LoadClan()
{
    const QV_Player* player = PanelMenuAllianceBase::Player();
    const QV_ClanInvite* invite = player ? player->clanInvites.GetInvite(_message->m_InviteID) : nullptr;
    const bool isKnown = invite && invite->clan;
    objClan->Object().SetActive(isKnown);
    if (!isKnown) return;
    objClan->EnableClan(invite->clan);
    objClan->Object().Get<TouchArea>()->SetEnabled(false); // the alliance can't be pressed, since a button leads to it
}

/// Restores an earlier save, as soon as the present one isn't being sent any more. The game then restarts with the
/// earlier save; if there is none, the player is told.
static Routine GetEarlierSave(std::shared_ptr<InboxMessage> message)
{
    const auto isIdle = [] { return !GameManager::Manager<PlayerSaveData>()->IsBusySaving; };
    {
        const PanelConnecting::Waiting covers(Texts::Get("k_CONNECT_MISC"));
        co_await Until(isIdle);
        if (PlayerInbox::Current().RestoreSave(*message)) co_await Until(isIdle);
    }
    if (GameManager::Manager<PlayerSaveData>()->Loaded())
        Popups::Open<PanelPopupOk>(Texts::Get("k_POP_ERROR_HEADER"), Texts::Get("k_POP_ERROR_MISC"), false);
}

/// Collects the rewards of this message. If the message offers an earlier save, restores that save, which the button
/// for all messages doesn't do.
void PanelMenuSocialInboxMessage::OnButton_Collect()
{
    const std::shared_ptr<InboxMessage> message = _message;
    if (message->version.empty())
        Object().GetInParents<PanelMenuSocialInbox>()->Claim({message});
    else
        StartRoutine(GetEarlierSave(message));
}
void PanelMenuSocialInboxMessage::OnButton_Delete()
{
    Object().GetInParents<PanelMenuSocialInbox>()->AttemptDelete(_message);
}
void PanelMenuSocialInboxMessage::OnButton_URL() { Browser::Open(_message->m_URL); }

void PanelMenuSocialInboxMessage::OnButton_Navigate()
{
    const std::shared_ptr<InboxMessage> message = _message;
    if (!message->m_InviteID.empty()) {
        // opens the alliances' screen, where the player should be after accepting the invitation
        UIManager::OnMenuUITransitionEvent(UIManager::MenuState::ALLIANCE);
        return PanelPopupAllianceClanInfo::OpenForAlliance(message->m_ClanID, message->m_InviteID);
    }
    Reports::Record("OnInboxNav", {{"message", *message}, {"isFollowed", true}, {"place", message->navigate}});
    DeepLinks::Open(message->navigate, {.product = message->m_productId, .isClose = message->m_showPopup});
}
