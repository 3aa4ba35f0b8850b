// What is held over a car, or over one of its wheels. All of them need a moment there.

#include "game/Gameplay/liquids/ILiquidReceiver.h"
#include "game/Gameplay/relays/HoverTimers.h"
#include "game/data/props/LiquidCatalog.h"
#include "game/places/garage/CarPropComponent.h"
#include "game/places/garage/CarWheelComponent.h"

namespace Corvane::World {

/// Wets the car that it sits on, whatever hovers: a hose over its target, or the car itself below an arch.
class ApplyCarWetFxComponent : public SteadyHoverTag {
  void Act(Ref<RaycastTarget>) override { GetProp()->GetTag<CarPropComponent>()->EnterWetState(); }

  FIELDS(SteadyHoverTag)
};

/// Base of the tools that change the car below them.
class CarTreatmentTag : public SteadyHoverTag {
 protected:
  CarTreatmentTag() = default;

  virtual void Treat(CarPropComponent& car) const = 0;

 private:
  void Act(Ref<RaycastTarget> target) override {
    if (const auto car = target->GetProp()->GetTag<CarPropComponent>()) Treat(*car);
  }

  FIELDS(SteadyHoverTag)
};

class ApplyCarShampooVfxComponent : public CarTreatmentTag {
  void Treat(CarPropComponent& car) const override { car.EnterShampooState(); }

  FIELDS(CarTreatmentTag)
};

class ApplyCarPolishVfxComponent : public CarTreatmentTag {
  void Treat(CarPropComponent& car) const override { car.EnterPolishState(); }

  FIELDS(CarTreatmentTag)
};

/// Takes foam and water off.
class RemoveCarVfxComponent : public CarTreatmentTag {
  void Treat(CarPropComponent& car) const override {
    car.ExitWetState();
    car.ExitShampooState();
  }

  FIELDS(CarTreatmentTag)
};

/// Pumps a wheel up, or lets its air out.
class InflateCarWheelComponent : public SteadyHoverTag {
  void Act(Ref<RaycastTarget> target) override {
    if (const auto wheel = target->GetProp()->GetTag<CarWheelComponent>()) wheel->ToggleInflation();
  }

  FIELDS(SteadyHoverTag)
};

/// The mouth of a car's engine. It takes any liquid; some of them come out as smoke of their colour.
class CarLiquidDrainerComponent : public PropTag, public ILiquidReceiver, public IPotentialDropHandler {
 public:
  Ref<RaycastTarget> GetRaycastTarget() const override { return _raycastTarget; }
  void ReceiveLiquid(Ref<LiquidCatalogEntry> liquid) override {
    if (_targetLiquids.Contains(liquid)) GetProp()->GetTag<CarPropComponent>()->PlayOilSmokePuffVfx(liquid);
  }

  void HandlePotentialDropStarted(Ref<RaycastSource>, Ref<RaycastTarget>) override {}
  void HandlePotentialDropEnded(Ref<RaycastSource>, Ref<RaycastTarget>) override {}

 private:
  Ref<RaycastTarget> _raycastTarget;
  List<Ref<LiquidCatalogEntry>> _targetLiquids;

  FIELDS(PropTag, _raycastTarget, _targetLiquids)
};

REGISTER(ApplyCarWetFxComponent)
REGISTER(CarTreatmentTag)
REGISTER(ApplyCarShampooVfxComponent)
REGISTER(ApplyCarPolishVfxComponent)
REGISTER(RemoveCarVfxComponent)
REGISTER(InflateCarWheelComponent)
REGISTER(CarLiquidDrainerComponent)

}  // namespace Corvane::World
