// A small data file with which a server changes single entries of a large table. The game's start waits for it, but not
// for long.
#pragma once

#include "core/data/iCDNEngineJSON.h"

#include <memory>
#include <string>

class LiteFile
{
public:
    /// Whether the remote variable with this name forbids the use of the file.
    static bool IsOff(const std::string& variable);

    explicit LiteFile(const std::string& name);
    /// Returns whether the file has arrived, or the game has waited long enough for it.
    bool HasArrived() const;
    /// Returns the file's text; empty if there is no such file.
    const std::string& Text() const { return *m_text; }
    /// Reads the table from the file. Returns false if there is no such file, or it is invalid.
    template <class Table> bool Read(Table& table) const
    {
        if (m_text->empty()) return false;
        std::optional<Table> read = iCDNEngineJSON().GetObject<Table>(*m_text, true);
        if (read) table = std::move(*read);
        return read.has_value();
    }

private:
    // the file's text; shared with the request, so that a late answer does no harm
    std::shared_ptr<std::string> m_text = std::make_shared<std::string>();
    std::shared_ptr<bool> m_hasCome = std::make_shared<bool>(false);
    double m_end; // until when the game waits for the file, by Time::RealSinceStart
};
