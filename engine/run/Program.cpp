/*
 * Carries a program from its arguments to its exit code. Options are applied first, then the data
 * folder is locked and the window opened, and then the program is played by hand or by a script.
 * The engine lives inside a RunningEngine object, so leaving its scope by any way, even an
 * exception, sends the closing notices and resets the engine. Errors travel as exceptions up to
 * Run, which turns them into messages and codes.
 */
#include "engine/run/Program.h"

#include <fmt/core.h>
#include <unistd.h>

#include <random>
#include <system_error>

#include "engine/audio/Audio.h"
#include "engine/core/Clock.h"
#include "engine/core/Frame.h"
#include "engine/core/LogFile.h"
#include "engine/device/Application.h"
#include "engine/device/FolderLock.h"
#include "engine/device/Paths.h"
#include "engine/graphics/GraphicsDevice.h"
#include "engine/graphics/Screen.h"
#include "engine/math/Random.h"
#include "engine/run/CommandLine.h"
#include "engine/run/MainLoop.h"
#include "engine/run/RunOptions.h"
#include "engine/run/SceneLoader.h"
#include "engine/run/Script.h"

namespace Engine {
namespace {

/// Keeps the engine running for as long as it lives.
class RunningEngine {
 public:
  explicit RunningEngine(const RunOptions& options) {
    // Checked before anything is set up. When a constructor throws, its destructor doesn't run, so
    // no closing notices would follow.
    if (!SceneLoader::Has(options.Scene)) throw CommandLineError(fmt::format("there is no scene {}", options.Scene));

    options.IsHeadless && !options.IsRealTime ? Clock::UseVirtual(options.Now) : Clock::UseReal();
    // Without a seed, headless runs use 1 and repeat themselves, while others get a new one each
    // time.
    Random::Seed(options.Seed.value_or(options.IsHeadless ? 1 : std::random_device()()));
    Window::LimitScreen(options.Screen.NarrowestScreen, options.Screen.WidestScreen);
    // No window was opened when headless, so its size has to be set here.
    options.IsHeadless ? Window::SetSize(options.Screen.Width, options.Screen.Height) : Audio::OpenDevice();
    Screen::SetIsChecked(options.ChecksDrawing);
    Application::NotifyBeforeFirstScene();
    SceneLoader::Open(options.Scene);
  }

  ~RunningEngine() {
    // The notices come before the reset, while the scene that hears them is still there.
    Leave();
    Frame::Reset();
  }

  /// As on a phone, where no application ends in the foreground.
  static void Leave() {
    MainLoop::SetIsFocused(false);
    MainLoop::SetIsPaused(true);
    Application::NotifyQuitting();
  }
};

[[noreturn]] void EndWithoutDisplay() {
  // _Exit runs no destructors and flushes nothing, so both the closing notices and the flush have
  // to happen here.
  RunningEngine::Leave();
  std::fflush(nullptr);
  std::_Exit(Program::Success);
}

[[noreturn]] void ReplaceProcess(std::vector<std::string> arguments) {
  std::vector<char*> pointers;
  // These point into the strings of `arguments`, which must stay unchanged until execv.
  for (std::string& argument : arguments) pointers.push_back(argument.data());
  pointers.push_back(nullptr);

  // A successful execv drops whatever the buffers still hold.
  std::fflush(nullptr);
  execv(std::filesystem::read_symlink("/proc/self/exe").c_str(), pointers.data());
  // Reached only when execv fails, since otherwise it doesn't return.
  throw std::system_error(errno, std::generic_category(), "the program can't start again");
}

/// Begins a new file, unless a script's `restart` has started this process: then the log goes on in the old one.
void OpenLogFile(const RunOptions& options) {
  const std::filesystem::path file = Paths::GetPersistent() / "log.txt";
  std::error_code willBeAppended;
  // With an error code the removal doesn't throw, so a missing file is no error.
  if (options.FirstScriptLine == 1) std::filesystem::remove(file, willBeAppended);
  LogFile::Open(file);
}

void PlayScript(const RunOptions& options, std::vector<std::string> arguments) {
  if (options.IsHeadless) OpenLogFile(options);
  Script script = Script::Load(options.ScriptFile);
  const std::jthread driver = options.IsHeadless ? GraphicsDevice::LoadAhead() : std::jthread();
  {
    // The block closes the engine before the errors are looked at and before a restart. In a
    // replaced process no destructor would run any more.
    const RunningEngine engine(options);
    script.Play(options.FirstScriptLine);
  }
  script.ExpectNoErrors();

  const std::vector<std::string>& restart = script.GetRestartOptions();
  if (restart.empty()) return;
  // Added at the end, where they win over earlier ones: "--scene a" followed by "--scene b" opens
  // b.
  arguments.insert(arguments.end(), restart.begin(), restart.end());
  ReplaceProcess(std::move(arguments));
}

void PlayByHand(const RunOptions& options) {
  if (options.IsHeadless) throw CommandLineError("--headless needs a --script");

  const RunningEngine engine(options);
  while (!Application::IsQuitRequested()) MainLoop::Turn();
}

}  // namespace

Program::ExitCode Program::Run(const std::vector<std::string>& arguments) try {
  // Skips the program's name, so the list must not be empty.
  CommandLine::Apply({arguments.begin() + 1, arguments.end()});
  const RunOptions& options = RunOptions::Get();
  if (options.WantsHelp) {
    fmt::print("Options:\n{}", CommandLine::DescribeOptions());
    return Success;
  }
  // Comes after the options, because --data moves this folder. The lock is held until Run returns.
  const FolderLock lock(Paths::GetPersistent(), std::chrono::seconds(5));  // the last run may still be saving
  if (!options.IsHeadless && !Window::Open(options.Screen)) {
    fmt::print(stderr, "There is no display.\n");
    return NoDisplay;
  }
  if (!options.IsHeadless) Window::EndWithDisplay(&EndWithoutDisplay);

  options.ScriptFile.empty() ? PlayByHand(options) : PlayScript(options, arguments);
  return Success;
} catch (const CommandLineError& error) {
  // CommandLineError is a std::exception too, so its handler has to come before the general one.
  fmt::print(stderr, "{}\n--help lists the options.\n", error.what());
  return BadOptions;
} catch (const std::exception& error) {
  fmt::print(stderr, "{}\n", error.what());
  return Failure;
}

}  // namespace Engine
