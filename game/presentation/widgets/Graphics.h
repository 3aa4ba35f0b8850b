#pragma once

#include "engine/ui/Graphic.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

/// Fills its rectangle with a colour that runs into another: from left to right, or from bottom to top.
class GradientQuadImage : public Graphic {
 public:
  MEMBER_ENUM(GradientType, Vertical, Horizontal);

  Color GetStartColor() const { return _startColor; }
  void SetStartColor(Color color) { _startColor = color; }
  Color GetEndColor() const { return _endColor; }
  void SetEndColor(Color color) { _endColor = color; }

 protected:
  void BuildGeometry(Geometry& geometry) override;
  /// Its own colour is in the corners already.
  Color GetTint() const override { return Color::White; }

 private:
  Color GetCornerColor(Color color) const;

  GradientType _gradientType = GradientType::Horizontal;
  Color _startColor = Color::White;
  Color _endColor = Color::Black;

  FIELDS(Graphic, _gradientType, _startColor, _endColor)
};

/// Unseen, and keeps fingers from what lies beneath.
class TouchBlockerComponent : public EmptyGraphic {
  FIELDS(EmptyGraphic)
};

}  // namespace Corvane::World
