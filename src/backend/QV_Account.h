// What an account says of its owner: the attributes that all records of players share. Their keys are the backend's.
#pragma once

#include "backend/async/QV_Enums.h"
#include "engine/base/Fields.h"
#include "engine/base/OrderedMap.h"

#include <memory>
#include <string>

class VXUser;
struct QV_ProfileScores;

struct QV_Account
{
    using Texts = OrderedMap<std::string, std::string>;

    std::string userName; // his alone
    std::string name;     // as he is called
    QV_Username_Type uType = QV_Username_Type::None;
    std::string prevUserName;
    std::string formerNames; // user names, with commas: they stay his
    std::string vx_id;       // the backend's own

    std::string firstName, lastName, email, country, language, roles;
    std::string picUrl;
    double latitude = 0.0, longitude = 0.0;
    std::string display_name; // which of his names is shown
    std::string customData, extras;
    std::string event_group_id;

    std::string deviceID; // that he last came from
    std::string device, qv_game_id, qv_device_id, qv_version, qv_game_name;
    std::string QV_ID;
    std::string APPLE_ID, APPLE_Email;
    std::string FB_ID, FB_Email, FB_PicUrl;
    std::string GP_ID, GP_Email, GP_PicUrl;

    Texts existingLeagues, pastLeagues, existingEventsData, clanMiscData; // each kept as JSON
    Texts gameData, customAttributes; // attributes that begin with "gameData_" and "_custom_"

    bool bIsBot = false; // the game has made him up
    bool bIsDeleted = false, bIsLocked = false, bIsBlocked = false;
    std::shared_ptr<QV_ProfileScores> profileScores;

    void Describe(Fields& f);
    /// Attributes are texts, also where they hold JSON. False for one that no member stands for.
    static bool FillAttribute(const FieldTable& fields, void* record, const std::string& key, const std::string& text);
    /// What the user's attributes don't name stays.
    void CopyFrom(const VXUser& user);

    bool IsGuest() const;
    /// An account without a name or a network: on no other device could the player find it.
    bool IsUnlinkedGuest() const { return IsGuest() && !IsFBLinked() && !IsAPPLELinked(); }
    /// With commas: this one is the last.
    std::string AllUserNames() const { return formerNames + (formerNames.empty() ? "" : ",") + userName; }
    /// Whatever he was called when somebody noted his name.
    bool IsMatched(const std::string& other) const;
    bool IsAbandoned() const { return bIsLocked || bIsBlocked; }
    bool IsFBLinked() const { return !FB_ID.empty(); }
    bool IsAPPLELinked() const { return !APPLE_ID.empty(); }
    bool IsGPLinked() const { return !GP_ID.empty(); }
};
