/*
 * Declares a gate dialog with a simple layout and one for purchases, each with its own digit
 * input. The audio prompt is first tried when the transition in has ended, not on entering. The
 * back button, the x button and the background all leave through Close, each passing its own word
 * for how it was left.
 */
#pragma once

#include "game/presentation/dialogs/ParentalGateStateData.h"

namespace Corvane::World {

class AudioEventData;
class DigitInput;
class ParentalGateIapInfo;

/// Asks for a year of birth before anything that is for grown-ups. There is no limit on attempts.
class ParentalGateState : public BaseState {
 public:
  /// "None" unless it guards a purchase.
  Text GetIapId() const;
  Ref<DigitInput> GetActiveDigitInput() const;

 protected:
  void OnAwakeCallback() override;
  void OnEnter(Shared<StateData> stateData) override;
  void OnTransitionInCompleted() override { TryPlayAudioPrompt(); }
  void OnBackButtonPressed() override { Close("backButton"); }

 private:
  void ShowLayout(Ref<SceneObject> layout);
  void ShowOffer(const Shared<IapOfferData>& offer);
  void TryPlayAudioPrompt() const;
  void HandleBirthYearEntered(int year);
  void CloseParentalGateX() { Close("xButton"); }
  void CloseParentalGateBackground() { Close("backgroundButton"); }
  void ParentalGateSuccess();
  // The three exits above differ only in the word they pass, and none of them looks at the result.
  bool Close(const char* how);

  Ref<DigitInput> _simpleParentGateDigitInput;
  Ref<DigitInput> _iapParentalGateDigitInput;
  Ref<SceneObject> _simpleParentGate;
  Ref<SceneObject> _iapParentalGate;
  Ref<ParentalGateIapInfo> _parentalGateIapInfo;
  Ref<AudioEventData> _zibParentPrompt;
  int _audioPromptFailedAttemptsCount = 3;

  Shared<ParentalGateStateData> _gateData;
  int _failCountToPrompt = 0;
  bool _isClosing = false;

  // The gate data, the fail count and the closing flag are not part of this list.
  FIELDS(BaseState, _simpleParentGateDigitInput, _iapParentalGateDigitInput, _simpleParentGate, _iapParentalGate,
         _parentalGateIapInfo, _zibParentPrompt, _audioPromptFailedAttemptsCount)
};

}  // namespace Corvane::World
