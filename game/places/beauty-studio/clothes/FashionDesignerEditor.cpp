#include "game/places/beauty-studio/clothes/FashionDesignerEditor.h"

#include <algorithm>

#include "engine/graphics/Png.h"
#include "game/Gameplay/characters/wardrobe/FoldedClothingPropSpawnUtils.h"
#include "game/Gameplay/characters/wardrobe/UserGeneratedWardrobePropComponent.h"
#include "game/Gameplay/drops/RaycastSource.h"
#include "game/Gameplay/lighting/LightingBehaviour.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/customization/CharacterSkinPartOption.h"
#include "game/data/saved/SavedProp.h"
#include "game/places/beauty-studio/clothes/ItemDrawer.h"
#include "game/places/beauty-studio/clothes/StickerHandler.h"
#include "game/places/beauty-studio/clothes/panel/FashionDesignerUi.h"

namespace Corvane::World {

void FashionDesignerEditor::OnPropInitialized(Shared<SavedProp> savedProp) {
  UntilDespawn(_hangerPropParent->OnChildAdded.Add(this, [this](const auto&) { HandleGarmentHung(); }));
  UntilDespawn(_hangerPropParent->OnChildRemoved.Add(this, [this](const auto&) { HandleGarmentTaken(); }));
  UntilDespawn(GetProp()->GetOrderableComponent()->OnAfterSortOrderSet.Add(this, [this] { UpdateSortingOrder(); }));
  _clothingTemplateCategoryDefinition->GetInitialItemDefinition()->Apply(this);
  if (savedProp && savedProp->Whiteboard) ShowClothes(*savedProp->Whiteboard);
  _ui->Initialize(GetProp());
  RefreshLook();
}

// Paint stays on the board until the next visit. Its record is that of a whiteboard, with the number of the garment in
// place of the colour's.

void FashionDesignerEditor::OnSave(Shared<SavedProp> savedProp) {
  if (!_currentItemGroup) return;
  Pixels paint = _currentItemGroup->ReadPaint();
  if (!_stickerHandler->GetStickers().IsEmpty()) {
    const Pixels below = paint;
    _stickerHandler->ApplyAllStickers();
    paint = _currentItemGroup->ReadPaint();
    _currentItemGroup->ShowPaint(below);  // they still lie loose
  }
  if (std::ranges::all_of(paint.Bytes, [](uint8_t byte) { return byte == 255; })) return;  // white

  const auto clothes = _clothingTemplateCategoryDefinition->GetItemDefinitionCatalog()->GetEntries();
  savedProp->Whiteboard = MakeShared<SavedWhiteboardTag>(
      SavedWhiteboardTag{paint.Width, paint.Height, ToBytes(EncodePng(paint)), clothes.IndexOf(_clothes)});
}

void FashionDesignerEditor::ShowClothes(const SavedWhiteboardTag& saved) {
  const auto clothes = _clothingTemplateCategoryDefinition->GetItemDefinitionCatalog()->GetEntries();
  if (!saved.TextureBytes || saved.CurrentColor < 0 || saved.CurrentColor >= clothes.Count()) return;
  clothes[saved.CurrentColor]->Apply(this);
  try {
    _currentItemGroup->ShowPaint(DecodePng(ToFile(saved.TextureBytes)));
  } catch (const ArgumentError&) {  // damaged
  }
}

// What is on the board

void FashionDesignerEditor::SetDrawableItemGroup(Ref<DrawableItemGroup> group) {
  if (_currentItemGroup) _currentItemGroup->Deinitialize();
  _currentItemGroup = group;
  if (group) group->Initialize();
  _itemDrawer->SetTargetDrawableItemGroup(group);
  _stickerHandler->SetTargetDrawableItemGroup(group);
  RefreshLook();
}

void FashionDesignerEditor::SetDrawTool(Shared<IDrawTool> drawTool) { _itemDrawer->SetDrawTool(drawTool); }

void FashionDesignerEditor::SetSticker(Ref<StickerItem> sticker) {
  _stickerHandler->AddSticker(sticker);
  _stickerHandler->MoveSelectionTo(sticker);
  RefreshLook();
}

void FashionDesignerEditor::FlattenStickers() {
  _stickerHandler->ApplyAllStickers();
  _stickerHandler->DespawnAllStickers();
}

void FashionDesignerEditor::ClearAll() {
  if (!_isEnabled) return;
  _stickerHandler->DespawnAllStickers();
  if (_currentItemGroup) _currentItemGroup->ClearAll();
}

/// What has just come to the board is lit and sorted with it.
void FashionDesignerEditor::RefreshLook() {
  if (const Ref<LightingBehaviour> light = GetProp()->GetLightingBehaviour()) {
    light->Setup();
    light->ForceUpdateLitState();
  }
  GetGameplaySession()->RequestSortingOrderUpdate();
}

void FashionDesignerEditor::UpdateSortingOrder() {
  const int board = GetProp()->GetOrderableComponent()->GetHighestSortingOrder();
  _itemDrawer->GetSortingGroup()->SetSortingOrder(board + 1);
  _stickerHandler->GetSortingGroup()->SetSortingOrder(board + 2);
}

// Whose turn it is

void FashionDesignerEditor::SetCurrentEditorMode(EditorMode mode) {
  _currentEditorMode = mode;
  EnableHandlers();
}

void FashionDesignerEditor::SetBehavioursEnabled(bool isEnabled) {
  _isEnabled = isEnabled;
  _ui->SetEnabled(isEnabled);
  EnableHandlers();
}

/// Only one at a time: both listen where the garment is.
void FashionDesignerEditor::EnableHandlers() {
  _itemDrawer->SetEnabled(_isEnabled && _currentEditorMode == EditorMode::Drawer);
  _stickerHandler->SetEnabled(_isEnabled && _currentEditorMode == EditorMode::Sticker);
}

// The finished garment

void FashionDesignerEditor::HandleSpawnClothingItemButtonPressed() {
  if (!_isEnabled || !_currentItemGroup || !_hangerPropParent->GetChildren().IsEmpty()) return;
  FlattenStickers();
  SetBehavioursEnabled(false);
  _sewingStarted.Raise();
  MakeGarment();
}

Task<> FashionDesignerEditor::MakeGarment() {
  const Task<std::vector<DrawnSkinPart>> drawing = _currentItemGroup->GeneratePngDataForAllItemsAsync();
  std::vector<DrawnSkinPart> drawings;
  try {
    drawings = co_await drawing;
  } catch (const OperationCancelled&) {  // the garment on the board has gone
  }
  if (!IsAlive() || GetProp()->IsDespawning()) co_return;
  if (!drawings.empty()) Barrier([&] { SpawnGarment(drawings); });
  if (_hangerPropParent->GetChildren().IsEmpty()) SetBehavioursEnabled(true);
}

void FashionDesignerEditor::SpawnGarment(const std::vector<DrawnSkinPart>& drawings) {
  const Vector3 hook = _hangerPropParent->GetTransform()->GetPosition();
  const Ref<PropComponent> garment = FoldedClothingPropSpawnUtils::SpawnInParentUsingDefaultStrategy(
      GetProp(), _optionDefinition, GetGameplaySession()->GetGroundSurface(), hook);
  garment->GetTag<UserGeneratedWardrobePropComponent>()->SetSkinParts(drawings);

  Vector3 offset;
  for (Ref<RaycastSource> source : garment->GetTags().GetTagsByInterface<RaycastSource>()) {
    if (source->GetAllowedRaycastTargetTypes() != RaycastTargetType::Hanger) continue;
    offset = source->GetTransform()->GetPosition() - garment->GetTransform()->GetPosition();
    break;
  }
  _hangerPropParent->ForceAddChild(garment, hook, /*animate=*/false, offset);
}

/// Also of one that was saved there.
void FashionDesignerEditor::HandleGarmentHung() {
  constexpr float hangerScale = 3;  // as large as on the board
  _hangerPropParent->GetTransform()->SetLocalScale(Vector3(hangerScale));
  SetBehavioursEnabled(false);
}

void FashionDesignerEditor::HandleGarmentTaken() {
  if (!_hangerPropParent->GetChildren().IsEmpty()) return;
  _hangerPropParent->GetTransform()->SetLocalScale(Vector3(1));
  SetBehavioursEnabled(true);
  _hangerCleared.Raise();
}

REGISTER(FashionEditorBaseHandler)
REGISTER(FashionDesignerEditor, &FashionDesignerEditor::HandleSpawnClothingItemButtonPressed,
         &FashionDesignerEditor::ClearAll)

}  // namespace Corvane::World
