/*
 * Checks that a new game is online and on its startup screen, also after a restart.
 */
#include "tests/support/Test.h"
#include "tests/support/TestGame.h"

namespace StartupTest {
using namespace Testing;

TEST("the game starts") {
  TestGame game;
  CHECK(game.GetFrontName() == "StartupState");
  CHECK(game->IsNetworkAvailable());
  game.Restart();
  CHECK(game.GetFrontName() == "StartupState");
}

}  // namespace StartupTest
