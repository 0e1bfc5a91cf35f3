// Layout files that exist only during a test.
#pragma once

#include "engine/data/Files.h"
#include "engine/data/Resources.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/ui/layout/Template.h"

#include <gtest/gtest.h>

class TestLayouts
{
public:
    TestLayouts() { Resources::AddRoot(m_folder.Path()); }

    void Write(const std::string& path, const std::string& xml)
    {
        EXPECT_TRUE(Files::Write(m_folder.Path() + "/ui/" + path + ".xml", xml));
        Templates::Clear();
    }

private:
    TemporaryFolder m_folder;
};
