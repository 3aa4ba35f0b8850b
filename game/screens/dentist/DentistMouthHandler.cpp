/*
 * Spawns the rows of teeth of a mouth along a curve, gives them their sprites and checks in each
 * frame whether all of them are well. A row places its teeth when it is initialised, and the mouth
 * sets them up when it is initialised itself; on replacement a row does both at once. The mouth
 * keeps no list of teeth but collects them from its rows whenever it needs them, so it also
 * reaches those that have just been replaced.
 */
#include "game/screens/dentist/DentistMouthHandler.h"

#include "engine/graphics/Sprite.h"
#include "engine/math/Curve.h"
#include "engine/queries/Collider.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/presentation/widgets/TimelineDirectorHelper.h"
#include "game/screens/dentist/Tooth.h"

namespace Corvane::World {

/// A row of teeth along a curve, which bends alike to both sides.
class TeethPlacement : public PropTag {
 public:
  const ReadOnlyList<Ref<Tooth>>& GetTeeth() const { return _teeth; }

  void ReplaceTeeth() {
    for (const Ref<Tooth>& tooth : _teeth) GetPropLifeTimeUtils()->Despawn(tooth->GetProp());
    // Build appends, and SetUpTeeth pairs teeth with sprites by index, so entries left here would
    // shift the pairs. The numbers in the names start again at 1 as well.
    _teeth.Clear();
    Build();
    SetUpTeeth();
  }

  void SetUpTeeth() const {
    for (int i = 0; i < _teeth.Count(); ++i) _teeth[i]->Initialize(_toothSprites[i]);
  }

 protected:
  void OnInit(Shared<SavedProp>) override { Build(); }

 private:
  void Build() {
    for (int i = 0; i < _toothSprites.Count(); ++i) Place(i / static_cast<float>(_toothSprites.Count() - 1));
    SetTangents();
  }

  /// From 0, the left end, to 1.
  void Place(float way) {
    // Measuring from the nearer end makes both halves alike: five teeth have the ways 0, 0.25,
    // 0.5, 0.75 and 1, and read the curve at 0, 0.25, 0.5, 0.25 and 0. With a width of 4 they
    // stand at x = -2, -1, 0, 1 and 2.
    const float fromEnd = 0.5f - std::abs(way - 0.5f);
    const Vector3 place((way - 0.5f) * _teethWidth, _teethPlacementCurve.Evaluate(fromEnd), 0);
    const Ref<PropComponent> prop = GetPropLifeTimeUtils()->Spawn(_toothTemplate);
    _toothContainer->ForceAddChild(prop, GetTransform()->GetPosition() + _offset + place, /*animate=*/false);
    prop->GetTransform()->SetEulerAngles({0, 0, _zRotation});
    _teeth.Add(prop->GetTag<Tooth>());
    prop->GetOwner()->SetName(GetName() + std::to_string(_teeth.Count()));  // for scripts: "Upper1"
  }

  void SetTangents() const {
    const int last = _teeth.Count() - 1;
    const auto placeOf = [&](int number) {
      return _teeth[std::clamp(number, 0, last)]->GetProp()->GetTransform()->GetPosition();
    };
    // Runs after all teeth are placed, as each takes the direction from its left neighbour to its
    // right one. At either end the clamp puts the tooth itself in the place of the missing
    // neighbour.
    for (int i = 0; i <= last; ++i) _teeth[i]->SetPlacementTangent(glm::normalize(placeOf(i + 1) - placeOf(i - 1)));
  }

  Ref<PropComponent> _toothTemplate;
  List<Ref<Sprite>> _toothSprites;  // from the left; at least two
  Ref<PropParent> _toothContainer;
  Curve _teethPlacementCurve;  // the height, from either end (0) to the middle (0.5)
  Vector3 _offset;
  float _teethWidth = 0;  // from the middle of the first to that of the last
  float _zRotation = 0;   // degrees

  List<Ref<Tooth>> _teeth;

  FIELDS(PropTag, _toothTemplate, _toothSprites, _toothContainer, _teethPlacementCurve, _offset, _teethWidth,
         _zRotation)
};

List<Ref<Tooth>> DentistMouthHandler::GetTeeth() const {
  List<Ref<Tooth>> teeth;
  for (const Ref<TeethPlacement>& row : _teethPlacements) teeth.AddRange(row->GetTeeth());
  return teeth;
}

void DentistMouthHandler::OnPropInitialized(Shared<SavedProp>) {
  for (const Ref<TeethPlacement>& row : _teethPlacements) row->SetUpTeeth();
  UntilDespawn(GetProp()->GetOrderableComponent()->OnAfterSortOrderSet.Add(this, [this] { SortParticles(); }));
}

void DentistMouthHandler::LateUpdate() {
  bool areAllWell = true;
  for (const Ref<Tooth>& tooth : GetTeeth()) areAllWell &= tooth->IsWell();
  // Raised only in the frame in which the last tooth gets well, not in those after it. A tooth
  // that is spoilt again resets the flag, so the event can come a second time.
  if (std::exchange(_areAllWell, areAllWell) != areAllWell && areAllWell) _onAllWell.Raise();
}

void DentistMouthHandler::SortParticles() const {
  constexpr int OrdersOfTeeth = 300;
  const int order = GetProp()->GetOrderableComponent()->GetBaseSortingOrder() + OrdersOfTeeth;
  for (const Ref<Tooth>& tooth : GetTeeth()) tooth->SetParticleSystemsSortingOrder(order);
}

void DentistMouthHandler::ReplaceTeeth() {
  for (const Ref<TeethPlacement>& row : _teethPlacements) row->ReplaceTeeth();
}

void DentistMouthHandler::PlayMouthWashAnimation() const { _mouthWashTimeline->PlayFromStart(); }

void DentistMouthHandler::HandleCleanMouthSignal() const {
  for (const Ref<Tooth>& tooth : GetTeeth()) tooth->RemoveFoodAndDirt(/*playCleanAnimation=*/false);
}

REGISTER(TeethPlacement)
REGISTER(DentistMouthHandler, &DentistMouthHandler::HandleCleanMouthSignal, &DentistMouthHandler::ReplaceTeeth)

}  // namespace Corvane::World
