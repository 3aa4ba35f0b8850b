#include "engine/run/Program.h"
#include "engine/run/RunOptions.h"

int main(int count, char** arguments) {
  Engine::RunOptions& defaults = Engine::RunOptions::Get();
  defaults.Screen.Title = "klwworld";
  defaults.Scene = "start/scene";
  return Engine::Program::Run({arguments, arguments + count});
}
