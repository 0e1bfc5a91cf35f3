// A small file that names this device and the account that was last used on it. If the game's files were copied here
// from another device, the file names that one, so the game notices that the login was copied, too.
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
