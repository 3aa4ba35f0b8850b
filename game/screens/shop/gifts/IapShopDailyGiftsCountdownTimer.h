#pragma once

#include "engine/core/DateTime.h"
#include "engine/scene/Component.h"
#include "game/util/SimpleTimer.h"

namespace Engine {
class Label;
}  // namespace Engine

namespace Corvane::World {

/// The time until the next gift, by itself. Its view is hidden while a gift waits, and when none is left.
class IapShopDailyGiftsCountdownTimer : public Component {
 public:
  void UpdateTimerText(TimeSpan remaining);

 protected:
  void Created() override;
  void FixedUpdate() override;

 private:
  void Tick();

  Ref<Label> _countdownText;
  Ref<SceneObject> _timerView;

  SimpleTimer _tickTimer;
  Connection _ticked;

  FIELDS(Component, _countdownText, _timerView)
};

}  // namespace Corvane::World
