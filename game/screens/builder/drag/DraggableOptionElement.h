#pragma once

#include <optional>

#include "engine/scene/Component.h"
#include "engine/ui/controls/PointerHandlers.h"
#include "game/util/Namespaces.h"

namespace Corvane::World {

class BuilderOptionElement;
class DraggableOptionElement;
class ScrollRectExtended;

/// Hears what a finger does with the panel's cells: the builder's screen. Positions are the finger's: in the UI's
/// world, and on the screen in pixels.
class IDraggableOptionElementDelegate {
 public:
  virtual void OnDragStarted(Ref<DraggableOptionElement> sender) = 0;
  virtual void OnDrag(Ref<DraggableOptionElement> sender, Vector3 uiWorldPosition, Vector2 screenPosition,
                      Vector2 screenPositionDelta) = 0;
  virtual void OnDragEnded(Ref<DraggableOptionElement> sender) = 0;
  virtual void OnClick(Ref<DraggableOptionElement> sender) = 0;

 protected:
  ~IDraggableOptionElementDelegate() = default;
};

/// On a cell of the panel: a finger that goes sideways, or holds still for a moment, drags the option out; one that
/// goes up or down scrolls the list; any other taps, and so does one that lifts where it was held. A drag belongs to
/// the finger that began it.
class DraggableOptionElement : public Component, public IPressHandler, public IClickHandler, public IDragHandler {
 public:
  void Initialize(Ref<ScrollRectExtended> scrollRect,
                  Ref<IDraggableOptionElementDelegate> draggableOptionElementDelegate,
                  Ref<BuilderOptionElement> optionElement);
  /// Takes effect once it is initialised. A locked option can be neither dragged nor tapped.
  void SetEnabled(bool enable);

  Ref<BuilderOptionElement> GetOptionElement() const { return _optionElement; }
  void SetOptionElement(Ref<BuilderOptionElement> optionElement) { _optionElement = optionElement; }

  /// Whether its last finger was lost or taken from it.
  bool WasCanceled() const { return _wasCanceled; }

  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void OnPointerClick(const PointerEvent& event) override;
  bool WantsDrag(const PointerEvent& event) const override;
  void OnDrag(const PointerEvent& event) override;

 protected:
  void Update() override;
  void Disabled() override { LetGo(); }

 private:
  void TryBeginDrag();
  void LetGo();

  Ref<ScrollRectExtended> _scrollRect;
  Ref<IDraggableOptionElementDelegate> _delegate;
  Ref<BuilderOptionElement> _optionElement;
  std::optional<int> _fingerId;
  std::optional<float> _pointerDownTimer;  // seconds; absent while it isn't running
  Vector3 _pointerDownWorldPosition;
  Vector2 _pointerDownScreenPosition;
  bool _isDragActive = false;
  bool _wasDragged = false;  // by the finger that came last, as is the next
  bool _hasMoved = false;
  bool _wasCanceled = false;
  bool _initialized = false;
  bool _shouldBeEnabled = false;

  FIELDS(Component)
};

}  // namespace Corvane::World
