#pragma once

#include "engine/math/Vector.h"
#include "engine/scene/Component.h"
#include "game/Gameplay/characters/customization/UserGeneratedCharacterSkinPartUtils.h"

namespace Engine {
class MeshRenderer;
class Texture;
}  // namespace Engine

namespace Corvane::Enterprise {
class AssetLoader;
}

namespace Corvane::World {

class CharacterOption;
class FacePaintCanvas;
class FacePaintCatalog;
class FacePaintItemDefinition;
class FacePaintStickerHolder;
class FacePaintUiResources;
class FacePaintUiView;
class FacePaintingEditorController;
class PropComponent;

/// Which part of a face can be painted.
class FacePaintMaskResolver : public Record {
 public:
  /// For a head of another shape.
  struct MaskOverride : Record {
    Ref<CharacterOption> Option;
    Ref<Texture> Mask;

    FIELDS(Record, Option, Mask)
  };

  Ref<Texture> Resolve(Shared<CharacterRecipe> characterRecipe, bool isMini) const;

 private:
  Ref<Texture> _defaultBigMask;
  Ref<Texture> _defaultMiniMask;
  List<Shared<MaskOverride>> _overrides;  // the first that the recipe names counts, but for babies

  FIELDS(Record, _defaultBigMask, _defaultMiniMask, _overrides)
};

/// Lets the player paint the face of one character, and makes its recipe wear the result.
class FacePaintingMiniGameController : public Component, public IDrawableSkinPart {
 public:
  /// For the patient that is shown, which is dressed already. Painting goes on from the paint that the recipe has.
  void Initialize(Ref<PropComponent> characterProp, Shared<CharacterRecipe> characterRecipe, bool isMini,
                  Shared<AssetLoader> assetLoader);
  /// Once nobody paints any more, and a moment before the next, which then keeps nobody waiting.
  void PrepareToSave();
  /// Before the loader gives its assets back. False when the recipe keeps what it had.
  bool SaveAndEquipCurrentTexture(Shared<CharacterRecipe> characterRecipe);
  /// Like SaveAndEquipCurrentTexture, while painting goes on: a sticker that is being placed is left out, and stays
  /// loose.
  bool SaveAndEquipPaint(Shared<CharacterRecipe> characterRecipe);
  void HandleItemSelected(Ref<FacePaintItemDefinition> definition);

  std::string GetSkinPartKey() const override { return *_facePaintRigPartDescriptor; }
  Vector2Int GetGeneratedTextureSize() const override { return _textureSize; }

 private:
  void LoadEarlierPaint(Shared<CharacterRecipe> recipe);
  void ShowPaintOn(Ref<MeshRenderer> face) const;

  Ref<FacePaintCanvas> _canvas;
  Ref<FacePaintingEditorController> _editorController;
  Ref<FacePaintStickerHolder> _stickerHolder;
  Shared<FacePaintMaskResolver> _maskResolver;
  // What shows the paint, on the one patient and on the other. Both are switched off.
  Ref<MeshRenderer> _bigPaintRenderer;
  Ref<MeshRenderer> _miniPaintRenderer;
  Ref<FacePaintCatalog> _toolCatalog;
  Ref<FacePaintUiResources> _uiResources;
  Ref<FacePaintUiView> _uiView;
  Ref<CharacterOption> _userGeneratedFacePaintOptionDefinition;
  Text _facePaintRigPartDescriptor;
  Vector2Int _textureSize{512, 512};

  Shared<AssetLoader> _assetLoader;
  Connection _itemSelected;
  Connection _stickerPulled;
  Connection _cleared;

  FIELDS(Component, _canvas, _editorController, _stickerHolder, _maskResolver, _bigPaintRenderer, _miniPaintRenderer,
         _toolCatalog, _uiResources, _uiView, _userGeneratedFacePaintOptionDefinition, _facePaintRigPartDescriptor,
         _textureSize)
};

}  // namespace Corvane::World
