// What the manager writes into a request's tag, so that the reply tells what it was for. Whoever asked gets his own tag
// back:
//
//     user->RefreshProfile(TagMarkers::AutoJoinProfile.Before(tag));
//     const bool isForClan = TagMarkers::AutoJoinProfile.TakeFrom(tag);
#pragma once

#include "engine/data/Text.h"

#include <string>
#include <string_view>

struct TagMarker
{
    std::string_view text;

    std::string Before(std::string_view tag) const { return std::string(text).append(tag); }
    bool IsIn(std::string_view tag) const { return Text::Contains(tag, text); }
    /// Whether it was there; it isn't any more.
    bool TakeFrom(std::string& tag) const
    {
        const bool isThere = IsIn(tag);
        if (isThere) tag = Text::Replace(tag, text, "");
        return isThere;
    }
    /// What stands behind it, which is cut off with it; empty where it isn't there.
    std::string CutFrom(std::string& tag) const
    {
        const size_t place = tag.find(text);
        if (place == std::string::npos) return {};
        std::string rest = tag.substr(place + text.size());
        tag.resize(place);
        return rest;
    }
};

namespace TagMarkers {

inline constexpr TagMarker AutoJoinProfile{"<(+)>"};
inline constexpr TagMarker ForceResetClan{"<(*)>"};
inline constexpr TagMarker ExistingEvents{"||~||"};
inline constexpr TagMarker GameData{"|<#>|"};
inline constexpr TagMarker NewUserName{"|||"};   // the name stands behind it
inline constexpr TagMarker LinkAccount{"|<&>|"}; // the kind of account stands behind it
inline constexpr TagMarker UnlinkAccount{"|<%>|"};
inline constexpr TagMarker DeviceID{"|<@>|"};
inline constexpr TagMarker DisplayName{"<|<>|>"};
inline constexpr TagMarker Revenge{"<<r>>"};
inline constexpr TagMarker SearchUsers{"|<~>|"};
inline constexpr TagMarker JoinChat{"|<*~*>|"};
inline constexpr TagMarker ClanInfoWithMembers{"|<!!!>|"};
inline constexpr TagMarker ClanSaveDataKeysSep{"<{}>"};
inline constexpr TagMarker ClanSaveDataKeysPrefix{"<{::}>"}; // the caller's tag stands behind it, as with the next
inline constexpr TagMarker ClanUpdateSaveDataKeysPrefix{"<{:::}>"};
inline constexpr TagMarker ClanLockKey{"<{=}>"};                  // the same; the key stands before it
inline constexpr TagMarker ClanProfileScores{"clanProfileScore"}; // are asked for, not changed
inline constexpr TagMarker OldOwnersRole{"<(o)>"};                // the role stands behind it
inline constexpr TagMarker UserSaveDataChanged{"<{*#~#*}>"};
inline constexpr TagMarker SaveWritten{"<{>>}>"};
inline constexpr TagMarker ItemRequest{"itemRequest"};

}
