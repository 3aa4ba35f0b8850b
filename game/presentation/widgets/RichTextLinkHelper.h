#pragma once

#include <functional>

#include "engine/core/OrderedMap.h"
#include "engine/scene/Component.h"
#include "engine/ui/controls/PointerHandlers.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Label;
}

namespace Corvane::World {

/// Answers taps on the `<link="id">` parts of a text. What counts is where the finger went down.
class RichTextLinkHelper : public Component, public IClickHandler {
 public:
  /// It is never taken off.
  void RegisterLinkPressedHandler(const Text& linkId, std::function<void()> handler);

  void OnPointerClick(const PointerEvent& event) override;

 private:
  Ref<Label> _text;

  OrderedMap<Text, List<std::function<void()>>> _linkIdToHandlers;

  FIELDS(Component, _text)
};

}  // namespace Corvane::World
