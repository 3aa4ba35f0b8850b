/*
 * Carries out what choosing an item does in the clothes editor: it swaps the garment, hands over a
 * draw tool or adds a sticker. Each strategy is a record that holds only its own prefab and
 * placement data, while the editor passed to each call keeps the shared state, that is the current
 * garment, the tool and the one loose sticker. A plain choice comes in through Apply. The sticker
 * strategy also answers StartDrag, and both of its ways go through AddStickerItem, so that baking,
 * creating and registering a sticker keep one order.
 */
#include "engine/scene/Template.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/touch/PlayerTouchManager.h"
#include "game/Gameplay/widgets/PointerEventReceiver.h"
#include "game/data/customization/CharacterSkinPartOption.h"
#include "game/places/beauty-studio/clothes/FashionDesignerEditor.h"
#include "game/places/beauty-studio/clothes/ItemDrawer.h"
#include "game/places/beauty-studio/clothes/StickerHandler.h"
#include "game/places/beauty-studio/clothes/StickerItem.h"
#include "game/platform/assets/AssetLoader.h"

namespace Corvane::World {

/// Puts another garment onto the board, in place of the one that is there.
class DrawableItemGroupItemApplicationStrategy : public Record, public IItemApplicationStrategy {
  void Apply(Ref<FashionDesignerCategoryItemDefinition> definition, Ref<FashionDesignerEditor> editor) override {
    // Fetched before SetDrawableItemGroup puts the new group in its place, since afterwards the
    // editor would no longer name the one to destroy.
    const Ref<DrawableItemGroup> former = editor->GetCurrentItemGroup();
    const auto garment = Instantiate(
        editor->GetGameplaySession()->GetAssetLoader()->Load<DrawableItemGroup>(_drawableItemGroupPrefabReference),
        editor->GetItemDrawer()->GetTransform());
    garment->GetTransform()->SetLocalPosition(_localDrawableItemGroupPosition);
    garment->GetTransform()->SetLocalScale(_localDrawableItemGroupScale);
    editor->SetClothes(definition, _optionDefinition);
    editor->SetDrawableItemGroup(garment);
    // Comes last, so that the editor already holds the new garment when the old one goes. Without
    // a former garment there is nothing to destroy.
    if (former) Destroy(former->GetOwner());
  }

  AssetReference _drawableItemGroupPrefabReference;
  Vector3 _localDrawableItemGroupPosition;
  Vector3 _localDrawableItemGroupScale{1, 1, 1};
  Ref<CharacterSkinPartOption> _optionDefinition;  // that it becomes

  FIELDS(Record, _drawableItemGroupPrefabReference, _localDrawableItemGroupPosition, _localDrawableItemGroupScale,
         _optionDefinition)
};

/// Takes a pen.
class DrawerItemApplicationStrategy : public Record, public IItemApplicationStrategy {
  void Apply(Ref<FashionDesignerCategoryItemDefinition> definition, Ref<FashionDesignerEditor> editor) override {
    editor->SetDrawTool(definition->GetDrawTool());
  }

  FIELDS(Record)
};

/// Lays one more sticker onto the garment: where its template says, or under the finger that pulls it out of the list.
class StickerItemApplicationStrategy : public Record, public IItemApplicationStrategy {
  void Apply(Ref<FashionDesignerCategoryItemDefinition>, Ref<FashionDesignerEditor> editor) override {
    AddStickerItem(editor);
  }

  void StartDrag(Ref<FashionDesignerEditor> editor, Ref<PointerEventReceiver> receiver,
                 Shared<TouchEventData> touch) override {
    const Ref<StickerHandler> handler = editor->GetStickerHandler();
    const Ref<StickerItem> sticker = AddStickerItem(editor);
    // Only x and y follow the finger, and z is fixed at 0: a touch at (2, 3) with a drag offset of
    // (0, 1) puts the sticker at (2, 4, 0).
    sticker->GetTransform()->SetPosition({Vector2(touch->GetCurrentWorldPosition()) + handler->GetDragOffset(), 0});
    handler->DragSticker(sticker, touch);
    // The touch began on the list's receiver. The handler takes it over only now, when it already
    // has a sticker to drag.
    touch->ReplaceEventHandler(receiver, handler);
  }

  /// The one before is baked in, so that only one lies loose.
  Ref<StickerItem> AddStickerItem(Ref<FashionDesignerEditor> editor) const {
    constexpr float pixelsPerUnit = 100;
    // Has to come before SetSticker, or the new sticker would be baked in together with the
    // others.
    editor->FlattenStickers();
    const auto sticker =
        Instantiate(editor->GetGameplaySession()->GetAssetLoader()->Load<StickerItem>(_stickerItemPrefabReference),
                    editor->GetStickerHandler()->GetTransform());
    sticker->Initialize(editor->GetProp(), pixelsPerUnit);
    editor->SetSticker(sticker);
    return sticker;
  }

  AssetReference _stickerItemPrefabReference;

  FIELDS(Record, _stickerItemPrefabReference)
};

REGISTER(DrawableItemGroupItemApplicationStrategy)
REGISTER(DrawerItemApplicationStrategy)
REGISTER(StickerItemApplicationStrategy)

}  // namespace Corvane::World
