// The script commands and conditions that look at the scene.

#include <fmt/core.h>

#include "engine/core/Format.h"
#include "engine/device/Files.h"
#include "engine/device/WakeLock.h"
#include "engine/graphics/Screen.h"
#include "engine/math/Math.h"
#include "engine/run/ObjectTree.h"
#include "engine/run/RunOptions.h"
#include "engine/run/ScriptPlace.h"
#include "engine/scene/Scene.h"

namespace Engine {
namespace {

// `lexically_normal` works on the text alone and needs no file: `a/../b.png` becomes `b.png` in
// the output folder. An absolute path takes the place of the folder, as `operator/` has it.
std::filesystem::path TakeOutputFile(ScriptWords& words) {
  return (RunOptions::Get().OutputFolder / words.Take("a file")).lexically_normal();
}

void PlayPicture(ScriptWords& words) {
  const std::filesystem::path file = TakeOutputFile(words);
  Screen::SavePicture(file);
  fmt::print("Picture: {}\n", file.string());
}

// Several matches are fine here, unlike in `ScriptPlace::TakeObject`; the first is the one told.
ScriptFinding AskObject(ScriptWords& words) {
  const List<Ref<SceneObject>> found = Scene::FindAll(words.Take("an object"));
  return {!found.IsEmpty(), found.IsEmpty() ? "no such active object" : found[0]->GetPath()};
}

ScriptFinding AskAt(ScriptWords& words) {
  // The object comes first, then the place, which may be another object: its middle is what must
  // lie in the area.
  const Rect area = ScriptPlace::GetArea(ScriptPlace::TakeObject(words));
  const Vector2 point = ScriptPlace::Take(words).GetPoint();

  constexpr float slack = 1;  // pixels, for objects that are only a point
  return {Rect::FromMinMax(area.GetMin() - slack, area.GetMax() + slack).Contains(point),
          Format("it between {0} and {1}", ScriptPlace::Describe(area.GetMin()), ScriptPlace::Describe(area.GetMax()))};
}

ScriptFinding AskColor(ScriptWords& words) {
  const Vector2 point = ScriptPlace::Take(words).GetPoint();
  // In a script the colour must stand in quotes, since a bare `#` would start a comment and leave
  // no word to take.
  const std::optional<Color> wanted = Color::Parse(words.Take("a colour"));
  if (!wanted) throw ScriptError("wanted a colour such as \"#FF7F6B\"");

  // Rounded down to the pixel that holds the point: 10.7 lies in pixel 10.
  const Color shown = Screen::Capture().Get(FloorToInt(point.x), FloorToInt(point.y));
  return {AreAlike(shown, *wanted), shown.ToString()};
}

ScriptFinding AskAwake(ScriptWords&) {
  return {WakeLock::IsAnyOn(), WakeLock::IsAnyOn() ? "that the display stays on" : "that it may go off"};
}

// Nothing reads this array or the next. Constructing their elements is what registers the names.
const ScriptCommand sightCommands[] = {
    {"picture", &PlayPicture},
    {"tree", [](ScriptWords& words) { WriteFile(TakeOutputFile(words), DescribeObjectTree()); }},
};

const ScriptCondition sightConditions[] = {
    {"object", &AskObject}, {"at", &AskAt}, {"color", &AskColor}, {"awake", &AskAwake}};

}  // namespace
}  // namespace Engine
