// Requests about what the members of a clan share: texts by key, scores, and the wallet. To change something safely, a
// game asks the server for a lock, reads the text, writes it, and releases the lock. Other games learn who holds the
// lock. The answers come by the events of QV_AsyncEvents.
#pragma once

#include "backend/async/QV_AsyncEvents.h"

class Connections;
class QV_AsyncMultiplayer;
class VXUser;
class VXUserGroup;

class ClanDataRequests : QV_AsyncEvents
{
public:
    explicit ClanDataRequests(QV_AsyncMultiplayer& backend) : m_backend(backend) {}

    /// Connects this object to the backend's answers about what clans share.
    void Listen(Connections& listening);

    /// Fetches the members' shared data. Without keys, all of it.
    void GetClanSavedData(const Clan& clan, const std::vector<std::string>& keys, Tag tag);
    /// Writes texts that the clan's members share, by their keys. An empty text deletes its key; other keys stay
    /// unchanged.
    void UpdateClanSavedData(const TextMap& dataToUpdate, Tag tag);
    // Writes texts that the members of another clan share. At rest: wars that no server leads.
    void UpdateOtherClanSaveData(const Clan& other_clan, const TextMap& dataToUpdate, Tag tag);
    /// Asks for the lock of a key in the clan's shared data, for this many seconds.
    void AcquireLock(Text key, int64_t seconds, Tag tag);
    void AcquireLock(const Clan& clan, Text key, int64_t seconds, Tag tag);
    void ReleaseLock(Text key, bool bForced, Tag tag);
    /// Asks for the lock of the whole clan.
    void AcquireLock(int64_t seconds, Tag tag);
    void ReleaseLock(Tag tag);

    void UpdateClanProfileScores(const TextMap& scores, Text league_id, Tag tag);
    void UpdateClanProfileScores(const Clan& clan, const TextMap& scores, Text league_id, Tag tag);
    void GetClanProfileScores(Text clan_id, Tag tag);
    void CreditClanWallet(const OrderedMap<std::string, double>& currencies, Tag tag);
    /// Pays into the wallet of a clan, even if the player has left it since. With a key in `once`, the clan is paid
    /// only once, however often the request is repeated.
    void CreditClanWallet(Text clan_id, const OrderedMap<std::string, double>& currencies, Tag tag, Text once);
    /// Takes money out of the clan's wallet. `dataToUpdate` contains changes to the members' shared data, which are
    /// written together with the payment or not at all.
    void DebitClanWallet(const OrderedMap<std::string, double>& currencies, Tag tag, Text once = {},
                         const TextMap& dataToUpdate = {});
    void FetchClanWallet(const Clan& clan, Tag tag);

private:
    using UserRef = const std::shared_ptr<VXUser>&;
    using GroupRef = const std::shared_ptr<VXUserGroup>&;

    bool IsAboutPlayersClan(const VXException& exception) const;
    void WriteSavedData(const Clan& clan, const TextMap& states, Tag tag);
    ReplyTag WithLockFailure(const AnswerEvent<const VXException&>& failed, Text key, Tag tag);
    void OnLocked(GroupRef group, UserRef user, Text key, const Json& times, Tag tag);
    void OnLockFailed(const VXException& exception, Text key, Tag tag);
    Clan ReceiveScores(GroupRef group, Tag tag);

    QV_AsyncMultiplayer& m_backend;
};
