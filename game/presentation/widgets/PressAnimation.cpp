/*
 * Scales a transform along a press or a release curve as a timer, ticked by the owner, reports its
 * progress. Initialize picks the curves and hooks up the timer, so it must come before Play.
 */
#include "game/presentation/widgets/PressAnimation.h"

#include "engine/scene/Transform.h"
#include "game/data/catalog/AnimationCurveCatalog.h"
#include "game/data/config/ApplicationConfig.h"

namespace Corvane::World {

void PressAnimation::Initialize(Component* button, Ref<Transform> scaled, Ref<AnimationCurveCatalogEntry> pressCurve,
                                Ref<AnimationCurveCatalogEntry> releaseCurve) {
  const auto choose = [](Ref<AnimationCurveCatalogEntry> own, const char* id) {
    return own ? own : ApplicationConfig::Instance()->GetAnimationCurveCatalog()->GetEntry(id);
  };
  _pressCurve = choose(pressCurve, DefaultPressCurveEntryId);
  _releaseCurve = choose(releaseCurve, DefaultReleaseCurveEntryId);
  _scaled = scaled;
  _timer.OnUpdate
      .Add(button,
           [this](float progress) {
             // The flag is read at each tick, so Play need only set it and restart the timer to
             // change curves.
             _scaled->SetLocalScale(Vector3((_isPressed ? _pressCurve : _releaseCurve)->Evaluate(progress)));
           })
      .Keep();
}

void PressAnimation::Play(bool isPressed) {
  _isPressed = isPressed;
  _timer.Start(Duration, false);
}

void PressAnimation::Stop() {
  _timer.Stop();
  // Stop may come before Initialize, when there is no transform to reset.
  if (_scaled) _scaled->SetLocalScale(Vector3(1));
}

}  // namespace Corvane::World
