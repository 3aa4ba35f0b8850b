#pragma once

#include "engine/core/Task.h"
#include "engine/types/AuthoredEvent.h"
#include "game/Gameplay/characters/customization/UserGeneratedCharacterSkinPartUtils.h"
#include "game/Gameplay/props/PropTag.h"
#include "game/places/beauty-studio/clothes/panel/FashionDesignerDefinitions.h"

namespace Corvane::World {

class CharacterSkinPartOption;
class DrawableItemGroup;
class FashionDesignerUi;
class IDrawTool;
class ItemDrawer;
class PropParent;
struct SavedWhiteboardTag;
class StickerHandler;
class StickerItem;

/// The drawing board: its garment is painted and gets stickers, until a press of the button hangs it up finished. Then
/// nothing can be done here until somebody has taken it off the hanger.
class FashionDesignerEditor : public PropTag {
 public:
  /// Who has the fingers on the board.
  MEMBER_ENUM(EditorMode, Drawer, Sticker, Effects, None);

  EditorMode GetCurrentEditorMode() const { return _currentEditorMode; }
  void SetCurrentEditorMode(EditorMode mode);
  Ref<FashionDesignerCategoryDefinition> GetDefaultDrawToolCategoryDefinition() const {
    return _defaultDrawToolCategoryDefinition;
  }
  Ref<ItemDrawer> GetItemDrawer() const { return _itemDrawer; }
  Ref<StickerHandler> GetStickerHandler() const { return _stickerHandler; }
  Ref<DrawableItemGroup> GetCurrentItemGroup() const { return _currentItemGroup; }

  /// What is painted now, of the clothes that the panel offers.
  Ref<FashionDesignerCategoryItemDefinition> GetClothes() const { return _clothes; }
  /// With the option whose folded prop the finished garment becomes.
  void SetClothes(Ref<FashionDesignerCategoryItemDefinition> clothes, Ref<CharacterSkinPartOption> definition) {
    _clothes = clothes;
    _optionDefinition = definition;
  }
  /// The caller destroys the one before.
  void SetDrawableItemGroup(Ref<DrawableItemGroup> group);
  void SetDrawTool(Shared<IDrawTool> drawTool);
  void SetSticker(Ref<StickerItem> sticker);
  /// Bakes all stickers into the paint.
  void FlattenStickers();

  // Of the buttons.
  void HandleSpawnClothingItemButtonPressed();
  void ClearAll();

 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  void OnSave(Shared<SavedProp> savedProp) override;

 private:
  void ShowClothes(const SavedWhiteboardTag& saved);
  void SetBehavioursEnabled(bool isEnabled);
  void EnableHandlers();
  Task<> MakeGarment();
  void SpawnGarment(const std::vector<DrawnSkinPart>& drawings);
  void HandleGarmentHung();
  void HandleGarmentTaken();
  void RefreshLook();
  void UpdateSortingOrder();

  Ref<FashionDesignerCategoryDefinition> _defaultDrawToolCategoryDefinition;
  Ref<FashionDesignerCategoryDefinition> _clothingTemplateCategoryDefinition;
  Ref<FashionDesignerUi> _ui;
  Ref<ItemDrawer> _itemDrawer;
  Ref<StickerHandler> _stickerHandler;
  Ref<PropParent> _hangerPropParent;
  AuthoredEvent<> _sewingStarted;
  AuthoredEvent<> _hangerCleared;

  EditorMode _currentEditorMode = EditorMode::Drawer;
  Ref<FashionDesignerCategoryItemDefinition> _clothes;
  Ref<CharacterSkinPartOption> _optionDefinition;
  Ref<DrawableItemGroup> _currentItemGroup;
  bool _isEnabled = true;

  FIELDS(PropTag, _defaultDrawToolCategoryDefinition, _clothingTemplateCategoryDefinition, _ui, _itemDrawer,
         _stickerHandler, _hangerPropParent, _sewingStarted, _hangerCleared)
};

}  // namespace Corvane::World
