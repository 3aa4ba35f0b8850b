#pragma once

#include "game/presentation/BaseState.h"

namespace Engine {
class Image;
class Label;
}  // namespace Engine

namespace Corvane::World {

/// What a code of the backend has given.
struct GiftCodeClaimedStateData : StateData {
  explicit GiftCodeClaimedStateData(Ref<WorldIapPack> rewardPack) : RewardPack(rewardPack) {}

  /// None for the picture of any gift. It is no sprite, since the loader of the dialog before has let go by now.
  Ref<WorldIapPack> RewardPack;
};

/// Shows what a gift code has given. For a limited-time gift it takes a WelcomeGiftClaimStateData.
class GiftCodeClaimedState : public BaseState {
 protected:
  void OnEnter(Shared<StateData> stateData) override;
  void OnBackButtonPressed() override { CloseDialog4(); }

 private:
  void ShowPack(Ref<WorldIapPack> pack);

  Ref<SceneObject> _giftCodeGiftIapImageObject;
  Ref<Image> _giftCodeIapImage;
  Ref<SceneObject> _giftCodeGenericImageObject;
  Ref<Image> _giftCodeRewardImage;
  Ref<SceneObject> _staticTexts;
  Ref<SceneObject> _changeableTexts;
  Ref<Label> _title;
  Ref<Label> _description;

  FIELDS(BaseState, _giftCodeGiftIapImageObject, _giftCodeIapImage, _giftCodeGenericImageObject, _giftCodeRewardImage,
         _staticTexts, _changeableTexts, _title, _description)
};

}  // namespace Corvane::World
