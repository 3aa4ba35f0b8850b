/*
 * Sets up the painting of one character's face and puts the result into its recipe. Initialize
 * readies the canvas with the mask and any earlier paint, shows it on the face, and then connects
 * the sticker holder, the editor and the panel. From there the panel's events choose tools, pull
 * stickers and clear the canvas. Saving takes the canvas's picture as bytes and equips it; a loose
 * sticker is part of it only if it was committed before.
 */
#include "game/screens/facepaint/FacePaintingMiniGameController.h"

#include "engine/core/Log.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/RenderTexture.h"
#include "game/Gameplay/props/PropComponent.h"
#include "game/data/customization/CharacterCustomizationGroup.h"
#include "game/data/customization/CharacterOption.h"
#include "game/platform/assets/AssetLoader.h"
#include "game/screens/facepaint/FacePaintCanvas.h"
#include "game/screens/facepaint/FacePaintCatalog.h"
#include "game/screens/facepaint/FacePaintStickerHolder.h"
#include "game/screens/facepaint/FacePaintUiView.h"
#include "game/screens/facepaint/FacePaintingEditorController.h"

namespace Corvane::World {

Ref<Texture> FacePaintMaskResolver::Resolve(Shared<CharacterRecipe> characterRecipe, bool isMini) const {
  // A mini takes its default mask whatever its recipe says, so overrides don't count for it.
  if (isMini) return _defaultMiniMask;
  for (const Shared<MaskOverride>& each : _overrides) {
    Shared<CharacterCustomizationSlot> slot;
    // An override counts when the slot of its option's group holds that very option. If two in the
    // list fit, the earlier one gives the mask.
    if (characterRecipe->TryGetSlot(each->Option->GetGroup(), slot) &&
        slot->OptionDefinitionId == each->Option->GetId()) {
      return each->Mask;
    }
  }
  return _defaultBigMask;
}

void FacePaintingMiniGameController::Initialize(Ref<PropComponent> characterProp,
                                                Shared<CharacterRecipe> characterRecipe, bool isMini,
                                                Shared<AssetLoader> assetLoader) {
  _assetLoader = assetLoader;
  const Ref<MeshRenderer> face = isMini ? _miniPaintRenderer : _bigPaintRenderer;
  _canvas->SetInputRenderer(face);
  _canvas->Initialize(_maskResolver->Resolve(characterRecipe, isMini), _textureSize);
  LoadEarlierPaint(characterRecipe);
  // Has to follow the canvas's Initialize, since the material is given the canvas's paint and mask
  // textures.
  ShowPaintOn(face);
  _stickerHolder->Initialize(_canvas, characterProp);
  _editorController->Initialize(_canvas, _stickerHolder);

  // These are connected before the panel's Initialize, which can already select an item. Connected
  // later, the editor would miss that choice and start without a tool.
  _itemSelected = _uiView->OnItemSelected.Add(this, &FacePaintingMiniGameController::HandleItemSelected);
  _stickerPulled = _uiView->OnStickerPulled.Add(_stickerHolder.Get(), &FacePaintStickerHolder::MoveStickerTo);
  _cleared = _uiView->OnClearCanvasButtonClicked.Add(_canvas.Get(), &FacePaintCanvas::Clear);
  _uiView->Initialize(_toolCatalog, _uiResources, assetLoader);
}

/// A picture whose file is missing or damaged leaves the face bare.
void FacePaintingMiniGameController::LoadEarlierPaint(Shared<CharacterRecipe> recipe) {
  const Ref<CharacterOption> option = _userGeneratedFacePaintOptionDefinition;
  Shared<CharacterCustomizationSlot> slot;
  // The slot has to be equipped, hold the option for the player's own paint and carry pictures.
  // Otherwise the canvas stays as Initialize left it.
  if (!recipe->TryGetSlot(option->GetGroup(), slot) || !slot->Equipped || slot->OptionDefinitionId != option->GetId() ||
      !slot->UserGeneratedSkinParts) {
    return;
  }
  const SkinPartTextureMap pictures =
      UserGeneratedCharacterSkinPartUtils::ConvertToRuntimeRigPartDescriptorToSkinPartTexture(
          slot->UserGeneratedSkinParts, option);
  _canvas->LoadTexture(pictures[GetSkinPartKey()]);
  // Has to wait until the canvas has loaded the picture, since this unloads it.
  UserGeneratedCharacterSkinPartUtils::UnloadUserTextures(pictures);
}

void FacePaintingMiniGameController::ShowPaintOn(Ref<MeshRenderer> face) const {
  const Ref<Material> material = face->GetMaterial();
  material->SetTexture("_PaintTex", _canvas->GetPaintTexture());
  material->SetTexture("_FaceMaskTex", _canvas->GetMaskTexture());
  face->SetEnabled(true);
}

void FacePaintingMiniGameController::HandleItemSelected(Ref<FacePaintItemDefinition> definition) {
  _editorController->SelectItem(definition, _assetLoader);
}

void FacePaintingMiniGameController::PrepareToSave() {
  // Baked first, or the bytes prepared below would lack the sticker.
  _stickerHolder->CommitActiveSticker();
  _canvas->PrepareTextureBytes();
}

bool FacePaintingMiniGameController::SaveAndEquipCurrentTexture(Shared<CharacterRecipe> characterRecipe) {
  _stickerHolder->CommitActiveSticker();
  return SaveAndEquipPaint(characterRecipe);
}

bool FacePaintingMiniGameController::SaveAndEquipPaint(Shared<CharacterRecipe> characterRecipe) {
  const Ref<CharacterOption> option = _userGeneratedFacePaintOptionDefinition;
  Shared<CharacterCustomizationSlot> slot;
  const bool wearsSomething = characterRecipe->TryGetSlot(option->GetGroup(), slot) && slot->Equipped;
  // Unchanged paint is turned away only while something is equipped in this group, so opening and
  // closing the game doesn't replace it. With nothing equipped, even an unchanged canvas is saved.
  if (wearsSomething && !_canvas->HasChanged()) return false;

  const std::string png = _canvas->GetTextureBytes();
  // Without bytes the recipe is left untouched, since Equip comes further down.
  if (png.empty()) return false;
  // Passes itself as the skin part that the picture belongs to; the result is read below under its
  // own key.
  const auto saved =
      UserGeneratedCharacterSkinPartUtils::ConvertToSavedRigPartDescriptorToSkinPartTexture({{this, png}});
  characterRecipe->Equip(option, saved);
  Log::Info("Saved face paint texture. Hash: " + saved[GetSkinPartKey()]->Hash.ToString());
  return true;
}

REGISTER(FacePaintMaskResolver)
REGISTER(FacePaintMaskResolver::MaskOverride)
REGISTER(FacePaintingMiniGameController)

}  // namespace Corvane::World
