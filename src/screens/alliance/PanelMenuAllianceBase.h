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

    /// Null if nobody is logged in. MyClan is also null if the player has no alliance.
    static QV_Player* Player();
    static Clan MyClan();
    static bool IsMyClan(const Clan& clan);
    static bool IsMe(const QV_User& user);
    /// False for a group of strangers, which ends with its event. Such a group has no treasury, and its leader is
    /// chosen at random.
    static bool IsToLast();
    static bool IsOwner();
    static bool IsOwnerColeader();
    static const ClanRulesData& Rules();

    static std::string GetPopUpTitleText(API api);
    static void OnAllianceOkPopup(API api, const std::string& body);
    /// Asks the player, and calls `onYes` after their consent, unless they have joined or left an alliance meanwhile.
    static void OnAllianceYesNoPopup(API api, const std::string& body, std::function<void()> onYes);
};
