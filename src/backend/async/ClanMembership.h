// Which clan the player is in. The backend says it by the player's profile, and it may change while the
// game looks elsewhere: somebody is let in, expelled or moved.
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

    Clan asked; // that the player has asked last to join, or whose requests the player has answered

    /// The player's profile has come: the clan that it names counts.
    void FollowProfile(const VXUser& user, Tag tag);
    void Enter(ClanRef vxClan);
    /// Takes over what the backend says of the player's clan; nothing is taken of others.
    void CopyFrom(ClanRef vxClan);
    /// The player isn't in it any more, and everybody hears of it.
    void Lose(std::string clan_name, std::string clan_id, Text why);
    /// Others see by the player's profile which clan it is, and the next start sees how far its news have been read.
    void TellInProfile();

    void TakeNews(const std::vector<VXNotificationMessage>& messages, Tag tag);
    /// Since now. Which clan that is comes with the profile.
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
