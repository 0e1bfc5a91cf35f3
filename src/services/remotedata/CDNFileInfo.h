// A data file that the server offers, and whether this device has the offered version. Shared with its download.
#pragma once

#include "engine/base/Result.h"

#include <memory>
#include <string>

class Json;

class CDNFileInfo : public std::enable_shared_from_this<CDNFileInfo>
{
public:
    /// Reads an entry of the server's list. Null if the file's path would lead out of the folder of downloaded files.
    static std::shared_ptr<CDNFileInfo> Read(const Json& entry);

    /// Compares the offered version with the one on this device. The old file stays until the new one replaces it.
    void UpdateFileInfo();
    /// Downloads the file, and unpacks and stores it in the background.
    void DownloadFile_Bytes();

    /// Returns the version of the file on this device.
    std::string GetLocalMD5() const;
    void UpdateLocalMD5(const std::string& localMD5) const;
    std::string GenerateLocalPath() const;
    bool IsFileExist() const;

    std::string name; // the file's name with its extension; may include folders
    std::string cdnUrl;
    std::string md5; // tag of the version that the server offers; not a hash of the content
    bool isCompressed = false;
    bool isEncrypted = false;
    // whether the server sends compressed files as bytes; otherwise, it sends them as base64
    bool isContentInBytes = false;
    bool isRequiredOnLaunch = false;
    bool isFileDownloaded = false;      // whether this device has the offered version
    bool isFileChangedOnServer = false; // whether the device had another version when the server was asked
    bool isDownloading = false;

private:
    void Finish(const Result<void>& outcome);
};
