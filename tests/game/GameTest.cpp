#include "game/Game.h"

#include "engine/data/Storage.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/ui/UiRoot.h"
#include "services/platform/NativeDialog.h"
#include "support/FieldCoverage.h"

#include <cstdlib>
#include <fcntl.h>
#include <gmock/gmock.h>
#include <sys/file.h>
#include <unistd.h>

TEST(Game, NoRegisteredClassForgetsAMember)
{
    Game::Start();
    EXPECT_THAT(ForgottenMembers(), testing::IsEmpty());
}

TEST(Game, ASecondOneTellsWhyTheProgressIsMissing)
{
    TemporaryFolder home;
    std::string own = Storage::Folder();
    setenv("XDG_DATA_HOME", home.Path().c_str(), 1);
    std::filesystem::create_directory(home / "kravix");
    int hanging = open((home / "kravix/running.lock").c_str(), O_RDWR | O_CREAT, 0600);
    ASSERT_EQ(flock(hanging, LOCK_EX), 0);
    ASSERT_TRUE(Storage::Claim(""));
    Game::Start();
    EXPECT_NE(UiRoot::Get().Object().GetInChildren<NativeDialog>(), nullptr);
    close(hanging);
    ASSERT_TRUE(Storage::Claim(own));
}
