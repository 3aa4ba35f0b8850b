#pragma once

#include "engine/queries/Collider.h"
#include "game/util/Namespaces.h"

namespace Engine {
class Renderer;
}

namespace Corvane::World {

class ITouchHandler;
class PropComponent;

/// All colliders of the prop's own that take fingers now.
List<Ref<Collider>> FindTouchColliders(Ref<PropComponent> prop);
/// The first of them, or none.
Ref<Collider> FindTouchCollider(Ref<PropComponent> prop);
/// What tells how far in front a collider is for the fingers that go to that handler.
Ref<Renderer> GetSortingRenderer(Ref<ITouchHandler> handler, Ref<Collider> collider);

}  // namespace Corvane::World
