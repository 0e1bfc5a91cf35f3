// Records stored as JSON files, with one class for each location, since data chooses them by name.
#pragma once

#include "core/data/ISynchronizeProtocol.h"

class RecordFiles : public ISynchronizeProtocol
{
public:
    using ISynchronizeProtocol::GetObject;
    [[nodiscard]] bool GetObject(const std::string& path, const MemberPlace& object) override;
    [[nodiscard]] bool SetObject(const MemberPlace& object, const std::string& path) override;

protected:
    virtual std::optional<std::string> ReadText(const std::string& path) = 0;
    /// Returns false: most of these classes can only read.
    virtual bool WriteText(const std::string& path, const std::string& text) { return false; }
};

/// Reads records from remote data files.
class iCDNJSON : public RecordFiles
{
protected:
    std::optional<std::string> ReadText(const std::string& path) override;
};
class iCDNBIN : public iCDNJSON
{};

/// Reads records from packaged files, whose names must be given with their endings. Files that can't be read are
/// logged.
class iCDN : public RecordFiles
{
public:
    using RecordFiles::GetObject;
    [[nodiscard]] bool GetObject(const std::string& path, const MemberPlace& object) override;

protected:
    std::optional<std::string> ReadText(const std::string& path) override;
};

/// Reads and writes records in the player's own data folder.
class iDocument : public RecordFiles
{
protected:
    std::optional<std::string> ReadText(const std::string& path) override;
    bool WriteText(const std::string& path, const std::string& text) override;
};

/// Reads and writes records in files whose content may be lost at any time.
class iCache : public iDocument
{
protected:
    std::optional<std::string> ReadText(const std::string& path) override;
    bool WriteText(const std::string& path, const std::string& text) override;
};

/// Reads packaged resources, whose paths may have any ending or none: an asset if the member points to one, otherwise a
/// record.
class iResource : public RecordFiles
{
public:
    using RecordFiles::GetObject;
    [[nodiscard]] bool GetObject(const std::string& path, const MemberPlace& object) override;
    /// Removes the ending of the file's name, and the same text wherever else it stands in the path.
    static std::string WithoutEnding(const std::string& path);

protected:
    std::optional<std::string> ReadText(const std::string& path) override;
};
