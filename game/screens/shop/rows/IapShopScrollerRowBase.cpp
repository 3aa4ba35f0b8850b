/*
 * Lends tiles from the shared pool to the cells of the shop and offers them common ways to colour
 * their backgrounds. TakeTile notes each tile in _offerViewDataPairs, from which GatherPackViews
 * lists them and ReturnTiles gives them back. The setting must be there before a tile is taken, as
 * it holds the pool, the resources and the click actions.
 */
#include "game/screens/shop/rows/IapShopScrollerRowBase.h"

#include "engine/graphics/Sprite.h"
#include "engine/ui/Image.h"
#include "game/data/shop/IapShopListingCategory.h"
#include "game/platform/assets/AssetLoaderExtensions.h"
#include "game/platform/localization/LocalizationSettings.h"
#include "game/platform/localization/Localizer.h"
#include "game/presentation/widgets/Graphics.h"
#include "game/screens/shop/IapShopUiResources.h"
#include "game/screens/shop/tiles/IapPackViewPrefabPool.h"
#include "game/util/RectTransformExtensions.h"

namespace Corvane::World {

using AssetLoaderExtensions::LoadSafe;

void IapShopScrollerRowBase::GatherPackViews(List<Ref<IapPackView>>& views) const {
  for (const OfferViewDataPair& pair : _offerViewDataPairs) views.Add(pair.PackView);
}

void IapShopScrollerRowBase::FillTile(Ref<IapPackView> view, const Shared<IapOfferData>& offer) const {
  view->Initialize(_setting.UiResources->GetIapPackUiResources(), offer, _setting.OnPackViewClickAction,
                   _setting.OnBuyAction, _setting.AssetLoader, false);
}

void IapShopScrollerRowBase::TakeTile(IapPackPrefabType type, const Shared<IapOfferData>& offer,
                                      Ref<RectTransform> container) {
  const Ref<IapPackView> view = _setting.PackViewPrefabPool->Get(type);
  // The type is kept with the tile because the pool needs it again at Release.
  _offerViewDataPairs.Add({view, type});

  const Ref<Transform> transform = view->GetTransform();
  transform->SetParent(container, Keep::LocalValues);
  // A tile from the pool may still carry the scale and place of its last use, so both are reset
  // under the new parent.
  transform->SetLocalScale(Vector3(1));
  transform->SetLocalPosition(Vector3(0));
  FillTile(view, offer);
  // Comes last, so that the tile does not appear with its former offer.
  view->GetOwner()->SetActive(true);
}

void IapShopScrollerRowBase::ReturnTiles() {
  // The exchange empties the member before the first release, so a second call finds nothing and
  // no tile goes back twice.
  for (const OfferViewDataPair& pair : std::exchange(_offerViewDataPairs, {})) {
    if (pair.PackView) _setting.PackViewPrefabPool->Release(pair.PrefabType, pair.PackView);
  }
}

bool IapShopScrollerRowBase::RunsFromRight() { return Localizer::GetSelectedLanguage()->IsRightToLeftLanguage(); }

// "Before" and "behind" follow the reading direction and are swapped for a language that runs from
// the right. A first cell that is not the last gets -2000 before and -115 behind: left and right
// in English, right and left in Arabic. A cell that is both first and last gets -2000 on both
// sides.
void IapShopScrollerRowBase::StretchBackground(Ref<Graphic> background, bool isFirst, bool isLast) {
  constexpr float FarOut = -2000;
  const Ref<RectTransform> rect = background->GetRectTransform();
  const float before = isFirst ? FarOut : -0.5f;
  const float behind = isLast ? FarOut : -115;
  RectTransformExtensions::SetLeft(rect, RunsFromRight() ? behind : before);
  RectTransformExtensions::SetRight(rect, RunsFromRight() ? before : behind);
  RectTransformExtensions::SetTop(rect, FarOut);
}

void IapShopScrollerRowBase::ShowEdgeColors(Ref<GradientQuadImage> gradient, const IapShopScrollerRowData& data) {
  // The gradient starts at the bottom edge and ends at the top one; swapping the two would turn
  // the colours upside down against the neighbouring rows.
  gradient->SetStartColor(data.GetBottomEdgeColor());
  gradient->SetEndColor(data.GetTopEdgeColor());
}

void IapShopScrollerRowBase::ShowCategoryBackground(Ref<IapShopListingCategory> category, Ref<Image> color,
                                                    Ref<Image> pattern) const {
  color->SetColor(category->GetBackgroundColor());
  pattern->SetSprite(LoadSafe<Sprite>(_setting.AssetLoader, category->GetBackgroundTile()));
  pattern->SetColor(category->GetTileColor());
}

REGISTER(IapShopScrollerRowBase)

}  // namespace Corvane::World
