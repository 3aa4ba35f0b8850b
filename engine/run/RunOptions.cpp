/*
 * Holds the one set of run options and defines the engine's own command-line options that fill it.
 * Each option's action writes straight into the shared object, so a later option overwrites an
 * earlier one. A script can bring options of its own, which go through the same table. Values that
 * can't be used are refused by throwing, and CommandLine puts the option's name before the
 * message.
 */
#include "engine/run/RunOptions.h"

#include "engine/device/Paths.h"
#include "engine/run/CommandLine.h"
#include "engine/run/Script.h"

namespace Engine {
namespace {

int ReadOptionNumber(const std::string& value) { return ScriptWords(value).TakeWholeNumber("a whole number"); }

void ChooseScript(const std::string& file) {
  RunOptions::Get().ScriptFile = file;
  // The file's options are applied right here, in the middle of the outer arguments. Those given
  // before --script are overwritten by the file's, and those after it win over them. With "--seed
  // 1 --script a --seed 2" the seed ends as 2, whatever the file says.
  CommandLine::Apply(Script::ReadOptions(file));
}

void ChooseNow(const std::string& value) {
  const std::optional<DateTime> now = DateTime::Parse(value);
  if (!now) throw CommandLineError("wanted a time such as 2026-12-24T18:00:00");
  // Keeps the digits as given and calls them UTC, without shifting them from any zone: 18:00 stays
  // 18:00.
  RunOptions::Get().Now = DateTime(now->GetTicks(), DateTimeKind::Utc);
}

void ChooseSize(const std::string& value) {
  // In "1280x720" the cross is at 4, so the width is read from "1280" and the height from "720".
  // The width is stored first and stays even when the height is refused.
  const size_t cross = value.find('x');
  if (cross == value.npos) throw CommandLineError("wanted a size such as 1280x720");
  RunOptions::Get().Screen.Width = ReadOptionNumber(value.substr(0, cross));
  RunOptions::Get().Screen.Height = ReadOptionNumber(value.substr(cross + 1));
}

// Nothing reads this array: building it registers the options, before main begins. The actions
// capture nothing, because they have to turn into plain function pointers. --data makes its folder
// absolute at once, so a later change of the current folder doesn't move it.
const CommandLineOption engineOptions[] = {
    {"--help", "", "list the options", [](const std::string&) { RunOptions::Get().WantsHelp = true; }},
    {"--scene", "NAME", "the first scene, by the path of its template",
     [](const std::string& name) { RunOptions::Get().Scene = name; }},
    {"--data", "DIR", "the folder of everything that persists",
     [](const std::string& folder) { Paths::SetPersistent(std::filesystem::absolute(folder)); }},
    {"--size", "WxH", "the window's size in pixels (1280x720)", &ChooseSize},
    {"--full-screen", "", "fill the display (F11)",
     [](const std::string&) { RunOptions::Get().Screen.IsFullScreen = true; }},
    {"--seed", "N", "the same chance in every run",
     [](const std::string& seed) { RunOptions::Get().Seed = ReadOptionNumber(seed); }},
    {"--script", "FILE", "play this script and end; the exit code is 0 when it held", &ChooseScript},
    {"--from-line", "N", "begin the script at this line",
     [](const std::string& line) { RunOptions::Get().FirstScriptLine = ReadOptionNumber(line); }},
    {"--out", "DIR", "where the script's pictures and trees go (the current folder)",
     [](const std::string& folder) { RunOptions::Get().OutputFolder = folder; }},
    {"--headless", "", "no window and no sound; a virtual clock steps as fast as it can",
     [](const std::string&) { RunOptions::Get().IsHeadless = true; }},
    {"--check-drawing", "", "also draw some frames whole, and report where drawing only what changed differs",
     [](const std::string&) { RunOptions::Get().ChecksDrawing = true; }},
    {"--now", "TIME", "UTC at the start of the virtual clock (2026-01-01T12:00:00)", &ChooseNow},
    {"--real-time", "", "keep the wall clock although headless",
     [](const std::string&) { RunOptions::Get().IsRealTime = true; }},
};

}  // namespace

// Built on first use, so static code in any file can reach it. It returns the object itself, and
// what is set through the reference before Program::Run becomes the default.
RunOptions& RunOptions::Get() {
  static RunOptions options;
  return options;
}

}  // namespace Engine
