#include "backend/async/QV_SyncInfo.h"

#include "backend/QV_Player.h"
#include "backend/async/QV_ServerLayer.h"
#include "backend/client/VXUser.h"
#include "engine/data/KeptFiles.h"
#include "engine/data/Preferences.h"
#include "engine/data/Storage.h"
#include "engine/scene/Loop.h"
#include "services/platform/Device.h"
#include "services/platform/HomeServer.h"
#include "services/utilities/CryptoUtil.h"

static std::string File() { return Storage::PathOf(HomeServer::PathOf("playback")); }

void QV_SyncInfo::Describe(Fields& f)
{
    MEMBERS(f, vx_id, joined, userName, uType, deviceID, device, gameName, timestamp);
}

void QV_SyncInfo::Save(const QV_Player& player, int64_t now)
{
    const QV_SyncInfo info{player.vx_id,
                           player.joined,
                           player.userName,
                           static_cast<int>(player.uType),
                           QV_ServerLayer::QV_DeviceID,
                           Device::PlatformName(),
                           QV_ServerLayer::QV_GameName,
                           now};
    if (const std::optional<std::string> text = CryptoUtil::EncryptData(ToJson(info).Write()))
        KeptFiles::Write(File(), *text);
}

/// Deletes the file when the player leaves the account, but only after the preferences are on the disk: if the game
/// ended in between, the player's files would seem to come from another device.
void QV_SyncInfo::Delete()
{
    static Connection frameIsOver;
    Preferences::SaveAfterFrame();
    frameIsOver = Loop::AfterDraw().Connect([file = File()] {
        if (KeptFiles::Finish()) KeptFiles::Delete(file);
        frameIsOver.Disconnect();
    });
}

bool QV_SyncInfo::IsMatched(const VXUser& user)
{
    const auto parse = [](const std::string& text) {
        return ParseRecord<QV_SyncInfo>(CryptoUtil::DecryptData(text).value_or(""));
    };
    const std::optional<QV_SyncInfo> info = KeptFiles::Read(File(), parse);
    return info && info->vx_id == user.vx_id && // the ids are compared, since the user's name may have changed
           (QV_ServerLayer::IsEnabledAccountTransfer || info->deviceID == QV_ServerLayer::QV_DeviceID) &&
           info->joined == user.joined && info->gameName == QV_ServerLayer::QV_GameName &&
           info->device == Device::PlatformName();
}
