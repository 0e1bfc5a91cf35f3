// A packaged file as it is: text, tables, or raw bytes.
#pragma once

#include "engine/data/Asset.h"

class TextAsset final : public Asset
{
public:
    explicit TextAsset(std::string text) : m_text(std::move(text)) {}
    const std::string& Text() const { return m_text; }

private:
    std::string m_text;
};
