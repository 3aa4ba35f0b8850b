#pragma once

#include <map>

#include "game/Gameplay/painting/Strokes.h"
#include "game/Gameplay/touch/FingerClaim.h"
#include "game/places/beauty-studio/clothes/FashionEditorBaseHandler.h"

namespace Corvane::World {

class ItemDrawerSoundStateController;

/// Paints the garment with the chosen pen, with each finger a line of its own.
class ItemDrawer : public FashionEditorBaseHandler {
 public:
  /// Its sound comes with it. None puts the last one away.
  void SetDrawTool(Shared<IDrawTool> drawTool);
  void SetTargetDrawableItemGroup(Ref<DrawableItemGroup> group) override;

  void OnPointerDown(Shared<TouchEventData> touch) override;
  void OnDrag(Shared<TouchEventData> touch) override;

 protected:
  void Disabled() override;

 private:
  /// A line from where the finger was last, on what it has met so far.
  struct Line {
    Shared<Stroke> Finger;
    List<Ref<DrawableItem>> ActiveDrawableItems;  // empty while it is beside the garment
  };

  void DrawTo(Line& line, Vector3 worldPosition);
  List<Ref<DrawableItem>> FindItemsOnTheWay(Vector3 from, Vector3 to) const;
  void EndLine(Shared<TouchEventData> touch);
  void EndAllLines();

  Shared<TextureDrawTool> _selectedDrawTool;
  Ref<ItemDrawerSoundStateController> _soundStateController;
  std::map<int, Line> _lines;  // by the finger's id
  FingerClaim _fingers{this, &ItemDrawer::EndLine};

  FIELDS(FashionEditorBaseHandler)
};

}  // namespace Corvane::World
