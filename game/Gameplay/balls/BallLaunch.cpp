/*
 * Moves a ball along a Bezier path at a speed that drag lowers, and tells of bounces and of the
 * end. The constructor measures the path once into a table of running lengths. UpdateTime turns
 * the distance travelled into a part of that length, and EvaluatePosition finds the arc and the
 * point for it in the table. IsAlive rests on the movement measured by the last update, so the end
 * shows only after one.
 */
#include "game/Gameplay/balls/BallLaunch.h"

#include <algorithm>

#include "engine/math/Math.h"
#include "game/Gameplay/characters/actions/BallLaunchExecutionHandle.h"
#include "game/Gameplay/props/PropComponent.h"
#include "game/data/actions/BallLaunchCharacterAction.h"

namespace Corvane::World {

// The begin is read before the spline is moved into its field, and the end from that field
// afterwards: the order of the fields in the header matters.
BallLaunch::BallLaunch(Shared<World::BallLaunchExecutionHandle> launchExecutionHandle, Ref<PropComponent> ballProp,
                       Spline spline, float maxLife, bool shouldReturn)
    : BallLaunchExecutionHandle(launchExecutionHandle),
      ShouldReturn(shouldReturn),
      BallProp(ballProp),
      BeginPosition(GetElementAtIndex(spline, 0).Position),
      _spline(std::move(spline)),
      _lengths{0},
      _endPosition(_spline.back().Position),
      _maxLife(maxLife),
      _speed(launchExecutionHandle->GetBallLaunchCharacterAction()->GetSpeed()) {
  Vector3 last = BeginPosition;
  for (size_t arc = 0; arc + 1 < _spline.size(); ++arc) {
    for (int step = 1; step <= StepsPerArc; ++step) {
      const Vector3 point = _spline[arc].Towards(_spline[arc + 1], static_cast<float>(step) / StepsPerArc);
      _lengths.push_back(_lengths.back() + glm::distance(std::exchange(last, point), point));
    }
  }
}

const BezierKnot& BallLaunch::GetElementAtIndex(const Spline& knots, int index) {
  if (index < 0 || index >= std::ssize(knots)) throw OutOfRangeError("Given index is out of bounds of the sequence.");
  return knots[index];
}

bool BallLaunch::IsAlive() const { return _totalTime == 0 || (EffectiveSpeed > 0.01f && _totalTime < _maxLife); }

// A time of 0 would count as not yet begun.
void BallLaunch::Terminate() { _totalTime = std::max(_totalTime, _maxLife); }

void BallLaunch::UpdateTime(float deltaTime) {
  BounceDetected = false;
  if (!IsAlive() || deltaTime <= 0) return;

  _distanceTravelled += _speed * deltaTime;
  _speed = std::max(0.0f, _speed - BallLaunchExecutionHandle->GetBallLaunchCharacterAction()->GetDrag() * deltaTime);
  _totalTime += deltaTime;

  // Progress is measured against the straight line, not the path. With 10 units straight and 14
  // along the arcs, 5 units travelled are half the path, so the ball really covers 7.
  const float straightDistance = glm::distance(BeginPosition, _endPosition);
  int curveIndex = -1;
  const Vector3 position =
      EvaluatePosition(straightDistance > 0 ? _distanceTravelled / straightDistance : 1, curveIndex);
  BounceDetected = std::exchange(_previousCurveIndex, curveIndex) != curveIndex;

  const Ref<Transform> ball = BallProp->GetTransform();
  EffectiveSpeed = glm::distance(ball->GetPosition(), position) / deltaTime;
  ball->SetPosition(position);
}

Vector3 BallLaunch::EvaluatePosition(float t, int& curveIndex) const {
  curveIndex = 0;
  if (_lengths.back() <= 0) return BeginPosition;

  const float length = Clamp01(t) * _lengths.back();
  // The first and last entries are left out of the search, so a step always has an entry on both
  // sides. With 16 steps an arc, a hit at entry 17 gives step 16, the first of arc 1; a hit at
  // entry 16 still belongs to arc 0.
  const auto stepEnd = std::lower_bound(_lengths.begin() + 1, _lengths.end() - 1, length);
  const int step = static_cast<int>(stepEnd - _lengths.begin()) - 1;
  const float withinArc = static_cast<float>(step % StepsPerArc) + InverseLerp(_lengths[step], *stepEnd, length);
  curveIndex = step / StepsPerArc;
  return _spline[curveIndex].Towards(_spline[curveIndex + 1], withinArc / StepsPerArc);
}

}  // namespace Corvane::World
