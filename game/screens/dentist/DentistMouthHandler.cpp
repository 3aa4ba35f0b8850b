#include "game/screens/dentist/DentistMouthHandler.h"

#include "engine/math/Curve.h"
#include "engine/queries/Collider.h"
#include "game/Gameplay/rendering/OrderableComponent.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/props/PropCatalogEntry.h"
#include "game/screens/dentist/Tooth.h"
#include "game/shell/ui/TimelineDirectorHelper.h"

namespace Corvane::World {

/// A row of teeth along a curve, which bends alike to both sides.
class TeethPlacement : public PropTag {
 public:
  const ReadOnlyList<Ref<Tooth>>& GetTeeth() const { return _teeth; }

 protected:
  void OnInit(Shared<SavedProp>) override {
    for (const Ref<PropCatalogEntry>& entry : _toothPropEntries) Place(entry);
    SetTangents();
  }

 private:
  void Place(Ref<PropCatalogEntry> entry) {
    const float way = static_cast<float>(_teeth.Count()) / static_cast<float>(_toothPropEntries.Count() - 1);
    const float fromEnd = 0.5f - std::abs(way - 0.5f);
    const Vector3 place((way - 0.5f) * _teethWidth, _teethPlacementCurve.Evaluate(fromEnd), 0);
    const Ref<PropComponent> prop = GetPropLifeTimeUtils()->Spawn(entry);
    _toothContainer->ForceAddChild(prop, GetTransform()->GetPosition() + _offset + place, /*animate=*/false);
    prop->GetTransform()->SetEulerAngles({0, 0, _zRotation});
    _teeth.Add(prop->GetTag<Tooth>());
  }

  void SetTangents() const {
    const int last = _teeth.Count() - 1;
    const auto placeOf = [&](int number) {
      return _teeth[std::clamp(number, 0, last)]->GetProp()->GetTransform()->GetPosition();
    };
    for (int i = 0; i <= last; ++i) _teeth[i]->SetPlacementTangent(glm::normalize(placeOf(i + 1) - placeOf(i - 1)));
  }

  List<Ref<PropCatalogEntry>> _toothPropEntries;  // from the left; at least two
  Ref<PropParent> _toothContainer;
  Curve _teethPlacementCurve;  // the height, from either end (0) to the middle (0.5)
  Vector3 _offset;
  float _teethWidth = 0;  // from the middle of the first to that of the last
  float _zRotation = 0;   // degrees

  List<Ref<Tooth>> _teeth;

  FIELDS(PropTag, _toothPropEntries, _toothContainer, _teethPlacementCurve, _offset, _teethWidth, _zRotation)
};

List<Ref<Tooth>> DentistMouthHandler::GetTeeth() const {
  List<Ref<Tooth>> teeth;
  for (const Ref<TeethPlacement>& row : _teethPlacements) teeth.AddRange(row->GetTeeth());
  return teeth;
}

void DentistMouthHandler::OnPropInitialized(Shared<SavedProp>) {
  for (const Ref<Tooth>& tooth : GetTeeth()) tooth->RollState();

  const auto sortParticles = [this] {
    constexpr int OrdersOfTeeth = 300;
    const int order = GetProp()->GetOrderableComponent()->GetBaseSortingOrder() + OrdersOfTeeth;
    for (const Ref<Tooth>& tooth : GetTeeth()) tooth->SetParticleSystemsSortingOrder(order);
  };
  UntilDespawn(GetProp()->GetOrderableComponent()->OnAfterSortOrderSet.Add(this, sortParticles));
  sortParticles();
}

void DentistMouthHandler::PlayMouthWashAnimation() const { _mouthWashTimeline->PlayFromStart(); }

void DentistMouthHandler::HandleCleanMouthSignal() const {
  for (const Ref<Tooth>& tooth : GetTeeth()) tooth->RemoveFoodAndDirt(/*playCleanAnimation=*/false);
}

REGISTER(TeethPlacement)
REGISTER(DentistMouthHandler, &DentistMouthHandler::HandleCleanMouthSignal)

}  // namespace Corvane::World
