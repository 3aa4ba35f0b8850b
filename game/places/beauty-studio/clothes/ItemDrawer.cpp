/*
 * Turns touches into paint on the garment. A finger that goes down opens a line under its pointer
 * id, each drag carries that line on through DrawTo, and EndLine, which is handed to the finger
 * claim, closes it. A line keeps the pieces it met first and paints no others. A change of tool or
 * garment, or disabling the handler, ends all open lines, so none passes from one tool or garment
 * to the next.
 */
#include "game/places/beauty-studio/clothes/ItemDrawer.h"

#include "engine/graphics/RenderTexture.h"
#include "engine/math/Math.h"
#include "engine/scene/Template.h"
#include "game/Gameplay/painting/TextureDrawTool.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/places/beauty-studio/clothes/ItemDrawerSoundStateController.h"
#include "game/platform/assets/AssetLoader.h"

namespace Corvane::World {

namespace {

/// Paints where nobody sees it. That compiles the tool's shader, for which the first dab would have to wait.
void TryOutBrush(Shared<TextureDrawTool> drawTool) {
  const Ref<RenderTexture> scrap = RenderTexture::Create(1, 1);
  drawTool->Clone(drawTool->GetDrawMaterial())->Apply(scrap, {});
  scrap->Unload();
}

}  // namespace

void ItemDrawer::SetDrawTool(Shared<IDrawTool> drawTool) {
  _selectedDrawTool = drawTool.As<TextureDrawTool>();
  // An open line holds a stroke made for the former tool, while DrawTo tests the overlap with the
  // current one, so the lines must end here.
  EndAllLines();
  if (_soundStateController) Destroy(std::exchange(_soundStateController, nullptr)->GetOwner());

  if (_selectedDrawTool && _selectedDrawTool->GetDrawMaterial()) TryOutBrush(_selectedDrawTool);
  if (!_selectedDrawTool || !_selectedDrawTool->GetSoundStateControllerPrefabReference().RuntimeKeyIsValid()) return;
  const auto sound = GetGameplaySession()->GetAssetLoader()->Load<ItemDrawerSoundStateController>(
      _selectedDrawTool->GetSoundStateControllerPrefabReference());
  _soundStateController = Instantiate(sound, GetTransform());
  _soundStateController->Initialize(GetProp());
}

void ItemDrawer::SetTargetDrawableItemGroup(Ref<DrawableItemGroup> group) {
  // The search for pieces uses the group without asking whether there is one. That holds because a
  // line only begins with a group, and ends when the group changes.
  FashionEditorBaseHandler::SetTargetDrawableItemGroup(group);
  EndAllLines();
}

void ItemDrawer::OnPointerDown(Shared<TouchEventData> touch) {
  if (GetGameplaySession()->IsBuilderModeActive() || !_selectedDrawTool || !GetTargetDrawableItemGroup()) return;

  _fingers.Claim(touch, GetGameplaySession());
  const Vector3 place = touch->GetCurrentWorldPosition();
  Line& line = _lines[touch->GetPointerId()];
  line = {MakeShared<Stroke>(_selectedDrawTool, place, touch->GetPosition()), {}};
  DrawTo(line, place);
}

void ItemDrawer::OnDrag(Shared<TouchEventData> touch) {
  const auto line = _lines.find(touch->GetPointerId());
  if (line != _lines.end()) DrawTo(line->second, touch->GetCurrentWorldPosition());
}

void ItemDrawer::DrawTo(Line& line, Vector3 worldPosition) {
  const Vector3 from = std::exchange(line.Finger->WorldPosition, worldPosition);
  if (line.ActiveDrawableItems.IsEmpty()) line.ActiveDrawableItems = FindItemsOnTheWay(from, worldPosition);

  bool isOverlapping = false;
  for (Ref<DrawableItem> item : line.ActiveDrawableItems) {
    // Once one piece overlaps, the others skip the test, but each still gets its paint.
    isOverlapping = isOverlapping || item->IsToolOverlappingDrawArea(_selectedDrawTool, worldPosition);
    item->ApplyTool(line.Finger->GetBrushFor(item), from, worldPosition);
  }
  if (isOverlapping && _soundStateController) _soundStateController->SetDrawEnabled(true);
}

/// A quick finger is beside the garment in one frame, and already beyond it in the next.
List<Ref<DrawableItem>> ItemDrawer::FindItemsOnTheWay(Vector3 from, Vector3 to) const {
  constexpr float step = 0.1f;
  // The way is cut so that no gap exceeds a step: a distance of 0.25 gives 2 + 1 = 3 points, about
  // 0.083 apart. A finger at rest gives one point, its own place.
  const int steps = static_cast<int>(distance(from, to) / step) + 1;
  for (int i = 1; i <= steps; ++i) {
    const Vector3 place = Lerp(from, to, static_cast<float>(i) / steps);
    const auto items = GetTargetDrawableItemGroup()->GetPriorityDrawItemsFromPosition(place);
    if (!items.IsEmpty()) return items;
  }
  return {};
}

void ItemDrawer::EndLine(Shared<TouchEventData> touch) {
  _lines.erase(touch->GetPointerId());
  // With two fingers down, lifting one leaves the sound on for the other.
  if (_lines.empty() && _soundStateController) _soundStateController->SetDrawEnabled(false);
}

void ItemDrawer::EndAllLines() {
  _fingers.LetGoOfAll();
  _lines.clear();
}

void ItemDrawer::Disabled() {
  FashionEditorBaseHandler::Disabled();
  EndAllLines();
}

REGISTER(ItemDrawer)

}  // namespace Corvane::World
