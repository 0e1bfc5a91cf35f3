// A small file that tells which account logged in last on this device. Whoever comes back by what the device has kept
// is only let in on his own device, or where this file came along.
#pragma once

#include <cstdint>
#include <string>

class Fields;
class QV_Player;
class VXUser;

struct QV_SyncInfo
{
    std::string vx_id, joined, userName;
    int uType = 0;
    std::string deviceID, device, gameName;
    int64_t timestamp = 0; // in seconds since 1970

    void Describe(Fields& f);
    static void Save(const QV_Player& player, int64_t now);
    static void Delete();
    static bool IsMatched(const VXUser& user);
};
