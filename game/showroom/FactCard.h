#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "game/shell/util/Namespaces.h"

namespace Engine {
class Label;
}

namespace Corvane::Showroom {

/// A card with a heading and a few lines.
class FactCard : public Component {
 public:
  /// The lines beyond those given are emptied.
  void Show(const std::string& heading, const List<std::string>& lines);

 private:
  Ref<Label> _heading;
  List<Ref<Label>> _lines;

  FIELDS(Component, _heading, _lines)
};

}  // namespace Corvane::Showroom
