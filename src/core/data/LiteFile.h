// A small data file with which a server changes single entries of a large table. It is waited for while the game
// starts, but not for long.
#pragma once

#include "core/data/iCDNEngineJSON.h"

#include <memory>
#include <string>

class LiteFile
{
public:
    /// A remote variable says so.
    static bool IsOff(const std::string& variable);

    explicit LiteFile(const std::string& name);
    /// Or the time for it is over.
    bool HasCome() const;
    /// Empty where there is none.
    const std::string& Text() const { return *m_text; }
    /// False where there is none, or it makes no sense.
    template <class Table> bool Read(Table& table) const
    {
        if (m_text->empty()) return false;
        std::optional<Table> read = iCDNEngineJSON().GetObject<Table>(*m_text, true);
        if (read) table = std::move(*read);
        return read.has_value();
    }

private:
    std::shared_ptr<std::string> m_text = std::make_shared<std::string>(); // a late answer finds nobody
    std::shared_ptr<bool> m_hasCome = std::make_shared<bool>(false);
    double m_end; // by Time::RealSinceStart
};
