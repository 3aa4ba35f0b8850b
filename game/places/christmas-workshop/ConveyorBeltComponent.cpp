/*
 * Moves props along a belt and then through the air onto a shelf, one BeltMovement for each.
 * Landing on the belt, or lying there on load, adds a movement. Update passes it to Ride until the
 * belt's end is reached and to Lift from then on. Handing the prop to the shelf removes it from
 * the belt surface, and that event makes EndRide drop the movement. During Ride the stations are
 * told of each step and modify the prop once per pass. Nothing advances while the belt is not
 * operating.
 */
#include "game/places/christmas-workshop/ConveyorBeltComponent.h"

#include "engine/core/Clock.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/math/Math.h"
#include "engine/math/Random.h"
#include "game/Gameplay/covers/MudMachineVFXHolder.h"
#include "game/Gameplay/covers/VfxUtils.h"
#include "game/Gameplay/drops/GravityComponent.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/Gameplay/surfaces/SnapPoint.h"
#include "game/data/props/VfxCatalog.h"
#include "game/presentation/widgets/TimelineDirectorHelper.h"

namespace Corvane::World {

void ConveyorBeltComponent::OnInit(Shared<SavedProp>) {
  UntilDespawn(_beltSurface->OnChildLanded.Add(this, &ConveyorBeltComponent::StartRide));
  UntilDespawn(_beltSurface->OnChildRemoved.Add(this, &ConveyorBeltComponent::EndRide));
}

void ConveyorBeltComponent::OnPropLoaded() {
  // The movements are not among the FIELDS, so they are rebuilt from what lies on the belt. A prop
  // that was being lifted begins again with Ride.
  for (Ref<PropComponent> prop : _beltSurface->GetChildren()) StartRide(prop);
}

void ConveyorBeltComponent::StartRide(Ref<PropComponent> prop) {
  EndRide(prop);  // what is dropped again while it rides begins anew
  // The empty LiftTime marks the prop as still riding.
  _movements.push_back({prop, std::nullopt, {}});
}

void ConveyorBeltComponent::EndRide(Ref<PropComponent> prop) {
  std::erase_if(_movements, [&](const BeltMovement& movement) { return movement.Prop == prop; });
  // The stations forget it too, so that they act on it again if it comes back.
  for (const Ref<ConveyorBeltPropModifierComponent>& station : _propModifiers) station->Forget(prop);
}

void ConveyorBeltComponent::Update() {
  if (!_operating) return;
  // The shelf takes a prop off the belt, which ends its ride.
  for (size_t i = _movements.size(); i-- > 0;) {
    BeltMovement& movement = _movements[i];
    // This asks whether LiftTime is present, not whether it differs from 0, so a lift that has
    // just begun with 0 seconds does go to Lift.
    movement.LiftTime ? Lift(movement, Clock::GetDeltaTime()) : Ride(movement, Clock::GetDeltaTime());
  }
}

void ConveyorBeltComponent::Ride(BeltMovement& movement, float deltaTime) {
  const Ref<PropComponent> prop = movement.Prop;
  const Vector3 before = prop->GetTransform()->GetPosition();
  const Vector2 end = _beltSurfaceSnapLine->GetStartEndPositions().End;
  // MoveTowards stops exactly at the end instead of passing it, which is why the comparison below
  // can test for equality.
  const Vector2 after = MoveTowards(Vector2(before), end, _toEndPositionMovementSpeed * deltaTime);
  prop->GetTransform()->SetPosition(Vector3(after, before.z));
  if (after == end) {
    // From the next frame on Update calls Lift for this prop. The place is chosen once, here, and
    // stays fixed during the lift.
    movement.LiftTime = 0;
    movement.PlaceOnShelf = MakeRoomOnShelf();
    return;
  }
  for (const Ref<ConveyorBeltPropModifierComponent>& station : _propModifiers) {
    station->UpdateDetectionAreaPresence(prop, before.x, after.x);
  }
}

void ConveyorBeltComponent::Lift(BeltMovement& movement, float deltaTime) {
  const Ref<PropComponent> prop = movement.Prop;
  *movement.LiftTime += deltaTime;
  // The part of the lift that is over: 0.5 seconds of a duration of 2 give 0.25. It can pass 1 in
  // the last frame.
  const float part = *movement.LiftTime / _endToShelfPointMovementDuration;
  const Vector2 end = _beltSurfaceSnapLine->GetStartEndPositions().End;
  const Vector2 shelf = movement.PlaceOnShelf;
  // Clamped, so the curve can't carry the prop beyond the shelf place or back behind the belt's
  // end. The height from the other curve is added on top, unclamped.
  const float way = Clamp01(_endToShelfPointMovementXInterpolationCurve.Evaluate(part));
  const Vector2 place = end + (shelf - end) * way + Vector2(0, _endToShelfPointMovementYOffsetCurve.Evaluate(part));
  prop->GetTransform()->SetPosition(Vector3(place, 0));
  // Must stay the last statement: it leads to EndRide, which erases this movement and leaves the
  // reference dangling.
  if (part >= 1) _shelfSurfaceSnapLine->ForceAddChildWithoutFalling(prop);
}

/// The emptiest of both ends and the middle. When none is empty, what stands there longest falls down.
Vector2 ConveyorBeltComponent::MakeRoomOnShelf() {
  const auto [start, end] = _shelfSurfaceSnapLine->GetStartEndPositions();
  // The three places are half a line apart, so a quarter is half the gap between neighbours. On a
  // line of length 8, a place needs more than 2 units to the nearest toy.
  const float needed = _shelfSurfaceSnapLine->GetLineLength() / 4;
  Vector2 emptiest;
  // Below any possible distance, so the first place is always taken as a start.
  float most = -1;
  for (const Vector3& place : {end, start, (start + end) * 0.5f}) {
    float room = std::numeric_limits<float>::max();
    for (Ref<PropComponent> toy : _shelfSurfaceSnapLine->GetChildren()) {
      room = std::min(room, std::abs(toy->GetTransform()->GetPosition().x - place.x));
    }
    for (const BeltMovement& other : _movements) {
      // Places that lifted props are heading for count as occupied. An empty LiftTime compares as
      // less than 0, so props still riding are left out, and so is the one asking, whose time is
      // exactly 0.
      if (other.LiftTime > 0) room = std::min(room, std::abs(other.PlaceOnShelf.x - place.x));
    }
    // A tie keeps the earlier place. With ends at 0 and 8, an empty shelf gives 8, the next toy
    // gets 0 and the third 4. After that each place has a room of 0 and a toy has to fall.
    if (room <= most) continue;
    most = room;
    emptiest = place;
  }
  // With no toy on the shelf there is nothing to push down, however crowded it is with props on
  // their way.
  if (most > needed || _shelfSurfaceSnapLine->GetChildren().IsEmpty()) return emptiest;

  const Ref<PropComponent> oldest = _shelfSurfaceSnapLine->GetChildren()[0];
  // Read before the fall, which takes the toy away from the place that is to be reused.
  const Vector2 place = oldest->GetTransform()->GetPosition();
  // The condition rules out this belt's own prop as a landing place, so the fallen toy doesn't
  // start another ride.
  oldest->GetGravityComponent()->FallToSurfaceFromPoint(
      true, [this](Ref<PropComponent> below) { return below != GetProp(); });
  return place;
}

void ConveyorBeltPropModifierComponent::UpdateDetectionAreaPresence(Ref<PropComponent> prop, float xBefore,
                                                                    float xAfter) {
  const float middle = GetTransform()->GetPosition().x;
  const float reach = _detectionAreaWidth / 2;
  // Tests the whole stretch covered in this step, so a fast prop can't skip the area. With the
  // middle at 5 and a width of 2, the area is 4 to 6, and a step from 3.5 to 6.5 still counts.
  // Outside it the prop is forgotten.
  if (std::max(xBefore, xAfter) < middle - reach || std::min(xBefore, xAfter) > middle + reach) return Forget(prop);
  // Already handled on this pass. This check is what limits the station to one modification.
  if (_propsInDetectionArea.Contains(prop)) return;

  _propsInDetectionArea.Add(prop);
  _applyAnimationHelper->PlayFromStart();
  CommitModification(prop);
}

/// A plain wooden toy, which can be coloured once.
class ChristmasColorizableComponent : public PropTag {
 public:
  void Colorize() {
    // Does nothing without a coloured state, and doesn't enter it a second time.
    if (_coloredState && !_stateMachine->IsCurrentState(_coloredState)) _stateMachine->EnterState(_coloredState);
  }

 private:
  Ref<StateMachineComponent> _stateMachine;
  Ref<StateComponent> _coloredState;

  FIELDS(PropTag, _stateMachine, _coloredState)
};

class ConveyorBeltColorModifierComponent : public ConveyorBeltPropModifierComponent {
  void CommitModification(Ref<PropComponent> prop) override {
    // Props without the tag pass through unchanged.
    if (const auto toy = prop->GetTag<ChristmasColorizableComponent>()) toy->Colorize();
  }

  FIELDS(ConveyorBeltPropModifierComponent)
};

class DisplayColorVfxPair : public Record {
 public:
  Color GetDisplayColor() const { return _displayColor; }
  Ref<VfxCatalogEntry> GetVfxCatalogEntry() const { return _vfxCatalogEntry; }

 private:
  Color _displayColor{1, 1, 1, 1};
  Ref<VfxCatalogEntry> _vfxCatalogEntry;

  FIELDS(Record, _displayColor, _vfxCatalogEntry)
};

/// Lays one of several effects on the toys. The first is chosen by chance.
class ConveyorBeltVfxModifierComponent : public ConveyorBeltPropModifierComponent {
 public:
  // Goes round the list: with three effects, index 2 is followed by 0. The list must not be empty.
  void SelectNextVfx() { SelectVfx((_selectedVfxIndex + 1) % _vfx.Count()); }

 protected:
  void OnInit(Shared<SavedProp>) override { SelectVfx(Random::Below(_vfx.Count())); }

  void CommitModification(Ref<PropComponent> prop) override {
    const Ref<VfxCatalogEntry> entry = _vfx[_selectedVfxIndex].GetVfxCatalogEntry();
    Ref<MudMachineVFXHolder> holder;
    AssetReference prefabReference;
    // Fills in both holder and prefabReference. Without a holder the prop is left as it is.
    VfxUtils::GetHolderPrefabReferenceForEntry(entry, prop, holder, prefabReference);
    if (!holder) return;
    holder->ApplyVfx(entry, prop, prefabReference, /*triggeredByUser=*/true, /*instant=*/false,
                     /*reapplyIfAlreadyActive=*/true);
  }

 private:
  // The only place where the index changes, so the icon's colour always matches the effect that
  // will be applied.
  void SelectVfx(int index) {
    _selectedVfxIndex = index;
    _icon->SetColor(_vfx[index].GetDisplayColor());
  }

  Ref<SpriteRenderer> _icon;
  List<DisplayColorVfxPair> _vfx;

  int _selectedVfxIndex = 0;

  FIELDS(ConveyorBeltPropModifierComponent, _icon, _vfx)
};

REGISTER(ConveyorBeltComponent, &ConveyorBeltComponent::StartOperating, &ConveyorBeltComponent::StopOperating)
REGISTER(ConveyorBeltPropModifierComponent)
REGISTER(ChristmasColorizableComponent, &ChristmasColorizableComponent::Colorize)
REGISTER(ConveyorBeltColorModifierComponent)
REGISTER(DisplayColorVfxPair)
REGISTER(ConveyorBeltVfxModifierComponent, &ConveyorBeltVfxModifierComponent::SelectNextVfx)

}  // namespace Corvane::World
