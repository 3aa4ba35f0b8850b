#pragma once

#include <string>

#include "engine/core/Task.h"
#include "native/screens/PhoneScreen.h"

namespace Engine {
class Label;
class RectTransform;
}  // namespace Engine

namespace Native {

/// What stands for a full-screen ad: a picture, and a bar that fills. It closes itself when the bar is full, and
/// earlier by `tap PhoneAdClose`.
class PhoneAd : public PhoneScreen {
 public:
  /// Ends with whether it was watched to its end.
  static Task<bool> Play(const std::string& notice, float seconds, bool isRewarded);

 protected:
  void Update() override;
  void BackPressed() override { Close(false); }

 private:
  void Close(bool wasWatched);

  Ref<Label> _notice;
  Ref<RectTransform> _barFill;
  Ref<SceneObject> _reward;

  float _seconds = 0;
  float _shownSeconds = 0;
  TaskSource<bool> _end;

  FIELDS(PhoneScreen, _notice, _barFill, _reward)
};

}  // namespace Native
