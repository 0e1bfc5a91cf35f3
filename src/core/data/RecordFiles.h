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
    /// Returns false by default, since most locations can't be written to.
    virtual bool WriteText(const std::string& path, const std::string& text) { return false; }
};

/// Remote data files.
class iCDNJSON : public RecordFiles
{
protected:
    std::optional<std::string> ReadText(const std::string& path) override;
};
class iCDNBIN : public iCDNJSON
{};

/// Packaged files, with their endings. Files that can't be read are logged.
class iCDN : public RecordFiles
{
public:
    using RecordFiles::GetObject;
    [[nodiscard]] bool GetObject(const std::string& path, const MemberPlace& object) override;

protected:
    std::optional<std::string> ReadText(const std::string& path) override;
};

/// Files of the player's own data folder.
class iDocument : public RecordFiles
{
protected:
    std::optional<std::string> ReadText(const std::string& path) override;
    bool WriteText(const std::string& path, const std::string& text) override;
};

/// A file whose content may be lost at any time.
class iCache : public iDocument
{
protected:
    std::optional<std::string> ReadText(const std::string& path) override;
    bool WriteText(const std::string& path, const std::string& text) override;
};

/// Packaged resources, by paths whose ending is ignored: an asset for a member that points to one, else a record.
class iResource : public RecordFiles
{
public:
    using RecordFiles::GetObject;
    [[nodiscard]] bool GetObject(const std::string& path, const MemberPlace& object) override;
    /// Removes the ending, wherever it stands in the path.
    static std::string WithoutEnding(const std::string& path);

protected:
    std::optional<std::string> ReadText(const std::string& path) override;
};
