#include "engine/run/Program.h"
#include "engine/run/RunOptions.h"

int main(int count, char** arguments) {
  Engine::RunOptions& defaults = Engine::RunOptions::Get();
  defaults.Screen.Title = "klwworld";
  // The smallest places are 23 units wide and 9.6 high, and narrow screens have no room for the dialogs.
  defaults.Screen.WidestScreen = 2.39f;
  defaults.Screen.NarrowestScreen = 1;
  defaults.Scene = "start/scene";
  return Engine::Program::Run({arguments, arguments + count});
}
