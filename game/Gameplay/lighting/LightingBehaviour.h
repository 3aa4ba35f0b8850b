#pragma once

#include "game/Gameplay/lighting/ILightingElement.h"
#include "game/Gameplay/lighting/LightingApplicator.h"
#include "game/Gameplay/props/PropTag.h"

namespace Corvane::World {

class LightingArea;

/// A tag that lights the renderers at and below its object, and may give light itself.
class LightingElementTag : public PropTag, public ILightingElement {
 public:
  LightingApplicator& GetLightingApplicator() override { return _lightingApplicator; }
  Ref<LightingModifierConfig> GetLightingModifier() const override { return _lightingModifier; }

  bool IsLightEmitter() const { return _isLightEmitter; }
  /// While it gives light it is unlit itself, and its area counts its modifier.
  void SetLightEmitterBehaviour(Ref<Object> requester, bool emittingLight);

 protected:
  /// May be none.
  virtual Ref<LightingArea> GetArea() const = 0;
  void SetCountedByArea(bool isCounted);

 private:
  LightingApplicator _lightingApplicator;
  Ref<LightingModifierConfig> _lightingModifier;

  bool _isLightEmitter = false;

  FIELDS(PropTag, _lightingApplicator, _lightingModifier)
};

/// Lights a prop by the area that it is in. Switched off, it leaves the prop unlit, and all that rests on it.
class LightingBehaviour : public LightingElementTag {
 public:
  Event<bool> OnEnabledStateChanged;

  /// Finds its renderers anew, unless content lists them. The first time is when the prop is initialised.
  void Setup();
  /// For what has just been placed or has changed its look: lit at once, without a fade.
  void ForceUpdateLitState() { UpdateLitState(/*fade=*/false, /*force=*/true); }

 protected:
  void OnInit(Shared<SavedProp> savedProp) override;
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  void Enabled() override;
  void Disabled() override;
  void LateUpdate() override;
  Ref<LightingArea> GetArea() const override { return _currentLightingArea; }

 private:
  void UpdateLitState(bool fade, bool force);
  void HandleParentChanged(Ref<PropParent> propParent);

  bool _active = true;  // without it nothing is lit
  bool _manualSetup = false;

  Ref<LightingArea> _currentLightingArea;
  uint32_t _seenChangeCount = 0;  // no transform ever has 0
  Connection _parentChanged;
  Connection _parentEnabledChanged;

  FIELDS(LightingElementTag, _active, _manualSetup)
};

/// Lights what never moves, such as the walls of a room, by one area. Without an area it stays unlit.
class StaticLightingBehaviour : public LightingElementTag {
 public:
  /// Finds its renderers anew. That is done when the prop is initialised, unless content lists them.
  void Setup();

 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  Ref<LightingArea> GetArea() const override { return _influencingArea; }

 private:
  Ref<LightingArea> _influencingArea;

  FIELDS(LightingElementTag, _influencingArea)
};

/// Its prop gives light for as long as this is enabled.
class LightingEmitterEnabler : public Component {
 protected:
  void Enabled() override { SetEmitting(true); }
  void Disabled() override { SetEmitting(false); }

 private:
  void SetEmitting(bool isEmitting);

  Ref<LightingBehaviour> _lightingBehaviour;

  FIELDS(Component, _lightingBehaviour)
};

}  // namespace Corvane::World
