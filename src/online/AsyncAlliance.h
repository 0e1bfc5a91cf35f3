// What the screens of alliances share: tags that tell what a request was for, the results of those requests, and what
// is said of an alliance everywhere alike.
//
//     alliance.currentRunningAPI = AsyncAlliance::AllianceAPIs::ClanInfo;
//     backend.GetClanInfo(clan.id, true, alliance.SetTag("1"));
#pragma once

#include "engine/base/Event.h"
#include "engine/base/NamedEnum.h"

#include <any>
#include <memory>
#include <string>
#include <vector>

class QV_Clan;
enum class ClanRole : int;
struct QV_ClanActivity;

class AsyncAlliance
{
public:
    NAMED_MEMBER_ENUM(AllianceAPIs, None, Search, ClanInfo, JoinRequest, LeaveClan, Create, RemoveMember, DeleteClan,
                      TransferOwnership, PromoteMember, DemoteMember, RequestJoins, RespondJoins, ServerError,
                      NetworkError, Activity, SendItem, ReplyItem, AutoJoined, UpdateClanInfo, GetClanProfileScores,
                      GetProfile, SendInvite, Donate)
    NAMED_MEMBER_ENUM(SearchFilters, Name, Tag, MembersCount, Type_Open, Type_Closed, Country)

    struct AllianceServerRespond
    {
        AllianceAPIs apiType = AllianceAPIs::None;
        bool isSuccess = false;
        std::vector<std::any> response; // of a failure: its code, text and tag

        /// Empty where there is none of that kind.
        template <class T> T GetObject(size_t index) const
        {
            const T* held = index < response.size() ? std::any_cast<T>(&response[index]) : nullptr;
            return held ? *held : T{};
        }
    };
    [[clang::no_destroy]] static inline constinit Event<const AllianceServerRespond&> OnAllianceServerResponse;
    [[clang::no_destroy]] static inline constinit Event<bool /* show that it waits */, AllianceAPIs>
        OnAllianceWaitServerResponse;

    static constexpr int defaultSearchcount = 20;
    static constexpr const char* callTag = "Alliance"; // begins the tags of its requests

    std::string currentSearchClan;
    AllianceAPIs currentRunningAPI = AllianceAPIs::None; // whoever asks sets it before
    int searchIndex = 0;
    SearchFilters currentFilter = SearchFilters::Name, prevFilter = SearchFilters::Name;

    /// What may be typed for a new one, in characters.
    struct AsyncSetting
    {
        int minimumCharacters, maximumCharacters;

        bool IsInCharacterLimit(const std::string& input) const;
    };
    static constexpr AsyncSetting clanNamesetting{3, 20}, clanTagsetting{2, 5}, clanDescsetting{0, 200};

    AsyncAlliance();

    static bool CanAcceptClanJoinRequest();
    /// Who has asked the player's alliance for something.
    static std::vector<std::shared_ptr<QV_ClanActivity>> GetRequestActivity();
    /// "01" to "132"; empty where it has chosen none.
    static std::string ClanIcon(const QV_Clan& clan);
    /// "Co-leader", in the player's language.
    static std::string RoleText(ClanRole role);

    std::string SetTag(const std::string& tag) const;
    /// The caller's part of it.
    static std::string GetTag(const std::string& tag);

    /// Everybody hears of it, and that nothing is waited for any more.
    void AddResponse(const AllianceServerRespond& response);

private:
    void OnError(AllianceAPIs kind, int code, const std::string& text, const std::string& tag);

    Connection m_network, m_server;
};
