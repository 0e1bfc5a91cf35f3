// Texts about alliances that all screens share, and what an alliance's members can ask the servers for.
#pragma once

#include "engine/base/NamedEnum.h"

#include <string>

class QV_Clan;
enum class ClanRole : int;

class AsyncAlliance
{
public:
    NAMED_MEMBER_ENUM(AllianceAPIs, None, Search, ClanInfo, JoinRequest, LeaveClan, Create, RemoveMember, DeleteClan,
                      TransferOwnership, PromoteMember, DemoteMember, RequestJoins, RespondJoins, ServerError,
                      NetworkError, Activity, SendItem, ReplyItem, AutoJoined, UpdateClanInfo, GetClanProfileScores,
                      GetProfile, SendInvite, Donate)

    static constexpr int defaultSearchcount = 20;

    /// Limits for the texts of a new alliance, in characters.
    struct AsyncSetting
    {
        int minimumCharacters, maximumCharacters;

        bool IsInCharacterLimit(const std::string& input) const;
    };
    static constexpr AsyncSetting clanNamesetting{3, 20}, clanTagsetting{2, 5}, clanDescsetting{0, 200};

    static bool CanAcceptClanJoinRequest();
    static constexpr int iconCount = 132;
    /// Returns the number of the alliance's crest, from "01" to "132"; empty if it has chosen none.
    static std::string ClanIcon(const QV_Clan& clan);
    static std::string ClanIcon(const std::string& customData);
    /// Returns the role's name in the player's language, such as "Co-leader".
    static std::string RoleText(ClanRole role);
};
