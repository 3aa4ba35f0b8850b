/*
 * Fills the parts of a tile, each from the same offer, view status and asset loader.
 * IapPackView::Initialize calls them in the order of its list, and may do so again with another
 * offer, so most parts write both their shown and their hidden state. The price views also keep
 * the offer, because their texts change with time: Update calls the virtual WriteTexts, which the
 * countdown view extends.
 */
#include "game/screens/shop/tiles/IapPackViewComponents.h"

#include "engine/core/Clock.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/data/shop/IapOfferData.h"
#include "game/data/shop/IapShopSpecialSaleListingCategory.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/SpecialSaleEventManager.h"
#include "game/platform/assets/AssetLoaderExtensions.h"
#include "game/platform/localization/Localizer.h"
#include "game/platform/localization/RichTextLocalizer.h"
#include "game/screens/shop/tiles/IapPackUiResources.h"

namespace Corvane::World {

using AssetLoaderExtensions::LoadSafe;

void IapPackTitle::Initialize(Ref<IapPackUiResources>, const Shared<IapOfferData>& offer, Status,
                              const Shared<AssetLoader>&) {
  RichTextExtensions::SetLocalizedText(_titleText, offer->_title);
}

void IapPackDescriptionView::Initialize(Ref<IapPackUiResources>, const Shared<IapOfferData>& offer, Status,
                                        const Shared<AssetLoader>&) {
  const List<Text> descriptions = offer->_detailedOfferDescriptions;
  // Clears what an earlier offer may have left in the label.
  if (descriptions.IsNullOrEmpty()) return _descriptionText->SetText("");
  RichTextExtensions::SetLocalizedText(_descriptionText, descriptions.First());
}

void IapPackDetailedDescriptionView::Initialize(Ref<IapPackUiResources>, const Shared<IapOfferData>& offer, Status,
                                                const Shared<AssetLoader>&) {
  const List<Text> descriptions = offer->_detailedOfferDescriptions;
  if (descriptions.Count() < 2) return;

  std::string lines;
  // Starts at 1, as IapPackDescriptionView shows the first. From A, B and C this makes "B\nC\n",
  // with a line break after the last one too.
  for (int i = 1; i < descriptions.Count(); ++i) lines += descriptions[i].ToString() + "\n";
  RichTextExtensions::SetLocalizedText(_detailedDescriptionText, lines);
}

void IapPackPriceView::Initialize(Ref<IapPackUiResources>, const Shared<IapOfferData>& offer, Status status,
                                  const Shared<AssetLoader>&) {
  // An object without a price is hidden as a whole. The texts are written all the same.
  GetOwner()->SetActive(!offer->_formattedPrice.IsNullOrEmpty() && status != Status::PremiumClub);
  ShowOffer(offer);
}

void IapPackPriceView::Update() {
  // No offer is kept before the first ShowOffer, and without a timer the texts written there
  // stand.
  if (!_iapPackData || !_iapPackData->_isTimerEnabled) return;

  // The check comes before the frame's time is added. With frames of 0.4 s the timer goes 0.4,
  // 0.8, 1.2, and the fourth Update writes; the 0.2 over is dropped. Unscaled time keeps this
  // going when game time is slowed or stopped.
  if (_updateTimer >= 1) {
    _updateTimer = 0;
    WriteTexts(_iapPackData);
  }
  _updateTimer += Clock::GetUnscaledDeltaTime();
}

// Writes at once, so a new offer doesn't wait for the next tick of Update.
void IapPackPriceView::ShowOffer(const Shared<IapOfferData>& offer) {
  _iapPackData = offer;
  WriteTexts(offer);
}

void IapPackPriceView::WriteTexts(const Shared<IapOfferData>& offer) {
  Text price;
  bool isDiscounted = false;
  // Fills both price and isDiscounted. The price before the discount is the offer's
  // _formattedPrice, shown only when there is a discount.
  IapUtils::GetPriceData(offer, price, isDiscounted);
  _priceText->SetText(price);
  if (!_originalPriceContainer) return;

  _originalPriceText->SetText(offer->_formattedPrice);
  _originalPriceContainer->SetActive(isDiscounted);
}

void IapPackPriceAndCountdownView::Initialize(Ref<IapPackUiResources>, const Shared<IapOfferData>& offer, Status status,
                                              const Shared<AssetLoader>&) {
  // Takes the place of the base's Initialize, which would hide the whole object when the price is
  // empty; here _noInternetView has to show in that case.
  ShowOffer(offer);
  const bool isSold = status != Status::PremiumClub;
  // With NoInternet even a known price gives way to the sign. For PremiumClub both views are off,
  // and the object with them.
  const bool hasPrice = status != Status::NoInternet && !offer->_formattedPrice.IsNullOrEmpty();
  _priceView->SetActive(isSold && hasPrice);
  _noInternetView->SetActive(isSold && !hasPrice);
  GetOwner()->SetActive(isSold);
}

// Runs from ShowOffer and from the base's Update, so a countdown that ends is hidden at the next
// tick.
void IapPackPriceAndCountdownView::WriteTexts(const Shared<IapOfferData>& offer) {
  IapPackPriceView::WriteTexts(offer);
  if (!_countdownContainer) return;

  TimeSpan remaining;
  // IsTimerStillValid fills remaining and is asked last, so remaining is used only when all three
  // hold.
  const bool isRunning = offer->_isDiscounted && offer->_isTimerEnabled && offer->IsTimerStillValid(remaining);
  _countdownContainer->SetActive(isRunning);
  if (isRunning) RichTextExtensions::SetLocalizedText(_countdownText, IapUtils::GetFormattedCountdownText(remaining));
}

void IapPackBuyButton::Initialize(Ref<IapPackUiResources>, const Shared<IapOfferData>&, Status status,
                                  const Shared<AssetLoader>&) {
  // Pending and NoInternet leave the button visible; only PremiumClub hides it.
  _defaultView->SetActive(status != Status::PremiumClub);
  GetOwner()->SetActive(status != Status::PremiumClub);
}

void IapPackPremiumClub::Initialize(Ref<IapPackUiResources>, const Shared<IapOfferData>&, Status status,
                                    const Shared<AssetLoader>&) {
  // The exact opposite of IapPackBuyButton's condition, so that one of the two shows for any
  // status.
  GetOwner()->SetActive(status == Status::PremiumClub);
}

void IapPackSummaryItem::Initialize(Ref<Sprite> icon, int count) {
  _iconImage->SetSprite(icon);
  // Follows SetSprite, so that the size is that of the new icon.
  _iconImage->SetNativeSize();
  _countText->SetText(std::to_string(count));
}

void IapPackSummary::Initialize(Ref<IapPackUiResources> resources, const Shared<IapOfferData>& offer, Status,
                                const Shared<AssetLoader>&) {
  // A clone, so that taking out the hidden kinds leaves the offer's own list whole.
  List<ContentInfo> shown = offer->_contentInfos.Clone();
  shown.RemoveAll([this](const ContentInfo& info) { return _hiddenContentTypes.Contains(info._type); });

  // Goes over the slots, not the contents. With 3 slots, 5 contents show the first three, and 1
  // content fills the first slot and hides the other two.
  for (int i = 0; i < _summaryItemViews.Count(); ++i) {
    const Ref<IapPackSummaryItem> item = _summaryItemViews[i];
    if (i < shown.Count()) item->Initialize(resources->GetContentInfoIcon(shown[i]._type), shown[i]._amount);
    item->GetOwner()->SetActive(i < shown.Count());
  }
}

// Takes only the loader from the tile. _bundledIapLocalData must be set, as it is read without a
// check.
void IapPackBundledView::Initialize(Ref<IapPackUiResources>, const Shared<IapOfferData>&, Status,
                                    const Shared<AssetLoader>& assetLoader) {
  _creativeImage->SetSprite(
      IapUtils::LoadIapCreativeSprite(assetLoader, _bundledIapLocalData->_iapOfferSpriteData, _iapCreativeSpriteType));
  _creativeImage->SetMode(ImageMode::Simple);
}

void BundleBadge::Initialize(Ref<IapPackUiResources>, const Shared<IapOfferData>& offer, Status,
                             const Shared<AssetLoader>&) {
  GetOwner()->SetActive(offer->IsBundle());
  // Written for single packs too, where the badge is hidden.
  RichTextExtensions::SetLocalizedText(_text, Localizer::GetText(BundlePacksL10NKey, offer->_bundlePacks.Count()));
}

void IapPackBadge::Initialize(Ref<IapPackUiResources>, const Shared<IapOfferData>& offer, Status,
                              const Shared<AssetLoader>& assetLoader) {
  Ref<IapShopSpecialSaleListingCategory> sale;
  // Without a discount text the sale isn't even looked up. An active sale alone is not enough for
  // the discount badge.
  const bool isOnSale = !offer->_discountPercentage.IsNullOrEmpty() &&
                        ManagerSystem::Instance()->GetSpecialSaleEventManager()->TryGetActiveEventById(
                            offer->_relatedSpecialSaleEventId, sale);
  _discountBadge->SetActive(isOnSale);
  // The discount goes before "new": the two badges never show together.
  _newBadge->SetActive(!isOnSale && offer->_offerBadgeType == OfferBadgeType::New);
  // From here on sale is read, and it may be none unless the lookup succeeded.
  if (!isOnSale) return;

  _discountBadgeImage->SetSprite(LoadSafe<Sprite>(assetLoader, sale->GetDiscountBadgeSprite()));
  _discountBadgeText->SetMaterial(LoadSafe<Material>(assetLoader, sale->GetDiscountBadgeFontMaterial()));
  _discountBadgeText->SetColor(sale->GetDiscountBadgeFontColor());
  RichTextExtensions::SetLocalizedText(_discountBadgeText, offer->_discountPercentage);
  _discountBadgeText->GetRectTransform()->SetAnchoredPosition(sale->GetDiscountBadgeTextOffset());
  _discountBadgeText->GetRectTransform()->SetEulerAngles(sale->GetDiscountBadgeTextRotation());
}

REGISTER(IapPackViewComponent)
REGISTER(IapPackTitle)
REGISTER(IapPackDescriptionView)
REGISTER(IapPackDetailedDescriptionView)
REGISTER(IapPackPriceView)
REGISTER(IapPackPriceAndCountdownView)
REGISTER(IapPackBuyButton)
REGISTER(IapPackPremiumClub)
REGISTER(IapPackSummaryItem)
REGISTER(IapPackSummary)
REGISTER(IapPackBundledView)
REGISTER(BundleBadge)
REGISTER(IapPackBadge)

}  // namespace Corvane::World
