// A data file that the server offers, and whether this device has it in that version. Shared with its download.
#pragma once

#include "engine/base/Result.h"

#include <memory>
#include <string>

class Json;

class CDNFileInfo : public std::enable_shared_from_this<CDNFileInfo>
{
public:
    /// As the server lists it. Null when its name doesn't stay inside the folder of downloaded files.
    static std::shared_ptr<CDNFileInfo> Read(const Json& entry);

    /// Compares the version with the one on this device. The old copy stays until a new one has taken its place.
    void UpdateFileInfo();
    /// Fetches it, unpacks it in the background and puts it in place.
    void DownloadFile_Bytes();

    /// The version of the copy on this device.
    std::string GetLocalMD5() const;
    void UpdateLocalMD5(const std::string& localMD5) const;
    std::string GenerateLocalPath() const;
    bool IsFileExist() const;

    std::string name; // with its ending; may lie in folders
    std::string cdnUrl;
    std::string md5; // a version tag: it isn't computed from the content
    bool isCompressed = false;
    bool isEncrypted = false;
    bool isContentInBytes = false; // otherwise what is packed travels as base64
    bool isRequiredOnLaunch = false;
    bool isFileDownloaded = false;      // this device has the offered version
    bool isFileChangedOnServer = false; // it hadn't when the server was asked
    bool isDownloading = false;

private:
    void Finish(const Result<void>& outcome);
};
