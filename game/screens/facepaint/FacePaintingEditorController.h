#pragma once

#include "game/Gameplay/painting/Strokes.h"
#include "game/Gameplay/touch/ITouchHandler.h"
#include "game/screens/facepaint/FacePaintCanvas.h"

namespace Engine {
class Collider;
}

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

class FacePaintDrawingSoundController;
class FacePaintItemDefinition;
class FacePaintStickerHolder;
struct FacePaintToolSelection;

/// Turns fingers on the face into strokes, each finger's into its own, and a choice of the panel into the tool that
/// they draw with. While a sticker is being placed, nobody paints.
class FacePaintingEditorController : public Component, public ITouchHandler {
 public:
  /// Without a holder the one before stays.
  void Initialize(Ref<FacePaintCanvas> canvas, Ref<FacePaintStickerHolder> stickerHolder);
  /// Bakes a sticker that is still being placed. Ignores an item that isn't enabled.
  void SelectItem(Ref<FacePaintItemDefinition> definition, Shared<AssetLoader> assetLoader);
  /// Where fingers paint, for as long as this is enabled.
  void SetInteractionCollider(Ref<Collider> collider);

  bool GetIgnoreSortingOrder() const override { return true; }
  void OnPointerDown(Shared<TouchEventData> touch) override;
  void OnDrag(Shared<TouchEventData> touch) override;
  void OnPointerUp(Shared<TouchEventData> touch) override;

 private:
  Ref<FacePaintCanvas> _canvas;
  Ref<FacePaintStickerHolder> _stickerHolder;
  Strokes _strokes;
};

}  // namespace Corvane::World
