#pragma once

#include "engine/ui/LayoutSize.h"
#include "engine/ui/UiComponent.h"

namespace Engine {

/// Tells a layout what its object asks for. A negative value leaves that to the object's other components.
class LayoutElement : public UiComponent {
 public:
  /// The parent's layout leaves the object where it is.
  bool IgnoresLayout() const { return _ignoresLayout; }
  void SetIgnoresLayout(bool ignoresLayout) { _ignoresLayout = ignoresLayout; }

  float GetMinWidth() const { return _minWidth; }
  void SetMinWidth(float width) { _minWidth = width; }
  float GetMinHeight() const { return _minHeight; }
  void SetMinHeight(float height) { _minHeight = height; }
  float GetPreferredWidth() const { return _preferredWidth; }
  void SetPreferredWidth(float width) { _preferredWidth = width; }
  float GetPreferredHeight() const { return _preferredHeight; }
  void SetPreferredHeight(float height) { _preferredHeight = height; }
  float GetFlexibleWidth() const { return _flexibleWidth; }
  void SetFlexibleWidth(float weight) { _flexibleWidth = weight; }
  float GetFlexibleHeight() const { return _flexibleHeight; }
  void SetFlexibleHeight(float weight) { _flexibleHeight = weight; }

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
