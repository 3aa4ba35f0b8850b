#pragma once

#include "engine/graphics/Renderer.h"
#include "engine/math/Curve.h"
#include "engine/math/Gradient.h"

namespace Engine {

/// Draws a band through points. The material's picture lies along it: u from start to end, v from right to left.
class LineRenderer : public Renderer {
 public:
  int GetPointCount() const { return _points.Count(); }
  /// New points are zero.
  void SetPointCount(int count);
  Vector3 GetPoint(int index) const { return _points[index]; }
  void SetPoint(int index, Vector3 point) { _points[index] = point; }
  void SetPoints(const List<Vector3>& points);

  /// Otherwise the points move with the object.
  void SetIsInWorldSpace(bool isInWorldSpace) { _isInWorldSpace = isInWorldSpace; }
  /// Whether the last point is joined to the first.
  void SetIsLoop(bool isLoop) { _isLoop = isLoop; }

  /// In world units, whatever the object's scale.
  float GetWidth() const { return _width; }
  void SetWidth(float width) { _width = width; }
  /// From 0 at the start to 1 at the end, read at the points.
  void SetColors(Gradient colors) { _colors = std::move(colors); }

  Bounds GetBounds() const override { return BuildBand().GetBounds(); }
  void Draw(DrawList& list) override;

 private:
  /// In the world, without neighbours that lie on one spot; a loop ends with its first point again.
  std::vector<Vector3> FindPath() const;
  Geometry BuildBand() const;

  List<Vector3> _points;
  bool _isInWorldSpace = true;
  bool _isLoop = false;
  float _width = 0.1f;
  Curve _widthCurve = Curve::Constant(0, 1, 1);  // multiplies the width, and runs as the colours do
  Gradient _colors;

  FIELDS(Renderer, _points, _isInWorldSpace, _isLoop, _width, _widthCurve, _colors)
};

}  // namespace Engine
