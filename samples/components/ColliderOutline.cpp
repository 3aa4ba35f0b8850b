/*
 * Lays the line anew in LateUpdate from the collider's current shape, so it follows a shape that
 * changes.
 */
#include "engine/graphics/LineRenderer.h"
#include "engine/math/Math.h"
#include "engine/queries/Collider.h"
#include "game/util/Namespaces.h"

namespace Corvane::Showroom {

/// Lays its object's line along the edge of its collider.
class ColliderOutline : public Component {
 protected:
  void LateUpdate() override {
    const Shape& shape = RequireComponent<Collider>()->GetShape();
    List<Vector3> points;
    if (shape.Radius == 0) {
      for (Vector2 corner : shape.Points) points.Add({corner, 0});
    } else {
      // Each of the 48 directions starts from the end point that it faces, which makes two half
      // circles with straight sides. With a single point, along is zero and the result is a
      // circle.
      const Vector2 along = shape.Points.back() - shape.Points.front();
      for (float degrees = 0; degrees < 360; degrees += 7.5f) {
        const Vector2 outwards = Rotated({shape.Radius, 0}, degrees);
        points.Add({(glm::dot(outwards, along) > 0 ? shape.Points.back() : shape.Points.front()) + outwards, 0});
      }
    }
    RequireComponent<LineRenderer>()->SetPoints(points);
  }

  FIELDS(Component)
};

REGISTER(ColliderOutline)

}  // namespace Corvane::Showroom
