#pragma once

#include "engine/math/Color.h"
#include "engine/math/Curve.h"
#include "game/Gameplay/props/PropTag.h"
#include "game/Gameplay/states/StateMachineComponent.h"

namespace Engine {
class Renderer;
}

namespace Corvane::World {

/// Draws its renderer into every obscurer that it overlaps. That renderer belongs on a layer that no camera sees.
class RevealerBehaviour : public PropTag {
 public:
  /// Those that are switched on, in the order in which they were.
  static const ReadOnlyList<Ref<RevealerBehaviour>>& GetRevealers() { return s_revealers; }
  static void Reset() { s_revealers = {}; }

  Ref<Renderer> GetRevealerRenderer() const { return _revealerRenderer; }
  /// Its colour is added to the obscurer's, its opacity is taken away.
  Color GetObscurerColorModifier() const { return _obscurerColorModifier; }
  void SetObscurerColorModifier(Color modifier) { _obscurerColorModifier = modifier; }

 protected:
  void OnPropInitialized(Shared<SavedProp> savedProp) override;
  void Enabled() override { SetEffectEnabled(true); }
  void Disabled() override { SetEffectEnabled(false); }

 private:
  void SetEffectEnabled(bool isEnabled);

  static inline List<Ref<RevealerBehaviour>> s_revealers;

  Ref<Renderer> _revealerRenderer;
  Color _obscurerColorModifier = Color::Clear;

  bool _initialized = false;

  FIELDS(PropTag, _revealerRenderer, _obscurerColorModifier)
};

/// A revealer whose size flickers along a curve, again and again.
class CandleRevealerEffect : public RevealerBehaviour {
 protected:
  void LateUpdate() override;

  Curve _curve = Curve::Constant(0, 1, 1);
  float _scaleMultiplier = 6;

 private:
  float _time = 0;

  FIELDS(RevealerBehaviour, _curve, _scaleMultiplier)
};

/// A flickering revealer that follows the state of its fire. A state without an entry changes nothing.
class FirePlaceRevealerEffect : public CandleRevealerEffect {
 public:
  struct StateToRevealerProperties : Record {
    Ref<StateComponent> FirePlaceState;
    Color ObscurerColorModifier = Color::Clear;
    float RevealerScale = 0;

    FIELDS(Record, FirePlaceState, ObscurerColorModifier, RevealerScale)
  };

 protected:
  void Created() override;
  void OnPropInitialized(Shared<SavedProp> savedProp) override;

 private:
  void HandleStateChanged();

  Ref<StateMachineComponent> _stateMachineComponent;
  List<StateToRevealerProperties> _stateToRevealerProperties;

  Connection _stateChanged;

  FIELDS(CandleRevealerEffect, _stateMachineComponent, _stateToRevealerProperties)
};

}  // namespace Corvane::World
