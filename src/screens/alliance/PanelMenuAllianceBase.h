// What the alliance's pages have in common: the player, the alliance, the member's rights, and dialogs.
#pragma once

#include "social/alliance/AllianceManager.h"
#include "ui/framework/PanelBase.h"

#include <functional>
#include <memory>
#include <string>

class QV_Player;

class PanelMenuAllianceBase : public PanelBase
{
public:
    using Clan = AllianceManager::Clan;
    using User = AllianceManager::User;
    using API = AllianceManager::API;

    /// These functions return the player of this device, and the player's alliance. Null if nobody is logged in, or if
    /// there is no alliance.
    static QV_Player* Player();
    static Clan MyClan();
    static bool IsMyClan(const Clan& clan);
    static bool IsMe(const QV_User& user);
    /// Whether the alliance is a lasting one. A group of strangers isn't: it ends with its event, has no treasury, and
    /// its leader is chosen at random.
    static bool IsToLast();
    static bool IsOwner();
    static bool IsOwnerColeader();
    static const ClanRulesData& Rules();

    static std::string GetPopUpTitleText(API api);
    static void OnAllianceOkPopup(API api, const std::string& body);
    /// Asks the player, and calls `onYes` if they agree, unless they have joined or left an alliance before answering.
    /// `api` is the request that the question is about; the popup's title depends on it.
    static void OnAllianceYesNoPopup(API api, const std::string& body, std::function<void()> onYes);
};
