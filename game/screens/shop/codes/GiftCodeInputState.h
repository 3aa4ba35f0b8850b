#pragma once

#include "engine/math/Curve.h"
#include "game/presentation/BaseState.h"

namespace Engine {
class InputField;
}

namespace Corvane::Enterprise {
struct Coupon;
}

namespace Corvane::World {

class TransformTweenerComponent;

/// Takes a gift code: that of a limited-time gift, or one that the backend knows.
class GiftCodeInputState : public BaseState {
 protected:
  void OnEnter(Shared<StateData> stateData) override;
  void OnExit() override;
  void OnTransitionInCompleted() override;
  void OnTransitionOutStarted() override;
  void OnBackButtonPressed() override { Exit(); }

 private:
  enum class Outcome { Valid, Unknown, AlreadyOwned, NeedsNewerVersion, Unavailable, NoInternet };
  using Dialog = Ref<GiftCodeInputState>;

  // The backend's answers. What they grant and report doesn't depend on the dialog, which may be gone by then.
  /// Whether the code counts as used.
  static bool OnGiftCodeFinish(Dialog dialog, const Shared<Coupon>& coupon);
  static void OnGiftCodeCancel(Dialog dialog, const Text& code) { Refuse(dialog, Outcome::Unavailable, code); }
  static void OnGiftCodeError(Dialog dialog, const Text& code) { Refuse(dialog, Outcome::Unknown, code); }
  static Task<> ShowClaimed(Shared<StateData> gift);
  static Ref<BaseState> FindOpener();
  static void Refuse(Dialog dialog, Outcome outcome, const Text& input);
  static void PostRedeemEvent(Outcome outcome, const Text& input);
  static bool IsOpen(Dialog dialog) { return dialog && dialog->_isOpen; }

  void OnRedeemPressed();
  void OnInputTextChanged() { ShowAlert(false); }
  void Exit() { CloseDialog4(); }

  void FillInUnclaimedCode();
  /// What is typed replaces the code that may be there already.
  void BeginTyping();
  /// False for a code that is no limited-time gift's.
  bool TryRedeemLimitedTimeGift(const Text& code);
  void SetIsWaiting(bool isWaiting);
  void Alert(Outcome outcome);
  void ShowAlert(bool isShown);

  Ref<InputField> _inputField;
  Ref<SceneObject> _alert;
  Ref<SceneObject> _invalidCodeText;
  Ref<SceneObject> _contentOwnedText;
  Ref<SceneObject> _newerVersionText;
  Ref<SceneObject> _errorText;
  Ref<SceneObject> _redeemButton;
  Ref<SceneObject> _waitingWheel;  // in place of the button while the backend is asked
  Ref<SceneObject> _normalBorder;
  Ref<SceneObject> _alertBorder;
  Ref<TransformTweenerComponent> _tweener;
  float _shakeDuration = 0.5f;
  float _shakeOffset = 0.5f;        // world units to the right, where the curve is 1
  Curve _alertShakeAnimationCurve;  // ends at 0

  bool _isOpen = false;
  bool _isWaiting = false;
  Connection _submitted;
  Connection _textChanged;

  FIELDS(BaseState, _inputField, _alert, _invalidCodeText, _contentOwnedText, _newerVersionText, _errorText,
         _redeemButton, _waitingWheel, _normalBorder, _alertBorder, _tweener, _shakeDuration, _shakeOffset,
         _alertShakeAnimationCurve)
};

}  // namespace Corvane::World
