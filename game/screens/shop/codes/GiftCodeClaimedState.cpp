#include "game/screens/shop/codes/GiftCodeClaimedState.h"

#include "engine/graphics/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/managers/purchases/IapPacks.h"
#include "game/managers/purchases/IapUtils.h"
#include "game/platform/assets/AssetLoaderExtensions.h"
#include "game/screens/dialogs/Notices.h"
#include "game/shell/localization/Localizer.h"
#include "game/shell/localization/RichTextLocalizer.h"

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
  if (gift) ShowLimitedTimeGift(*gift);
}

void GiftCodeClaimedState::ShowPack(Ref<WorldIapPack> pack) {
  _giftCodeIapImage->SetSprite(IapUtils::LoadIapCreativeSprite(
      GetAssetLoader(), pack->_iapOfferLocalData->_iapOfferSpriteData, IapCreativeSpriteType::Small));
}

void GiftCodeClaimedState::ShowLimitedTimeGift(const WelcomeGiftClaimStateData& data) {
  const auto gift = data.LimitedTimeGiftDefinition;
  const AssetReference picture = gift->GetGiftDefinition()->GetGiftPreviewSpriteReference();
  _giftCodeRewardImage->SetSprite(AssetLoaderExtensions::LoadSafe<Sprite>(GetAssetLoader(), picture));
  _giftCodeRewardImage->SetKeepsAspect(true);
  RichTextExtensions::SetLocalizedText(_title, Localizer::GetText(gift->GetClaimPopupTitleL10NKey()));
  RichTextExtensions::SetLocalizedText(_description, Localizer::GetText(gift->GetClaimPopupDescriptionL10NKey()));
}

REGISTER(GiftCodeClaimedState)

}  // namespace Corvane::World
