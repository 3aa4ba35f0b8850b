// `expect text "Hello"`: a label that is shown says just this, its markup aside. Right-to-left text is written as
// typed.

#include "engine/core/Format.h"
#include "engine/run/ScriptCommand.h"
#include "engine/text/Markup.h"
#include "engine/text/RightToLeft.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasContents.h"
#include "engine/ui/Label.h"

namespace Engine {
namespace {

/// Those that are neither faded out nor wholly cut off by a mask.
std::vector<Ref<Label>> ListShownLabels() {
  std::vector<Ref<Label>> labels;
  for (const Ref<Canvas>& canvas : Canvas::GetAll()) {
    if (!canvas->IsShown()) continue;

    for (const auto& [graphic, within] : ListGraphics(*canvas)) {
      const Ref<Label> label = graphic.As<Label>();
      if (!label || label->GetText().empty() || label->GetColor().A * within.Alpha <= 0) continue;
      if (within.Clip && !within.Clip->Area.Overlaps(label->GetRectTransform()->ToWorld(label->GetRect()))) continue;
      labels.push_back(label);
    }
  }
  return labels;
}

ScriptFinding AskText(ScriptWords& words) {
  const std::string wanted = words.Take("a text");

  std::string found;
  for (const Ref<Label>& label : ListShownLabels()) {
    const std::string shown = label->HasMarkup() ? WithoutMarkup(label->GetText()) : label->GetText();
    if (shown == wanted || (label->IsRightToLeft() && shown == ShapeRightToLeft(wanted))) {
      return {true, "it in " + label->GetOwner()->GetPath()};
    }
    found += Format("{0}\"{1}\"", found.empty() ? "the texts " : ", ", shown);
  }
  return {false, found.empty() ? "no text" : found};
}

const ScriptCondition textCondition("text", &AskText);

}  // namespace
}  // namespace Engine
