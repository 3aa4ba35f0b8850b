#pragma once

#include <array>

#include "engine/core/Event.h"
#include "engine/ui/controls/PointerHandlers.h"
#include "game/screens/options/OptionCell.h"

namespace Engine {
class Image;
}

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

class AnimatedBistateUiElement;
class ButtonUI;
class FacePaintItemDefinition;

/// The button of one thing to paint with: a brush in its colour, a picture, a sticker or the eraser. A locked one can
/// only be rented, by a video.
class FacePaintItemButtonView : public OptionCell, public IDragHandler {
 public:
  Event<Ref<FacePaintItemDefinition>> OnClicked;
  /// The finger that pulls a sticker out of the panel is there on the screen. The pull begins with a click.
  Event<Vector2> OnPulled;

  void Initialize(Ref<FacePaintItemDefinition> definition, Shared<AssetLoader> assetLoader);
  /// A sticker can be pressed again, since each press brings one more.
  void SetSelected(bool selected, bool animate, bool force);

  Ref<FacePaintItemDefinition> GetDefinition() const { return _definition; }
  /// Enabled, and not locked.
  bool IsUsable() const;

  bool WantsDrag(const PointerEvent& event) const override;
  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;

 private:
  void UpdateLock();
  void HandleOptionRented() override { UpdateLock(); }
  void UpdateInteractable();
  bool IsSticker() const;

  Ref<ButtonUI> _button;
  Ref<AnimatedBistateUiElement> _animatedStateManager;  // none for stickers
  // What the template shows of these.
  Ref<Image> _colorFill;
  Ref<Image> _picture;

  Ref<FacePaintItemDefinition> _definition;
  bool _isLocked = false;
  bool _isSelected = false;
  bool _isPulledOut = false;
  std::array<Connection, 3> _connections;

  FIELDS(OptionCell, _button, _animatedStateManager, _colorFill, _picture)
};

}  // namespace Corvane::World
