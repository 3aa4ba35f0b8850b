/*
 * Asks for a year of birth before an action goes ahead, with or without an offer on show. OnEnter
 * takes the payload, which the other methods rely on, and picks the plain layout or the one with
 * the purchase. Either keypad reports to HandleBirthYearEntered: a compliant year closes the gate
 * and then calls _onSuccess, while another plays the keypad's fail animation and leaves the gate
 * open.
 */
#include "game/screens/gate/ParentalGateState.h"

#include "game/analytics/events/AppEvents.h"
#include "game/data/shop/IapOfferData.h"
#include "game/data/shop/IapOfferLocalData.h"
#include "game/data/shop/WorldIapPack.h"
#include "game/managers/ManagerSystem.h"
#include "game/managers/ParentalGateManager.h"
#include "game/managers/purchases/IapUtils.h"
#include "game/media/audio/AudioEventData.h"
#include "game/media/audio/AudioManager.h"
#include "game/platform/localization/LocalizationSettings.h"
#include "game/platform/localization/Localizer.h"
#include "game/platform/plugins/Publishing.h"
#include "game/screens/gate/DigitInput.h"
#include "game/screens/gate/ParentalGateIapInfo.h"

namespace Corvane::World {

void ParentalGateState::OnAwakeCallback() {
  for (const Ref<DigitInput>& keypad : {_simpleParentGateDigitInput, _iapParentalGateDigitInput}) {
    keypad->OnValidBirthYearEntered.Add(this, &ParentalGateState::HandleBirthYearEntered).Keep();
  }
}

void ParentalGateState::OnEnter(Shared<StateData> stateData) {
  BaseState::OnEnter(stateData);
  _gateData = stateData.As<ParentalGateStateData>();
  if (!_gateData) throw ArgumentError("Parental Gate State should be called with ParentalStateData passed");

  SetOpaque(false);
  _gateData->_offer ? ShowOffer(_gateData->_offer) : ShowLayout(_simpleParentGate);
}

void ParentalGateState::ShowLayout(Ref<SceneObject> layout) {
  _simpleParentGate->SetActive(layout == _simpleParentGate);
  _iapParentalGate->SetActive(layout == _iapParentalGate);
}

void ParentalGateState::ShowOffer(const Shared<IapOfferData>& offer) {
  ShowLayout(_iapParentalGate);

  Text price;
  bool isDiscounted = false;
  IapUtils::GetPriceData(offer, price, isDiscounted);
  // Null when there is no discount, which keeps the original price hidden in the panel.
  const Text originalPrice = isDiscounted ? offer->_formattedPrice : nullptr;
  const Ref<IapOfferLocalData> authored = offer->_worldIapPack->_iapOfferLocalData;
  // A subscription uses neither the offer's title nor its sprite, so it leaves before either is
  // loaded.
  if (authored->IsSubscription()) return _parentalGateIapInfo->SetupSubscription(price);

  const std::string name = Localizer::GetText(authored->_titleLocalizationKey);
  const Shared<IapOfferSpriteData> pictures = authored->_iapOfferSpriteData;
  const Ref<Sprite> sprite =
      pictures ? IapUtils::LoadIapCreativeSprite(GetAssetLoader(), pictures, IapCreativeSpriteType::Big) : nullptr;
  if (authored->IsBundle()) return _parentalGateIapInfo->SetupBundleIap(sprite, name, originalPrice, price);
  _parentalGateIapInfo->SetupSimpleIap(sprite, name, originalPrice, price);
}

Text ParentalGateState::GetIapId() const { return _gateData->_offer ? _gateData->_offer->_worldIapPack->Id : "None"; }

Ref<DigitInput> ParentalGateState::GetActiveDigitInput() const {
  // What is enabled tells which keypad is in use; the result is null if neither is.
  if (_simpleParentGateDigitInput->IsActiveAndEnabled()) return _simpleParentGateDigitInput;
  return _iapParentalGateDigitInput->IsActiveAndEnabled() ? _iapParentalGateDigitInput : nullptr;
}

void ParentalGateState::TryPlayAudioPrompt() const {
  if (!_gateData->_offer || Publishing::IsChina()) return;
  // The code must equal en exactly; a form with a region, such as en-GB, would play nothing.
  if (Localizer::GetSelectedLanguage()->GetLanguageCode() == "en") AudioManager::PlayOneShot(_zibParentPrompt);
}

void ParentalGateState::HandleBirthYearEntered(int year) {
  const bool isCompliant = ManagerSystem::Instance()->GetParentalGateManager()->IsYearOfBirthCompliant(year);
  // Posted for refused years as well as accepted ones, and before the gate can close.
  AddonPopupComplete::Create(_gateData->_openedFromScreenId, year, isCompliant ? "true" : "false").Post();
  if (isCompliant) return ParentalGateSuccess();

  const Ref<DigitInput> keypad = GetActiveDigitInput();
  // The digits stay in view while the animation plays and are cleared after it, which makes room
  // for the next try.
  keypad->PlayFailAnimation([keypad] { keypad->ClearEnteredDigits(); });
  // With a limit of 3, the third and sixth refusals reach the prompt. The count starts over even
  // if TryPlayAudioPrompt stays silent.
  if (++_failCountToPrompt < _audioPromptFailedAttemptsCount) return;
  TryPlayAudioPrompt();
  _failCountToPrompt = 0;
}

void ParentalGateState::ParentalGateSuccess() {
  const Ref<WorldIapPack> pack = _gateData->_offer ? _gateData->_offer->_worldIapPack : nullptr;
  // Close goes first and guards the callback, so _onSuccess does not run for a gate that is
  // already closing. Without an offer the callback gets a null pack.
  if (Close("passed")) _gateData->_onSuccess(pack, _gateData->_openedFromScreenId);
}

/// False when it is closing already.
bool ParentalGateState::Close(const char* how) {
  // The flag is set and its old value read in one step, so a repeated call posts no second event
  // and closes nothing.
  if (std::exchange(_isClosing, true)) return false;
  ParentalGateClose::Create(_gateData->_openedFromScreenId, GetIapId(), how).Post();
  CloseDialog4();
  return true;
}

REGISTER(ParentalGateState, &ParentalGateState::CloseParentalGateX, &ParentalGateState::CloseParentalGateBackground)

}  // namespace Corvane::World
