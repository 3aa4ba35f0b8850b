/*
 * Fills a tile from one offer and wires its buttons. Initialize first settles the view status,
 * then hands it with the offer to the parts, and after that sets up buttons, picture and sale. The
 * offer and the status are kept as members, which SetUpButtons and ShowSale read, so they have to
 * be set before those run.
 */
#include "game/screens/shop/tiles/IapPackView.h"

#include "engine/graphics/Sprite.h"
#include "engine/ui/Image.h"
#include "game/data/saved/DiskSavedUserData.h"
#include "game/data/shop/IapOfferData.h"
#include "game/data/shop/IapShopSpecialSaleListingCategory.h"
#include "game/managers/Current.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/purchases/GamePurchaseManager.h"
#include "game/managers/purchases/SpecialSaleEventManager.h"
#include "game/platform/assets/AssetLoaderExtensions.h"
#include "game/presentation/widgets/ButtonUI.h"
#include "game/screens/shop/sale/SpecialEventTimerComponent.h"
#include "game/screens/shop/tiles/IapPackBoxViewFlipper.h"
#include "game/screens/shop/tiles/IapPackViewComponents.h"

namespace Corvane::World {

// The first match wins: test type "C" comes before a missing network, and that before a pending
// purchase. Offline with type "C" thus gives PremiumClub, not NoInternet.
IapPackView::IapOfferViewStatus IapPackView::GetIapViewStatus(const Shared<IapOfferData>& offer) {
  const Ref<ManagerSystem> managers = ManagerSystem::Instance();
  if (Current::UserData()->SubscriptionAbTestData->_subscriptionAbTestType == "C")
    return IapOfferViewStatus::PremiumClub;
  if (!managers->IsNetworkAvailable()) return IapOfferViewStatus::NoInternet;

  const bool isPending = managers->GetGamePurchaseManager()->IsIapPurchasePendingConfirmation(offer->_worldIapPack);
  return isPending ? IapOfferViewStatus::Pending : IapOfferViewStatus::Default;
}

void IapPackView::Initialize(Ref<IapPackUiResources> uiResources, Shared<IapOfferData> iapOfferData,
                             StateAction onDetailedViewAction, StateAction onBuyAction, Shared<AssetLoader> assetLoader,
                             bool isContextualShop) {
  _iapOfferData = iapOfferData;
  _iapOfferViewStatus = GetIapViewStatus(iapOfferData);
  Ref<IapShopSpecialSaleListingCategory> sale;
  // The result isn't needed: sale starts as none, and ShowSale takes that as well.
  ManagerSystem::Instance()->GetSpecialSaleEventManager()->TryGetActiveEventById(
      iapOfferData->_relatedSpecialSaleEventId, sale);
  // Only Default gives way to the club here; Pending and NoInternet stay visible in a contextual
  // shop too.
  if (isContextualShop && _iapOfferViewStatus == IapOfferViewStatus::Default &&
      Current::UserData()->SubscriptionAbTestData->GetShowSubscription()) {
    _iapOfferViewStatus = IapOfferViewStatus::PremiumClub;
  }

  // The status must be final by now, as the parts show or hide themselves by it.
  for (const Ref<IapPackViewComponent> part : _viewComponents) {
    part->Initialize(uiResources, iapOfferData, _iapOfferViewStatus, assetLoader);
  }
  SetUpButtons(onDetailedViewAction, onBuyAction);
  if (_creativeImage) {
    _creativeImage->SetSprite(
        IapUtils::LoadIapCreativeSprite(assetLoader, iapOfferData->_iapOfferSpriteData, _iapCreativeSpriteType));
    _creativeImage->SetMode(ImageMode::Simple);
  }
  ShowSale(sale, assetLoader);
  // Comes last, since IapPackVideoView::PlayVideo takes it as leave to start. It stays true when
  // the tile is filled again.
  _initialized = true;
}

// Initialize is virtual, so a video tile runs its own version from here and may begin to play.
void IapPackView::InitializeStaticView(Ref<IapPackUiResources> uiResources, Shared<IapOfferData> iapOfferData,
                                       StateAction onClickAction, Shared<AssetLoader> assetLoader) {
  Initialize(uiResources, iapOfferData, onClickAction, onClickAction, assetLoader, false);
  if (_buyButton) _buyButton->GetOwner()->SetActive(false);  // afterwards, since its part shows it
}

void IapPackView::SetIapViewFlipped(bool flipped) {
  if (_iapPackBoxViewFlipper) _iapPackBoxViewFlipper->SetBoxFlipped(flipped);
}

void IapPackView::SetUpButtons(const StateAction& onDetailedViewAction, const StateAction& onBuyAction) {
  const auto wire = [this](Ref<ButtonUI> button, const StateAction& action) {
    button->SetStateAction(action);
    button->SetData(_iapOfferData);
  };
  // For the club, the picture and the detail buttons keep their action but can't be pressed. The
  // buy button isn't locked here; IapPackBuyButton hides its own object for that status.
  const bool isOnItsOwn = _iapOfferViewStatus != IapOfferViewStatus::PremiumClub;

  if (_creativeButton) {
    wire(_creativeButton, onBuyAction);
    _creativeButton->SetInteractable(isOnItsOwn);
  }
  for (const Ref<ButtonUI> button : _detailedViewButtons) {
    wire(button, onDetailedViewAction);
    button->SetInteractable(isOnItsOwn);
  }
  if (_buyButton) wire(_buyButton, onBuyAction);
}

void IapPackView::ShowSale(Ref<IapShopSpecialSaleListingCategory> sale, const Shared<AssetLoader>& assetLoader) {
  if (_boxImage) {
    // Stays an empty reference without a sale. The override is still written below, rather than
    // left as an earlier offer set it. Any tile type but Big takes the small box.
    AssetReference box;
    if (sale)
      box = _iapOfferData->_tileType == TileType::Big ? sale->GetBoxSpriteOverrideBig()
                                                      : sale->GetBoxSpriteOverrideSmall();
    _boxImage->SetOverrideSprite(AssetLoaderExtensions::LoadSafe<Sprite>(assetLoader, box));
  }
  if (_specialSaleTimer) _specialSaleTimer->ShowFor(sale);
}

REGISTER(IapPackView)

}  // namespace Corvane::World
