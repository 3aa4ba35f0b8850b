#pragma once

#include "engine/ui/layout/Layout.h"

namespace Engine {

/// A controller of its own object's rectangle.
class Fitter : public LayoutController {
 public:
  bool SizesItself() const final { return true; }

  FIELDS(LayoutController)
};

/// Gives its object the size that it prefers: that of a text, or of a layout's children.
class ContentFitter : public Fitter {
 public:
  void Arrange(Axis axis) override;

 private:
  bool _fitsWidth = false;
  bool _fitsHeight = false;

  FIELDS(Fitter, _fitsWidth, _fitsHeight)
};

ENUM(AspectMode, FitInParent, CoverParent, HeightFromWidth, WidthFromHeight);

/// Keeps its object in one shape.
class AspectFitter : public Fitter {
 public:
  /// Width by height. One that isn't a positive number leaves the object as it is.
  void SetAspectRatio(float aspectRatio) { _aspectRatio = aspectRatio; }
  AspectMode GetMode() const { return _mode; }
  void SetMode(AspectMode mode) { _mode = mode; }

  void Arrange(Axis axis) override;

 private:
  float _aspectRatio = 1;
  AspectMode _mode = AspectMode::FitInParent;

  FIELDS(Fitter, _aspectRatio, _mode)
};

/// Anchors its object, whose parent fills the screen, to the part that no notch or rounded corner hides.
class SafeAreaFitter : public Fitter {
 public:
  void Arrange(Axis axis) override;

  FIELDS(Fitter)
};

}  // namespace Engine
