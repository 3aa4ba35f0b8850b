#pragma once

#include "engine/ui/UiComponent.h"

namespace Engine {

/// Fades or locks all graphics and controls on its object and below it.
class CanvasGroup : public UiComponent {
 public:
  /// From 0 to 1. What can't be seen still takes touches.
  float GetAlpha() const;
  void SetAlpha(float alpha) { _alpha = alpha; }
  /// Without it controls stop fingers, but don't answer them.
  bool IsInteractable() const { return _isInteractable; }
  void SetIsInteractable(bool isInteractable) { _isInteractable = isInteractable; }
  /// Without it fingers go through to what lies behind.
  bool TakesTouches() const { return _takesTouches; }
  void SetTakesTouches(bool takesTouches) { _takesTouches = takesTouches; }

 private:
  float _alpha = 1;
  bool _isInteractable = true;
  bool _takesTouches = true;

  FIELDS(UiComponent, _alpha, _isInteractable, _takesTouches)
};

}  // namespace Engine
