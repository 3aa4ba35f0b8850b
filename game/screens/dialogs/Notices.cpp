/*
 * Fills three small notices: no network, a failed recording, and a gift. The last two take their
 * content from the state data and keep the texts they have if data of the right type is not
 * passed. The recording notice carries localized text, whereas the gift data holds a definition
 * and looks up its picture and texts when shown.
 */
#include "game/screens/dialogs/Notices.h"

#include "engine/graphics/Sprite.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/platform/assets/AssetLoaderExtensions.h"
#include "game/platform/localization/Localizer.h"
#include "game/platform/localization/RichTextLocalizer.h"

namespace Corvane::World {

void NoInternetState::OnEnter(Shared<StateData> stateData) {
  BaseState::OnEnter(stateData);
  SetOpaque(false);
}

Shared<VideoErrorPopupStateData> VideoErrorPopupStateData::OfRecording(bool isOutOfRoom) {
  // The title is the same for both failures. The empty description is what later hides that label.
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
  // Switches the label's whole object, in both directions: lack of room shows it, any other
  // failure hides it.
  _description->GetOwner()->SetActive(!error->ErrorDescription.IsNullOrEmpty());
}

void WelcomeGiftClaimStateData::Show(Shared<AssetLoader> assetLoader, Ref<Image> picture, Ref<Label> title,
                                     Ref<Label> description) const {
  // The definition must be set, as it is used at once for the picture and both texts.
  const Shared<Definition> gift = LimitedTimeGiftDefinition;
  picture->SetSprite(
      AssetLoaderExtensions::LoadSafe<Sprite>(assetLoader, gift->GetGiftDefinition()->GetGiftPreviewSpriteReference()));
  picture->SetKeepsAspect(true);
  RichTextExtensions::SetLocalizedText(title, Localizer::GetText(gift->GetClaimPopupTitleL10NKey()));
  RichTextExtensions::SetLocalizedText(description, Localizer::GetText(gift->GetClaimPopupDescriptionL10NKey()));
}

void WelcomeGiftClaimState::OnEnter(Shared<StateData> stateData) {
  BaseState::OnEnter(stateData);
  SetOpaque(false);
  const auto gift = stateData.As<WelcomeGiftClaimStateData>();
  // The picture is loaded through this state's own asset loader, which the data doesn't have.
  if (gift) gift->Show(GetAssetLoader(), _giftImage, _title, _description);
}

REGISTER(NoInternetState)
REGISTER(VideoErrorPopupState, &VideoErrorPopupState::ClosePopup)
REGISTER(WelcomeGiftClaimState)

}  // namespace Corvane::World
