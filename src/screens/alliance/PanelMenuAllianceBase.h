// What the pages of the alliance share: whose it is, who may do what there, and its dialogs.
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

    /// Null while nobody is logged in, as with the next where he is in none.
    static QV_Player* Player();
    static Clan MyClan();
    static bool IsMyClan(const Clan& clan);
    static bool IsMe(const QV_User& user);
    /// Not a group of strangers, which ends with its event: nobody gives money for it, and it's chance who leads them.
    static bool IsToLast();
    static bool IsOwner();
    static bool IsOwnerColeader();
    static const ClanRulesData& Rules();

    static std::string GetPopUpTitleText(API api);
    static void OnAllianceOkPopup(API api, const std::string& body);
    /// Does it once he has agreed, unless he has come into an alliance or out of it meanwhile.
    static void OnAllianceYesNoPopup(API api, const std::string& body, std::function<void()> onYes);
};
