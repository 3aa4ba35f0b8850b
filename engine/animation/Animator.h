#pragma once

#include "engine/animation/AnimatorController.h"
#include "engine/math/Bounds.h"
#include "engine/scene/Component.h"

namespace Engine {

class Pose;
struct AnimatorOverlay;
struct AnimationEvent;

/// CullUpdateTransforms: out of every camera's view, states and events go on but nothing moves.
ENUM(AnimatorCullingMode, AlwaysAnimate, CullUpdateTransforms);

/// Moves what lies below its object by the states of a controller, once a frame between Update and LateUpdate.
/// Disabled, it stands still where it is.
class Animator : public Component {
 public:
  Animator();
  ~Animator() override;

  Ref<RuntimeAnimatorController> GetController() const { return _controller; }
  /// With another of the same graph, parameters, states and behaviours go on as they are.
  void SetController(Ref<RuntimeAnimatorController> controller) { _controller = controller; }
  AnimatorCullingMode GetCullingMode() const { return _cullingMode; }
  void SetCullingMode(AnimatorCullingMode mode) { _cullingMode = mode; }

  // By AnimatorHash. A parameter that the graph lacks reads as 0 and ignores what it is given.
  float GetFloat(int hash);
  void SetFloat(int hash, float value);
  int GetInteger(int hash);
  void SetInteger(int hash, int value) { SetFloat(hash, static_cast<float>(value)); }
  /// Also whether a trigger is pending.
  bool GetBool(int hash) { return GetFloat(hash) != 0; }
  void SetBool(int hash, bool value) { SetFloat(hash, value); }
  /// It is pending until a transition has used it, in however many layers of that evaluation.
  void SetTrigger(int hash) { SetBool(hash, true); }
  void ResetTrigger(int hash) { SetBool(hash, false); }

  void SetLayerWeight(int layerIndex, float weight);
  /// The state that the layer is in, or on its way to.
  AnimatorStateInfo GetCurrentState(int layerIndex);
  /// Those of that state which have a weight.
  List<Ref<AnimatorClip>> GetCurrentClips(int layerIndex);
  /// At the next evaluation the first layer that has this state goes there without a transition.
  void Play(int stateNumber);

  /// Layer by layer, state by state.
  template <class T>
  List<Shared<T>> GetBehaviours() {
    List<Shared<T>> found;
    for (const Shared<StateBehaviour>& behaviour : GetAllBehaviours()) {
      if (const Shared<T> wanted = behaviour.As<T>()) found.Add(wanted);
    }
    return found;
  }

  /// From now on, and for as long as the caller keeps it, the overlay plays over all layers as it is at each
  /// evaluation. An animator that doesn't run shows it at this call alone.
  void ShowOverlay(const std::shared_ptr<const AnimatorOverlay>& overlay);

  /// One step, now: at most one transition a layer. With 0 seconds it shows what the parameters ask for.
  void Evaluate(float deltaTime);

 private:
  /// A state with its clock.
  struct Visit {
    int StateIndex = 0;
    double Time = 0;  // normalized
    float Share = 1;  // of a visit that fades: its part of all that fades
    bool AwaitsExit = true;
  };

  struct Layer {
    float Weight = 1;
    bool HasBegun = false;
    Visit Present;
    std::vector<Visit> Fading;
    float Progress = 1;  // of the transition to the present state
    float TransitionSeconds = 0;
    std::optional<int> AskedState;
    std::vector<List<Shared<StateBehaviour>>> Behaviours;  // by state

    /// The present state's part of the pose: transitions ease in and out.
    float GetArrivedShare() const { return Progress * Progress * (3 - 2 * Progress); }
  };

  struct WeightedClip {
    Ref<AnimatorClip> Clip;
    float Weight;
  };

  /// What one evaluation has to tell when it is done.
  using Calls = std::vector<std::function<void()>>;
  using Hook = void (StateBehaviour::*)(Ref<Animator>, AnimatorStateInfo, int);

  /// False without a controller.
  bool Prepare();
  Layer& GetLayer(int layerIndex);
  const AnimatorState& StateOf(int layerIndex, const Visit& visit) const;
  List<Shared<StateBehaviour>> GetAllBehaviours();
  /// Good until the next call.
  const std::vector<WeightedClip>& WeighClips(const AnimatorMotion& motion);
  void AddClips(const AnimatorMotion& motion, float weight);

  void Advance(int layerIndex, float deltaTime, Calls& calls);
  void AdvanceVisit(int layerIndex, Visit& visit, float deltaTime, Calls* events);
  const AnimatorTransition* FindTransition(int layerIndex) const;
  bool Holds(const AnimatorTransition::Condition& condition) const;
  void Enter(int layerIndex, int stateIndex, float seconds, Calls& calls);
  void ExitFading(int layerIndex, Calls& calls);
  void Tell(Hook hook, int layerIndex, const Visit& visit, Calls& calls);
  void Send(const AnimationEvent& event);

  bool IsInView() const;
  void WritePose();
  void BlendOverlays();

  Ref<RuntimeAnimatorController> _controller;
  AnimatorCullingMode _cullingMode = AnimatorCullingMode::AlwaysAnimate;
  Bounds _bounds{{0, 2, 0}, {6, 8, 0}};  // local: all that it may move into, for the culling

  Ref<const AnimatorController> _graph;  // the one that the following belong to
  std::vector<float> _values;
  std::vector<Layer> _layers;
  std::vector<std::weak_ptr<const AnimatorOverlay>> _overlays;
  std::unique_ptr<Pose> _pose;
  std::vector<WeightedClip> _weighed;

  FIELDS(Component, _controller, _cullingMode, _bounds)
};

}  // namespace Engine
