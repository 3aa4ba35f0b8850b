#pragma once

#include "game/Gameplay/colors/ColorReplacer.h"

namespace Corvane::World {

/// Shows the colours of a container's liquid. They are not saved: the liquid is.
class LiquidColorReplacerComponent : public ColorPairPresenter {
 public:
  /// What is shown, or will be when the fade is over.
  ColorPair GetColorPair() const { return _colorPair; }

  using ColorPairPresenter::StartTransitionTo;
  void StartTransitionTo(const ColorPair& colorPair) {
    StartTransitionTo(std::exchange(_colorPair, colorPair), colorPair);
  }
  void JumpTo(const ColorPair& colorPair) {
    StopTransition();
    _colorPair = colorPair;
    ApplyColorDataToPresentation(colorPair);
  }

 private:
  ColorPair _colorPair;

  FIELDS(ColorPairPresenter)
};

}  // namespace Corvane::World
