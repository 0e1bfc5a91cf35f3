// Keeps track of the player's clan. The backend tells it by the player's profile, and it may change at any time: the
// player may be accepted, expelled or moved.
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

    Clan asked; // the clan that the player has last asked to join, or whose requests the player has answered

    /// Updates the player's clan from the profile, which decides in which clan the player is.
    void FollowProfile(const VXUser& user, Tag tag);
    void Enter(ClanRef vxClan);
    /// Updates the player's clan from the backend's record; records of other clans are ignored.
    void CopyFrom(ClanRef vxClan);
    /// Called when the player is no longer in the clan; tells the rest of the game.
    void Lose(std::string clan_name, std::string clan_id, Text why);
    /// Writes the clan to the player's profile, for other players, and how far its news were read, for the next start.
    void TellInProfile();

    void TakeNews(const std::vector<VXNotificationMessage>& messages, Tag tag);
    /// Called when the player was accepted into a clan. The profile tells which one.
    void OnLetIn(Tag tag);

private:
    void KeepWithUser(ClanRef vxClan);
    void TakeFromProfile();
    void SendMiscData();
    void TellThatHeLeft();
    void Clear(Text clan_id, bool bLeft);
    void OnEventJoined(const Json& told);
    void OnMemberGone(const Json& told, bool isExpelled);
    void OnDissolved(const VXClan& clan);

    QV_AsyncMultiplayer& m_backend;
};
