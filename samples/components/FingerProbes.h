#pragma once

#include "engine/graphics/LineRenderer.h"
#include "engine/scene/Transform.h"
#include "game/util/Namespaces.h"

namespace Corvane::Showroom {

/// Follows one finger and shows what the queries answer there: the colliders that it is in, those that a ray
/// downwards hits, and the closest points of those nearby. Each mark is named for what it tells: "HitsCloud".
class FingerProbe : public Component {
 public:
  bool IsFree() const { return !GetOwner()->IsActive(); }
  void Follow(int fingerId);

 protected:
  void LateUpdate() override;

 private:
  void MarkAnswers(Vector2 point);
  void Mark(Ref<SceneObject> model, const std::string& name, Vector2 point);

  Ref<LineRenderer> _ray;
  Ref<SceneObject> _insideMark;
  Ref<SceneObject> _hitMark;
  Ref<SceneObject> _nearMark;
  float _reach = 1.6f;  // units

  int _fingerId = 0;
  List<Ref<SceneObject>> _marks;

  FIELDS(Component, _ray, _insideMark, _hitMark, _nearMark, _reach)
};

/// Gives each new finger the first free probe below it.
class FingerProbes : public Component {
 protected:
  void Update() override;

  FIELDS(Component)
};

}  // namespace Corvane::Showroom
