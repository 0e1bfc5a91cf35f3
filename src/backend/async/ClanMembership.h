// Keeps track of the player's clan, which the backend names in the player's profile. It may change at any time: the
// player may be accepted, expelled, or moved to another clan.
#pragma once

#include "backend/async/QV_AsyncEvents.h"

class QV_AsyncMultiplayer;
class VXClan;
class VXUser;
struct VXNotificationMessage;

class ClanMembership : QV_AsyncEvents
{
public:
    using ClanRef = const std::shared_ptr<VXClan>&;

    explicit ClanMembership(QV_AsyncMultiplayer& backend) : m_backend(backend) {}

    // the clan that the player last asked to join, or the player's own after the player has let others join it
    Clan asked;

    /// Updates the player's clan from the profile, which decides in which clan the player is.
    void UpdateFromProfile(const VXUser& user, Tag tag);
    void SetClan(ClanRef vxClan);
    /// Updates the player's clan from what the backend has sent; other clans are ignored.
    void CopyFrom(ClanRef vxClan);
    /// Called when the player is no longer in the clan: removes it from the player's record, and tells the rest of the
    /// game.
    void EndMembership(std::string clan_name, std::string clan_id, Text why);
    /// Writes into the player's profile which clan the player is in, for other players to see, and which of its news
    /// were read, for the next start of the game.
    void WriteClanToProfile();

    void ReceiveMessages(const std::vector<VXNotificationMessage>& messages, Tag tag);
    /// Called when the player was accepted into a clan. The profile tells which one.
    void OnAccepted(Tag tag);

private:
    void StoreClanInUser(ClanRef vxClan);
    void ReadClanFromProfile();
    void SendMiscData();
    void MarkAsLeft();
    void Clear(Text clan_id, bool bLeft);
    void OnEventJoined(const Json& told);
    void OnMemberGone(const Json& told, bool isExpelled);
    void OnDissolved(const VXClan& clan);

    QV_AsyncMultiplayer& m_backend;
};
