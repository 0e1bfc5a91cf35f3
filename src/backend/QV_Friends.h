// The player's friends at the game's servers, and the users who have asked for the player's friendship.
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
    std::string id, source; // the friend's id in a social network, and that network
    QV_Friend_Status status = QV_Friend_Status::None;
    // null for friends who have an account at the social network, but none at the game's servers
    std::shared_ptr<const QV_User> user;

    static QV_Friend Create(const VXFriend& known);
};

/// The list of friends, which arrives in pages.
class QV_Friends
{
public:
    std::vector<QV_Friend> friendList;

    bool IsFriend(const std::string& userName) const;
    /// Adds a friend, or updates one who is in the list already. Returns the index.
    size_t AddFriend(QV_Friend one);

    void UpdateFriendList(QV_Friend_Status status);
    /// Called when a page with `count` friends has arrived. If the page is full, asks the servers for the next one.
    void RequestNextPage(size_t count);
    void StopAutoUpdate() { m_pages.Stop(); }
    bool IsAutoUpdating() const { return m_pages.IsRunning(); }

private:
    void RequestPage() const;

    ListPages m_pages{10};
    QV_Friend_Status friendStatus = QV_Friend_Status::None;
};

struct QV_FriendRequest
{
    std::string id;
    std::shared_ptr<const QV_User> user; // the user who asks to become the player's friend
    int64_t expiresAt = 0;               // when the request expires, in seconds since 1970; 0: never
    bool bAccepted = false, bReplied = false;

    static QV_FriendRequest Create(const VXFriendRequest& request);
    VXFriendRequest ToBackend() const;
};
