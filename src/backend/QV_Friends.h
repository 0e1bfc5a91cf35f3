// Who the player's friends are at the game's servers, and who would like to be.
// At rest: a screen that shows them.
#pragma once

#include "backend/ListPages.h"
#include "backend/async/QV_Enums.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

struct QV_User;
struct VXFriend;
struct VXFriendRequest;

struct QV_Friend
{
    std::string id, source; // the social network that knows him
    QV_Friend_Status status = QV_Friend_Status::None;
    std::shared_ptr<const QV_User> user; // null for whom only the network knows

    static QV_Friend Create(const VXFriend& known);
};

/// Friends come in pages, one after the other.
class QV_Friends
{
public:
    std::vector<QV_Friend> friendList;

    bool IsFriend(const std::string& userName) const;
    /// Returns the friend's place in the list. Who is there already is brought up to date.
    size_t AddFriend(QV_Friend one);

    void UpdateFriendList(QV_Friend_Status status);
    /// A page has come, with so many: a full one has a next.
    void GoOnAfter(size_t count);
    void StopAutoUpdate() { m_pages.Stop(); }
    bool IsAutoUpdating() const { return m_pages.IsOn(); }

private:
    void AskForPage() const;

    ListPages m_pages{10};
    QV_Friend_Status friendStatus = QV_Friend_Status::None;
};

struct QV_FriendRequest
{
    std::string id;
    std::shared_ptr<const QV_User> user; // who asks
    int64_t expiresAt = 0;               // in seconds since 1970; 0: never
    bool bAccepted = false, bReplied = false;

    static QV_FriendRequest Create(const VXFriendRequest& request);
    VXFriendRequest ToBackend() const;
};
