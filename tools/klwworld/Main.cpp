/*
 * Starts the game: main sets the title, the limits of the screen's shape and the scene as
 * defaults, then hands the whole command line, program name included, to the engine, whose result
 * becomes the exit code. The window's icon is set apart from main, through BEFORE_FIRST_SCENE.
 */
#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/device/Application.h"
#include "engine/graphics/Sprite.h"
#include "engine/run/Program.h"
#include "engine/run/RunOptions.h"
#include "game/util/BuildConfig.h"

namespace {

void ShowIcon() {
  if (Engine::Window::IsHeadless()) return;
  const Engine::Pixels& picture = Engine::Assets::Load<Engine::Sprite>("art/ui/app-icon")->GetTexture()->GetPixels();
  std::vector<Engine::Color> colors;
  // The last row goes first: a picture of 2 by 2 is listed as (0,1), (1,1), (0,0), (1,0).
  for (int y = picture.Height - 1; y >= 0; --y) {
    for (int x = 0; x < picture.Width; ++x) colors.push_back(picture.Get(x, y));
  }
  Engine::Window::SetIcon(picture.Width, picture.Height, colors);
}

}  // namespace

BEFORE_FIRST_SCENE([] { Engine::Barrier(&ShowIcon); })

int main(int count, char** arguments) {
  Engine::RunOptions& defaults = Engine::RunOptions::Get();
  defaults.Screen.Title = Corvane::Enterprise::BuildConfig::ProductName;
  // The smallest places are 23 units wide and 9.6 high, and narrow screens have no room for the dialogs.
  defaults.Screen.WidestScreen = 2.39f;
  defaults.Screen.NarrowestScreen = 1;
  defaults.Scene = "start/scene";
  return Engine::Program::Run({arguments, arguments + count});
}
