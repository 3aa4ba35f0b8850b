#pragma once

#include "game/data/unlocks/GiftDefinition.h"
#include "game/presentation/BaseState.h"

namespace Engine {
class Image;
class Label;
}  // namespace Engine

namespace Corvane::World {

/// Says that there is no network.
class NoInternetState : public BaseState {
 protected:
  void OnEnter(Shared<StateData> stateData) override;
  void OnBackButtonPressed() override { CloseDialog4(); }

  FIELDS(BaseState)
};

/// Why a recording failed, localized.
struct VideoErrorPopupStateData : StateData {
  VideoErrorPopupStateData(Text errorTitle, Text errorDescription)
      : ErrorTitle(std::move(errorTitle)), ErrorDescription(std::move(errorDescription)) {}
  /// Only a lack of room has a description.
  static Shared<VideoErrorPopupStateData> OfRecording(bool isOutOfRoom);

  Text ErrorTitle;
  Text ErrorDescription;
};

/// Says that a recording failed. Only its button closes it.
class VideoErrorPopupState : public BaseState {
 protected:
  void OnEnter(Shared<StateData> stateData) override;
  void OnBackButtonPressed() override {}

 private:
  void ClosePopup() { CloseDialog4(); }

  Ref<Label> _title;
  Ref<Label> _description;

  FIELDS(BaseState, _title, _description)
};

/// The gift that the player has just been given.
struct WelcomeGiftClaimStateData : StateData {
  using Definition = LimitedTimeGiftConfig::LimitedTimeGiftDefinition;

  explicit WelcomeGiftClaimStateData(Shared<Definition> definition)
      : LimitedTimeGiftDefinition(std::move(definition)) {}

  void Show(Shared<AssetLoader> assetLoader, Ref<Image> picture, Ref<Label> title, Ref<Label> description) const;

  Shared<Definition> LimitedTimeGiftDefinition;
};

/// Shows that gift.
class WelcomeGiftClaimState : public BaseState {
 protected:
  void OnEnter(Shared<StateData> stateData) override;
  void OnBackButtonPressed() override { CloseDialog4(); }

 private:
  Ref<Image> _giftImage;
  Ref<Label> _title;
  Ref<Label> _description;

  FIELDS(BaseState, _giftImage, _title, _description)
};

}  // namespace Corvane::World
