/*
 * Lets a prop be dragged, dropped onto the board or floor beneath it, and found there again in the
 * next run. FindLanding decides where the toy would come down; Started puts it there at once,
 * while Released starts a fall that Update carries on frame by frame. The landing height is shared
 * by the fall, the shadow and the drawing order, so it is kept fresh while the toy is held.
 */
#include "game/showroom/Toy.h"

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/device/EnginePreferences.h"
#include "engine/graphics/Sprite.h"
#include "engine/json/JsonValue.h"
#include "engine/math/Math.h"
#include "engine/run/ObjectTree.h"
#include "engine/scene/Transform.h"

namespace Corvane::Showroom {
namespace {

constexpr float ToyGravity = 60;   // units per second squared
constexpr float ToyStepUp = 0.3f;  // a toy that is let go so far below a board still gets onto it
constexpr float ToyBounceSeconds = 0.4f;
constexpr int HeldToyOrder = 100'000;

const ObjectTreeDetail toyTreeDetail([](Ref<SceneObject> object, JsonValue& line) {
  const Ref<Toy> toy = object->GetComponent<Toy>();
  if (toy && toy->GetSurface()) line.Set("restsOn", toy->GetSurface()->GetOwner()->GetPath());
});

}  // namespace

// Belongs before Started, which copies the prop's box and gathers its pictures once; a later
// change would leave both stale.
void Toy::SetProp(Ref<Transform> prop) {
  DestroyNow(_prop->GetOwner());
  _prop = prop;
  _prop->SetParent(GetTransform(), Keep::LocalValues);
  _prop->SetAsFirstSibling();
}

void Toy::FitToProp() {
  const Ref<BoxCollider> box = _prop->RequireComponent<BoxCollider>();
  // The toy's own box takes over the measures, so the prop's box must not answer touches or rays
  // beside it.
  box->SetEnabled(false);
  RequireComponent<BoxCollider>()->SetOffset(box->GetOffset());
  RequireComponent<BoxCollider>()->SetSize(box->GetSize());
  _shadow->GetTransform()->SetLocalScale(Vector3(box->GetSize().x / _shadow->GetSprite()->GetSize().x));

  _pictures = _prop->GetComponentsInChildren<SpriteRenderer>();
  for (const Ref<SpriteRenderer>& picture : _pictures) picture->SetSortingLayer(_shadow->GetSortingLayer());
}

void Toy::Started() {
  FitToProp();

  const Vector3 authored = GetTransform()->GetPosition();
  // Without a saved place the authored one is used. Either way the toy is then set on whatever
  // lies below, so it also fits boards that have moved since.
  MoveTo({EnginePreferences::GetFloat(GetPreferenceKey('x'), authored.x),
          EnginePreferences::GetFloat(GetPreferenceKey('y'), authored.y)});
  const RayHit landing = FindLanding();
  _surface = landing.Collider;
  _landingY = landing.Point.y;
  MoveTo(landing.Point);
}

void Toy::Update() {
  Draggable::Update();
  if (IsHeld()) {
    // The surface is left as it was until the release; just the height follows the drag.
    _landingY = FindLanding().Point.y;
  } else if (_isFalling) {
    Fall();
  }
  ShowBounce();
  ShowDepth();
}

void Toy::Released() {
  const RayHit landing = FindLanding();
  _surface = landing.Collider;
  _landingY = landing.Point.y;
  _isFalling = true;
  _fallSpeed = 0;
  // The highest sibling index puts this toy in front of the others on its board, as ShowDepth
  // reads it.
  GetTransform()->SetAsLastSibling();

  // Kept now, in case the program ends before it lands.
  if (_isRemembered) {
    EnginePreferences::SetFloat(GetPreferenceKey('x'), landing.Point.x);
    EnginePreferences::SetFloat(GetPreferenceKey('y'), landing.Point.y);
  }
  Draggable::Released();
}

RayHit Toy::FindLanding() const {
  const Vector2 foot = GetTransform()->GetPosition();
  const List<RayHit> hits;
  // Starts 0.3 above the foot: with the foot at 1.0, a board whose edge is at 1.2 still catches
  // the toy, which then moves up to it.
  Queries::RayCast(foot + Vector2(0, ToyStepUp), {0, -1}, Infinity, {}, hits);
  for (const RayHit& hit : hits) {
    // Boards and floors have to be triggers to be landed on.
    if (!hit.Collider->IsTrigger()) continue;

    // A board is met at its upper edge; the floor is deep, and a toy stands anywhere on it.
    const bool isDeep = hit.Collider->GetBounds().GetSize().y > ToyStepUp;
    if (!isDeep) return {hit.Collider, {foot.x, hit.Collider->GetBounds().GetMax().y}};
    if (hit.Collider->Contains(foot)) return {hit.Collider, foot};
    if (hit.Distance > 0) return hit;
  }
  // With nothing below, the toy stays where it was let go and has no surface.
  return {nullptr, foot};
}

void Toy::Fall() {
  _fallSpeed += ToyGravity * Clock::GetDeltaTime();
  const Vector2 foot = GetTransform()->GetPosition();
  // Stops exactly at the landing height, which lets the comparison below be exact. It also moves
  // upwards if the board's edge is above the foot.
  const float y = MoveTowards(foot.y, _landingY, _fallSpeed * Clock::GetDeltaTime());
  MoveTo({foot.x, y});
  if (y != _landingY) return;

  _isFalling = false;
  _bounceLeft = 1;
  OnLanded.Raise();
}

void Toy::ShowBounce() {
  // Two hops, the second one lower; squashed whenever it meets the ground.
  _bounceLeft = MoveTowards(_bounceLeft, 0, Clock::GetDeltaTime() / ToyBounceSeconds);
  // As _bounceLeft runs from 1 to 0, the hop peaks at 0.75 and 0.25, with heights of 0.75 and 0.25
  // of _bounceHeight.
  const float hop = std::abs(std::sin(2 * Pi * _bounceLeft));
  const float squash = 0.18f * _bounceLeft * (1 - hop);
  _prop->SetLocalPosition({0, hop * _bounceLeft * _bounceHeight, 0});
  // Sets the prop's own scale each frame, so a lasting size belongs on the toy's transform.
  _prop->SetLocalScale({1 + squash, 1 - squash, 1});
}

void Toy::ShowDepth() {
  const Vector3 foot = GetTransform()->GetPosition();
  // What stands lower is nearer; on one board, the toy that came last.
  const int restingOrder = RoundToInt(-_landingY * 100) * 100 + 2 * GetTransform()->GetSiblingIndex();
  // At a height of -2.5 the order is 25000 plus twice the sibling index; the step of two leaves
  // room for each toy's shadow just beneath it.
  for (const Ref<SpriteRenderer>& picture : _pictures) picture->SetSortingOrder(IsHeld() ? HeldToyOrder : restingOrder);
  _shadow->SetSortingOrder(restingOrder - 1);
  _shadow->GetTransform()->SetPosition({foot.x, _landingY + 0.04f, foot.z});
  // The shadow fades with height, from full at the ground to half at 3 units.
  _shadow->SetColor(Color::White.WithAlpha(Lerp(1, 0.5f, (foot.y - _landingY) / 3)));
}

// Renaming or moving the object in the tree changes the key, and the saved place is no longer
// found.
std::string Toy::GetPreferenceKey(char axis) const { return Format("{0}.{1}", GetOwner()->GetPath(), axis); }

REGISTER(Toy)

}  // namespace Corvane::Showroom
