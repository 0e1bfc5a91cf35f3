// A small file that names the last account on this device. If the account was used on another device since then, this
// file proves that this device's login is its own, and wasn't copied from there.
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
    int64_t timestamp = 0; // when the file was written, in seconds since 1970

    void Describe(Fields& f);
    static void Save(const QV_Player& player, int64_t now);
    static void Delete();
    static bool IsMatched(const VXUser& user);
};
