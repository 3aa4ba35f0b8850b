#include "engine/graphics/LineRenderer.h"
#include "engine/math/Bezier.h"
#include "engine/math/Math.h"
#include "game/Gameplay/props/PropTag.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/GlobalPropTagCollection.h"

namespace Corvane::World {

/// Draws the hose from a tool to its reel, which is another prop. Without that there is none.
class HoseComponent : public PropTag {
 protected:
  void Created() override { _lineRenderer->SetPointCount(PointCount); }

  void LateUpdate() override {
    if (!_reel) _reel = FindReel();
    _lineRenderer->SetEnabled(static_cast<bool>(_reel));
    if (_reel) Hang(_reel->GetTransform()->GetPosition(), GetTransform()->GetPosition());
  }

 private:
  static constexpr int PointCount = 30;

  Ref<PropTag> FindReel() const {
    List<Ref<PropTag>> tags;
    if (!GetGameplaySession()) return nullptr;
    GetGameplaySession()->GetGlobalPropTagCollection()->TryGetPropTagsById(_reelTagId, tags);
    return tags.IsNullOrEmpty() ? nullptr : tags.First();
  }

  /// It leaves both ends downwards, and is the tighter the farther the tool is away. Past a tool that hangs right below
  /// the reel it bows out to the right.
  void Hang(Vector3 from, Vector3 to) const {
    const Vector3 sag(0, std::max(_slack - distance(from, to), _slack * 0.2f), 0);
    const Vector3 bow(std::max(_slack * 0.4f - std::abs(to.x - from.x), 0.0f), 0, 0);
    for (int i = 0; i < PointCount; ++i) {
      const float t = static_cast<float>(i) / (PointCount - 1);
      _lineRenderer->SetPoint(i, GetBezierPoint(from, from - sag + bow, to - sag, to, t));
    }
  }

  Ref<LineRenderer> _lineRenderer;
  std::string _reelTagId;  // of any tag at the reel's mouth
  float _slack = 3;        // units

  Ref<PropTag> _reel;

  FIELDS(PropTag, _lineRenderer, _reelTagId, _slack)
};

REGISTER(HoseComponent)

}  // namespace Corvane::World
