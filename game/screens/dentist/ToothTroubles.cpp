/*
 * Runs the holes and the stuck food of a tooth, both of which add up work until a limit is
 * reached. A hole keeps what has been filled, and its filling grows with the share done. Food
 * loses progress in frames without work, so it has to be worked on steadily. Both size their
 * collider from the sprite they show, so the touch area follows the picture.
 */
#include "game/screens/dentist/ToothTroubles.h"

#include "engine/core/Clock.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/math/Random.h"
#include "engine/queries/Collider.h"
#include "engine/scene/Transform.h"
#include "game/media/timeline/ITimelineDirector.h"
#include "game/presentation/widgets/TimelineDirectorHelper.h"
#include "game/util/CollectionExtensions.h"

namespace Corvane::World {

static void ShowToothTrouble(Ref<SpriteRenderer> renderer, Ref<BoxCollider> collider, Ref<Sprite> sprite) {
  renderer->SetSprite(sprite);
  collider->SetSize(sprite->GetSize());
  // Moves the box from the pivot to the sprite's middle: a pivot of (0.5, 0) and a size of (2, 4)
  // give an offset of (0, 2).
  collider->SetOffset((Vector2(0.5f) - sprite->GetPivot()) * sprite->GetSize());
}

void Cavity::Open() {
  // One index serves both lists, so the fill sprites must be as many as the cavity sprites and in
  // the same order.
  const int shape = Random::Below(_cavitySprites.Count());
  ShowToothTrouble(_mainRenderer, _interactionCollider, _cavitySprites[shape]);
  _fillRenderer->SetSprite(_fillSprites[shape]);
  _fillAmount = 0;
  ShowFilling();
}

void Cavity::Fill(float amount) {
  // A full hole stops here, which keeps the completion timeline from starting again.
  if (IsFilled()) return;
  _fillAmount = std::min(_amountToFill, _fillAmount + amount);
  ShowFilling();
  if (IsFilled()) _fillCompleteTimeline->PlayFromStart();
}

void Cavity::ShowFilling() const {
  const float part = _fillAmount / _amountToFill;
  _fillRenderer->GetTransform()->SetLocalScale({part, part, 1});
}

void Cavity::PlaySpawnAnimation() const { _spawnTimeline->PlayFromStart(); }

void Food::Initialize(const ReadOnlyList<Ref<Sprite>>& sprites) {
  ShowToothTrouble(_mainRenderer, _interactionCollider,
                   CollectionExtensions::RandomElement(sprites.IsEmpty() ? _foodSprites : sprites));
}

bool Food::TryRemove(float amount) {
  // Further calls still report success, but neither restart the timeline nor register a second
  // handler.
  if (_isRemoved) return true;
  _isWorkedOn = true;
  _timeSpent += amount;
  if (_timeSpent < _timeToRemove) {
    _wobbleTimeline->PlayFromStartIfStopped();
    return false;
  }
  _isRemoved = true;
  _wobbleTimeline->Stop();
  _removedTimeline->PlayFromStart();
  _removedTimeline
      ->RegisterPlayerCompletedHandler([food = GetOwner()](const Shared<ITimelineDirector>&) { Destroy(food); })
      .Keep();
  return true;
}

void Food::LateUpdate() {
  // Reading the flag also clears it, so work counts for one frame only. After that, 1.5 seconds of
  // progress falls to 1.0 over half a second of rest.
  if (_isRemoved || std::exchange(_isWorkedOn, false)) return;
  _timeSpent = std::max(0.0f, _timeSpent - Clock::GetDeltaTime());
  if (!_wobbleTimeline->GetHasCompleted()) _wobbleTimeline->Stop();
}

REGISTER(Cavity)
REGISTER(Food)

}  // namespace Corvane::World
