#pragma once

#include "engine/scene/Component.h"
#include "game/util/Namespaces.h"

namespace Engine {
class RectTransform;
}

namespace Corvane::World {

/// Turns all that lies below its object round where the language is written from right to left: what stood at the left
/// stands at the right, rows and sideways lists begin there, and so do words that were aligned to the left. Of pictures
/// only the arrows turn. One serves a whole tree, but for the parts that have one of their own and for what is added
/// later.
class RightToLeftLayout : public Component {
 protected:
  void Created() override;

 private:
  void TurnRoundBelow(Ref<Transform> transform) const;
  static void TurnRound(Ref<RectTransform> rect);

  List<Ref<Transform>> _exceptions;  // stay where they are, with what they hold
  List<Ref<Transform>> _wholes;      // change sides, but hold everything as it was
  List<Ref<Transform>> _arrows;      // turn about their pivots, with what they hold

  FIELDS(Component, _exceptions, _wholes, _arrows)
};

}  // namespace Corvane::World
