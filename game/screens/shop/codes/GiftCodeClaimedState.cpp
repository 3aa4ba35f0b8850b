/*
 * Picks one of three looks by the type of its data: the picture of a pack, a generic picture, or
 * an image with texts that a limited-time gift fills in itself. OnEnter tries both types, and the
 * one that doesn't fit is null. Each part is set on each entry, so nothing of an earlier gift
 * stays on.
 */
#include "game/screens/shop/codes/GiftCodeClaimedState.h"

#include "engine/graphics/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/managers/purchases/IapPacks.h"
#include "game/managers/purchases/IapUtils.h"
#include "game/screens/dialogs/Notices.h"

namespace Corvane::World {

void GiftCodeClaimedState::OnEnter(Shared<StateData> stateData) {
  BaseState::OnEnter(stateData);
  SetOpaque(false);
  const auto coupon = stateData.As<GiftCodeClaimedStateData>();
  const auto gift = stateData.As<WelcomeGiftClaimStateData>();

  _staticTexts->SetActive(coupon != nullptr);
  _giftCodeGiftIapImageObject->SetActive(coupon && coupon->RewardPack);
  _giftCodeGenericImageObject->SetActive(coupon && !coupon->RewardPack);
  _changeableTexts->SetActive(gift != nullptr);
  _giftCodeRewardImage->GetOwner()->SetActive(gift != nullptr);

  if (coupon && coupon->RewardPack) ShowPack(coupon->RewardPack);
  if (gift) gift->Show(GetAssetLoader(), _giftCodeRewardImage, _title, _description);
}

void GiftCodeClaimedState::ShowPack(Ref<WorldIapPack> pack) {
  // The sprite comes from this dialog's own loader.
  _giftCodeIapImage->SetSprite(IapUtils::LoadIapCreativeSprite(
      GetAssetLoader(), pack->_iapOfferLocalData->_iapOfferSpriteData, IapCreativeSpriteType::Small));
}

REGISTER(GiftCodeClaimedState)

}  // namespace Corvane::World
