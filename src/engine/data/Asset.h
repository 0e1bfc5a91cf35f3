// What ships with the game or was downloaded, loaded once and shared: textures, clips, models, texts, templates.
#pragma once

#include "engine/base/Described.h"

#include <string>

class Asset : public Described
{
public:
    /// The last segment of the asset's path, without the ending.
    const std::string& Name() const { return m_name; }
    void SetName(std::string name) { m_name = std::move(name); }

private:
    std::string m_name;
};
