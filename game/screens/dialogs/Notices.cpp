#include "game/screens/dialogs/Notices.h"

#include "engine/graphics/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/platform/assets/AssetLoaderExtensions.h"
#include "game/shell/localization/Localizer.h"
#include "game/shell/localization/RichTextLocalizer.h"

namespace Corvane::World {

void NoInternetState::OnEnter(Shared<StateData> stateData) {
  BaseState::OnEnter(stateData);
  SetOpaque(false);
}

Shared<VideoErrorPopupStateData> VideoErrorPopupStateData::OfRecording(bool isOutOfRoom) {
  return MakeShared<VideoErrorPopupStateData>(
      Localizer::GetText("common.screen_recording.error.title"),
      isOutOfRoom ? Localizer::GetText("common.screen_recording.error.description") : "");
}

void VideoErrorPopupState::OnEnter(Shared<StateData> stateData) {
  BaseState::OnEnter(stateData);
  const auto error = stateData.As<VideoErrorPopupStateData>();
  if (!error) return;

  RichTextExtensions::SetLocalizedText(_title, error->ErrorTitle);
  RichTextExtensions::SetLocalizedText(_description, error->ErrorDescription);
  _description->GetOwner()->SetActive(!error->ErrorDescription.IsNullOrEmpty());
}

void WelcomeGiftClaimState::OnEnter(Shared<StateData> stateData) {
  BaseState::OnEnter(stateData);
  SetOpaque(false);
  const auto data = stateData.As<WelcomeGiftClaimStateData>();
  if (!data) return;

  const auto gift = data->LimitedTimeGiftDefinition;
  const AssetReference picture = gift->GetGiftDefinition()->GetGiftPreviewSpriteReference();
  _giftImage->SetSprite(AssetLoaderExtensions::LoadSafe<Sprite>(GetAssetLoader(), picture));
  _giftImage->SetKeepsAspect(true);
  RichTextExtensions::SetLocalizedText(_title, Localizer::GetText(gift->GetClaimPopupTitleL10NKey()));
  RichTextExtensions::SetLocalizedText(_description, Localizer::GetText(gift->GetClaimPopupDescriptionL10NKey()));
}

REGISTER(NoInternetState)
REGISTER(VideoErrorPopupState, &VideoErrorPopupState::ClosePopup)
REGISTER(WelcomeGiftClaimState)

}  // namespace Corvane::World
