#pragma once

#include "engine/ui/LayoutSize.h"
#include "engine/ui/UiComponent.h"

namespace Engine {

/// Tells a layout what its object asks for. A negative value leaves that to the object's other components.
class LayoutElement : public UiComponent {
 public:
  /// The parent's layout leaves the object where it is.
  bool IgnoresLayout() const { return _ignoresLayout; }

  float GetMinHeight() const { return _minHeight; }
  void SetPreferredHeight(float height) { _preferredHeight = height; }

  void Override(LayoutSize& size, Axis axis) const;

 private:
  bool _ignoresLayout = false;
  float _minWidth = -1;
  float _minHeight = -1;
  float _preferredWidth = -1;
  float _preferredHeight = -1;
  float _flexibleWidth = -1;
  float _flexibleHeight = -1;

  FIELDS(UiComponent, _ignoresLayout, _minWidth, _minHeight, _preferredWidth, _preferredHeight, _flexibleWidth,
         _flexibleHeight)
};

}  // namespace Engine
