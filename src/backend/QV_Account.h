// The attributes that all records of players share. Their keys are the backend's.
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

    std::string userName; // the account's name for logins, which no other account has
    std::string name;     // the name that other players see
    QV_Username_Type uType = QV_Username_Type::None;
    std::string prevUserName;
    std::string formerNames; // earlier user names, separated by commas; nobody else can take them
    std::string vx_id;       // the account's id at the backend

    std::string firstName, lastName, email, country, language, roles;
    // At rest: a screen that shows this picture; players have the pictures that they chose in the game
    std::string picUrl;
    double latitude = 0.0, longitude = 0.0;
    std::string display_name; // tells which of the account's names other players see
    std::string customData, extras;
    std::string event_group_id;

    std::string deviceID; // the device of the last login
    std::string device, qv_game_id, qv_device_id, qv_version, qv_game_name;
    std::string QV_ID;
    std::string APPLE_ID, APPLE_Email;
    std::string FB_ID, FB_Email, FB_PicUrl;
    std::string GP_ID, GP_Email, GP_PicUrl;

    // the backend keeps each of these as a single text with JSON
    Texts existingLeagues, pastLeagues, existingEventsData, clanMiscData;
    Texts gameData, customAttributes; // attributes that begin with "gameData_" and "_custom_"

    bool bIsBot = false; // true for a made-up player
    bool bIsDeleted = false, bIsLocked = false, bIsBlocked = false;
    std::shared_ptr<QV_ProfileScores> profileScores;

    void Describe(Fields& f);
    /// Sets the member that stands for an attribute. The value is always a text, even if it contains JSON. Returns
    /// false if there is no such member.
    static bool FillAttribute(const FieldTable& fields, void* record, const std::string& key, const std::string& text);
    /// Copies the user's attributes. Members without an attribute stay unchanged.
    void CopyFrom(const VXUser& user);

    bool IsGuest() const;
    /// Whether the account has neither a name nor a linked network, so that the player couldn't use it on another
    /// device.
    bool IsUnlinkedGuest() const { return IsGuest() && !IsFBLinked() && !IsAPPLELinked(); }
    /// Returns the earlier user names and, as the last one, the current one, separated by commas.
    std::string AllUserNames() const { return formerNames + (formerNames.empty() ? "" : ",") + userName; }
    /// Whether `other` is the account's current user name or an earlier one.
    bool IsMatched(const std::string& other) const;
    bool IsAbandoned() const { return bIsLocked || bIsBlocked; }
    bool IsFBLinked() const { return !FB_ID.empty(); }
    bool IsAPPLELinked() const { return !APPLE_ID.empty(); }
    bool IsGPLinked() const { return !GP_ID.empty(); } // At rest: logging in with a GP account
};
