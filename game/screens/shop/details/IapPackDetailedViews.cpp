/*
 * Fills the cells of the strips from their column data. Each SetData casts the shared base data to
 * the class its cell understands and stops if that fails. Cells are recycled and may be bound many
 * times, so those that build children clear the old ones first, and those with optional parts
 * switch each part on or off anew. Sizes come from the same data that gave the column its width,
 * which keeps a cell's content in step with the room the strip reserved for it.
 */
#include "game/screens/shop/details/IapPackDetailedViews.h"

#include "engine/graphics/Sprite.h"
#include "engine/scene/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/layout/LayoutElement.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/platform/localization/LocalizationSettings.h"
#include "game/platform/localization/Localizer.h"
#include "game/platform/localization/RichTextLocalizer.h"
#include "game/screens/shop/IapShopUiResources.h"
#include "game/screens/shop/tiles/IapPackUiResources.h"
#include "game/screens/shop/tiles/IapPackView.h"
#include "game/util/SceneObjectExtensions.h"

namespace Corvane::World {
namespace {

// Shared by the bundle's cell and the related offers, so that their tiles get the same resources
// and the click actions carried by the column.
void InitializeDetailedViewTile(Ref<IapPackView> tile, const Shared<IapOfferData>& offer,
                                const IapPackDetailedViewOffersData& data) {
  tile->Initialize(data.UiResources->GetIapPackUiResources(), offer, data.PackViewClickAction,
                   data.BuyButtonClickAction, data.AssetLoader, /*isContextualShop=*/false);
}

}  // namespace

void IapDetailedContentCount::SetData(OfferContentType contentType, int count) {
  _iconImage->SetSprite(_iapPackUiResources->GetContentInfoIcon(contentType));
  // Has to follow SetSprite, since the size is that of the sprite now shown.
  _iconImage->SetNativeSize();
  _countText->SetText(std::to_string(count));
}

void IapCreativeTitleTile::Initialize(Ref<Sprite> picture, const Text& title) {
  _image->SetSprite(picture);
  RichTextExtensions::SetLocalizedText(_iapPackTitle, title);
}

// The overrides that call this do so before their cast, so the height is set even when the data
// turns out to be of another class.
void IapPackDetailedViewBase::SetData(const Data& data) {
  _layoutElement->SetPreferredHeight(static_cast<float>(data->UiResources->GetInfoRowElementsHeight()));
}

void IapPackDetailedViewInfoText::SetData(const Data& data) {
  IapPackDetailedViewBase::SetData(data);
  const auto text = data.As<IapPackDetailedViewInfoTextData>();
  if (!text) return;

  _familyShareTag->SetActive(false);
  _iapPackView->InitializeStaticView(text->UiResources->GetIapPackUiResources(), text->IapOfferData, {},
                                     text->AssetLoader);
}

void IapPackDetailedViewImage::SetData(const Data& data) {
  IapPackDetailedViewBase::SetData(data);
  const auto image = data.As<IapPackDetailedViewImageData>();
  if (!image || !image->Picture) return;

  _image->SetSprite(image->Picture);
  if (image->BackgroundColor != Color::Clear) _backgroundImage->SetColor(image->BackgroundColor);
}

void IapPackDetailedViewCreativePrefabContainer::SetData(const Data& data) {
  IapPackDetailedViewBase::SetData(data);
  const auto creative = data.As<IapPackDetailedViewCreativeData>();
  if (!creative || !creative->Picture) return;

  const int infoCount = creative->HasContentInfos() ? creative->ContentInfos.Count() : 0;
  // Runs over the counters, not the infos: with 4 counters and 2 infos the last two are hidden,
  // and with 5 infos the fifth isn't shown.
  for (int i = 0; i < _contentCounters.Count(); ++i) {
    _contentCounters[i]->GetOwner()->SetActive(i < infoCount);
    if (i < infoCount) _contentCounters[i]->SetData(creative->ContentInfos[i]._type, creative->ContentInfos[i]._amount);
  }
  _maskImage->GetOwner()->SetActive(infoCount > 0);
  _fullImageThingy->GetOwner()->SetActive(infoCount == 0);
  // The card was just switched off, so its colour and picture need no filling.
  if (infoCount == 0) return _fullImageThingy->SetSprite(creative->Picture);

  _maskImage->SetColor(creative->Color);
  _contentImage->SetSprite(creative->Picture);
  // The size already includes ImageScale, and GetWidth started from the same value, so the picture
  // fits its column with the side padding left over.
  _contentImage->GetRectTransform()->SetSize(creative->GetScaledSize());
}

void IapPackDetailedViewBundleInfo::SetData(const Data& data) {
  IapPackDetailedViewBase::SetData(data);
  const auto bundle = data.As<IapPackDetailedViewBundleInfoData>();
  if (!bundle || bundle->BundlePacks.IsNullOrEmpty()) return;

  // Must come before the new columns are made, as it empties the whole container.
  SceneObjectExtensions::DestroyChildren(_columnsContainer);
  List<Ref<IapCreativeTitleTile>> tiles;
  // Tiles are gathered column by column, so the packs fill the first column before the second.
  for (int i = 0; i < bundle->GetColumnCount(); ++i)
    tiles.AddRange(
        Instantiate(data->UiResources->GetBundleInfoViewColumnPrefab(), _columnsContainer)->GetIapTitleTiles());

  for (int i = 0; i < tiles.Count(); ++i) {
    // The column count is rounded up, so tiles may be left over: 7 packs in 3 columns of 3 leave
    // the last 2 of 9 hidden.
    tiles[i]->GetOwner()->SetActive(i < bundle->BundlePacks.Count());
    // Keeps the index below from running past the packs.
    if (i >= bundle->BundlePacks.Count()) continue;

    const Ref<IapOfferLocalData> offer = bundle->BundlePacks[i]->_iapOfferLocalData;
    tiles[i]->Initialize(
        IapUtils::LoadIapCreativeSprite(data->AssetLoader, offer->_iapOfferSpriteData, IapCreativeSpriteType::Small),
        Localizer::GetText(offer->_titleLocalizationKey));
  }
}

// Doesn't call the base, so the preferred height stays as it was; the same holds for the related
// offers.
void IapPackDetailedViewContainingBundle::SetData(const Data& data) {
  const auto bundle = data.As<IapPackDetailedViewContainingBundleData>();
  if (bundle && bundle->BundleOfferData) InitializeDetailedViewTile(_bundleView, bundle->BundleOfferData, *bundle);
}

void IapPackDetailedViewRelatedIaps::SetData(const Data& data) {
  const auto related = data.As<IapPackDetailedViewRelatedIapsData>();
  if (!related || !related->IapsOfferData) return;

  SceneObjectExtensions::DestroyChildren(_iapsContainer);
  // The old references name tiles just destroyed; GetIapPackViews should hand out only those made
  // below.
  _iapPackViews = {};
  const bool runsFromRight = Localizer::GetSelectedLanguage()->IsRightToLeftLanguage();
  for (const Shared<IapOfferData> offer : related->IapsOfferData) {
    const Ref<IapPackView> prefab =
        data->UiResources->GetIapShopUiResources()->GetCorrectViewSizePrefabForOfferData(offer);
    _iapPackViews.Add(Instantiate(prefab, _iapsContainer));
    // Putting each new tile first reverses the children: offers A, B, C stand as C, B, A. The list
    // of views keeps the order of the offers.
    if (runsFromRight) _iapPackViews.Last()->GetTransform()->SetAsFirstSibling();
    InitializeDetailedViewTile(_iapPackViews.Last(), offer, *related);
  }
}

REGISTER(IapDetailedContentCount)
REGISTER(IapCreativeTitleTile)
REGISTER(BundleInfoViewColumn)
REGISTER(IapPackDetailedViewBase)
REGISTER(IapPackDetailedViewInfoText)
REGISTER(IapPackDetailedViewImage)
REGISTER(IapPackDetailedViewCreativePrefabContainer)
REGISTER(IapPackDetailedViewLoadingCreative)
REGISTER(IapPackDetailedViewBundleInfo)
REGISTER(IapPackDetailedViewContainingBundle)
REGISTER(IapPackDetailedViewRelatedIaps)

}  // namespace Corvane::World
