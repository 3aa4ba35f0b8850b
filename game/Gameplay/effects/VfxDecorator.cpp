/*
 * Fits a freshly played effect to the props that it is played for: their colours, light, drawing
 * order and drags, and the answers to a character's action. DecorateAll calls each decorator on
 * the effect's root object with the same two props, while those further down aren't called. What a
 * decorator hooks up outside the effect, be it a listener, a lit renderer or a sort order, it
 * remembers and takes back in Disabled. That may also run when Decorate never did, or returned
 * early.
 */
#include "game/Gameplay/effects/VfxDecorator.h"

#include "engine/particles/ParticleSystem.h"
#include "game/Gameplay/characters/CharacterPropComponent.h"
#include "game/Gameplay/characters/actions/ActionMessageBroadcastReceiver.h"
#include "game/Gameplay/characters/actions/CharacterActionsAndEmojisComponent.h"
#include "game/Gameplay/characters/actions/TerminatingActionExecutionHandle.h"
#include "game/Gameplay/characters/customization/CharacterCustomizationComponent.h"
#include "game/Gameplay/colors/PropColorComponent.h"
#include "game/Gameplay/lighting/LightingBehaviour.h"
#include "game/Gameplay/maps/MapComponent.h"
#include "game/Gameplay/rendering/RendererSortOrders.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/customization/CharacterOption.h"
#include "game/media/timeline/TimelineDirector.h"
#include "game/util/SynchronizeTransformComponent.h"

namespace Corvane::World {

void VfxDecorator::DecorateAll(Shared<GameplaySession> session, Ref<SceneObject> vfx, Ref<PropComponent> mainProp,
                               Ref<PropComponent> draggedProp) {
  for (const Ref<VfxDecorator>& decorator : vfx->GetComponents<VfxDecorator>()) {
    decorator->Decorate(session, vfx, mainProp, draggedProp);
  }
}

ENUM(VfxDecoratorColorSource, DraggedProp, MainProp);

/// Gives particles the colours of one of the props, and lets them come.
class ColorVfxDecorator : public VfxDecorator {
 public:
  void Decorate(Shared<GameplaySession>, Ref<SceneObject>, Ref<PropComponent> mainProp,
                Ref<PropComponent> draggedProp) override {
    // The chosen prop must exist and have a colour component, since its colours are read straight
    // away.
    const Ref<PropComponent> source = _colorSource == VfxDecoratorColorSource::MainProp ? mainProp : draggedProp;
    PropColorComponent::GetMaximumPriorityComponent(source)->GetColorPair().ApplyToParticleSystem(_particleSystem);
    // Switched on after the colours, so that an effect authored with emission off shows no
    // particle in the old ones.
    _particleSystem->SetEmissionEnabled(true);
  }

 private:
  Ref<ParticleSystem> _particleSystem;
  VfxDecoratorColorSource _colorSource = VfxDecoratorColorSource::DraggedProp;

  FIELDS(VfxDecorator, _particleSystem, _colorSource)
};

struct CharacterOptionGradientMapping : Record {
  Ref<CharacterOption> Option;
  Engine::Gradient Gradient;  // each particle gets a colour between its two ends

  FIELDS(Record, Option, Gradient)
};

/// Colours particles by the first of some options that the main prop wears.
class CharacterOptionGradientVfxDecorator : public VfxDecorator {
 public:
  void Decorate(Shared<GameplaySession>, Ref<SceneObject>, Ref<PropComponent> mainProp, Ref<PropComponent>) override {
    const auto customization = mainProp ? mainProp->GetCharacterCustomizationComponent() : nullptr;
    // The main prop may be missing, be no character or have no unsaved recipe; the particles then
    // stay as authored.
    if (!customization || !customization->GetUnsavedCharacterRecipe()) return;

    for (const CharacterOptionGradientMapping& mapping : _optionGradientMappings) {
      // The order of the list is the priority: if the options of rows 0 and 2 are both worn, row 0
      // colours all the systems, and the return below keeps row 2 from painting over it. A row
      // without an option is skipped.
      if (!mapping.Option || !Wears(*customization->GetUnsavedCharacterRecipe(), mapping.Option)) continue;
      for (const Ref<ParticleSystem>& particles : _particleSystems) {
        // Just the two ends of the gradient are read, so keys between them change nothing.
        particles->SetStartColors(mapping.Gradient.Evaluate(0), mapping.Gradient.Evaluate(1));
      }
      return;
    }
  }

 private:
  static bool Wears(const CharacterRecipe& recipe, Ref<CharacterOption> option) {
    Shared<CharacterCustomizationSlot> slot;
    // A slot in the recipe isn't enough: it must be equipped and hold this very option.
    return recipe.TryGetSlot(option->GetGroup(), slot) && slot->Equipped && slot->OptionDefinitionId == option->GetId();
  }

  List<Ref<ParticleSystem>> _particleSystems;
  List<CharacterOptionGradientMapping> _optionGradientMappings;

  FIELDS(VfxDecorator, _particleSystems, _optionGradientMappings)
};

/// Plays one timeline when the main prop is picked up, and another when it is put down.
class DragStartEndVfxDecorator : public VfxDecorator {
 public:
  void Decorate(Shared<GameplaySession> session, Ref<SceneObject>, Ref<PropComponent> mainProp,
                Ref<PropComponent>) override {
    // The map's drag parent is the mark of a drag. It is read once, so the session must have its
    // map by now.
    _dragParent = session->GetMap()->GetDragParent();
    _parentChanged = mainProp->OnParentChanged.Add(this, &DragStartEndVfxDecorator::HandleParentChanged);
  }

 protected:
  void Disabled() override { _parentChanged.Disconnect(); }

 private:
  void HandleParentChanged(Ref<PropParent> parent) {
    // Any change of parent counts: to the drag parent is a pick-up, to whatever else a put-down,
    // even if the prop went from one surface straight to another. The opposite timeline is stopped
    // first, so that the two don't run against each other on the same objects.
    const bool isDragged = parent == _dragParent;
    (isDragged ? _dragEndTimelineDirector : _dragStartTimelineDirector)->Stop();
    (isDragged ? _dragStartTimelineDirector : _dragEndTimelineDirector)->PlayFromStart();
  }

  Ref<TimelineDirector> _dragStartTimelineDirector;
  Ref<TimelineDirector> _dragEndTimelineDirector;

  Ref<PropParent> _dragParent;
  Connection _parentChanged;

  FIELDS(VfxDecorator, _dragStartTimelineDirector, _dragEndTimelineDirector)
};

/// Lights the effect like the main prop.
class LitVfxDecorator : public VfxDecorator {
 public:
  void Decorate(Shared<GameplaySession>, Ref<SceneObject>, Ref<PropComponent> mainProp, Ref<PropComponent>) override {
    _lighting = mainProp->GetLightingBehaviour();
    if (!_lighting) return;

    // The list found here is kept, so that Disabled removes the same renderers that were added,
    // even if children have come or gone since.
    if (_litRenderers.IsEmpty()) _litRenderers = GetComponentsInChildren<Renderer>();
    for (const Ref<Renderer>& renderer : _litRenderers) _lighting->GetLightingApplicator().AddRenderer(renderer);
  }

 protected:
  void Disabled() override {
    // Emptied first, so that a second call does nothing. It is null as well when the prop had no
    // lighting.
    const Ref<LightingBehaviour> lighting = std::exchange(_lighting, nullptr);
    if (!lighting) return;
    for (const Ref<Renderer>& renderer : _litRenderers) lighting->GetLightingApplicator().RemoveRenderer(renderer);
  }

 private:
  List<Ref<Renderer>> _litRenderers;  // left out: all that are active at and below its object

  Ref<LightingBehaviour> _lighting;

  FIELDS(VfxDecorator, _litRenderers)
};

/// Sends a part of the effect to each of the props that answer what the main prop, a character, has just begun.
class MessageBroadcastActionVfxDecorator : public VfxDecorator {
 public:
  void Decorate(Shared<GameplaySession>, Ref<SceneObject>, Ref<PropComponent> mainProp, Ref<PropComponent>) override {
    const Ref<CharacterPropComponent> character = mainProp->GetCharacterPropComponent();
    if (!character) return;

    // The effect must be played while the action is under way, for the handle is that of the
    // current action. An action of another kind gives none, and the targets stay as authored.
    const auto current = character->GetCharacterActionsAndEmojisComponent()->GetCurrentActionExecutionHandle();
    if (const auto handle = current.As<MessageBroadcasterActionExecutionHandle>()) {
      _actionTriggered = handle->OnActionTriggered.Add(this, &MessageBroadcastActionVfxDecorator::Aim);
    }
  }

 protected:
  void Disabled() override { _actionTriggered.Disconnect(); }

  // A toy may be thrown away while the effect still follows it.
  void Update() override {
    for (const Ref<SynchronizeTransformComponent>& target : _targets) {
      if (!target->GetTargetTransform()) target->SyncWith(nullptr);
    }
  }

 private:
  void Aim(List<Ref<ActionMessageBroadcastReceiver>> receivers) {
    // Pairs by index up to the end of the shorter list: of 3 targets and 2 receivers the third
    // target stays as it was, and of 2 targets and 3 receivers the third receiver gets nothing.
    for (int i = 0; i < _targets.Count() && i < receivers.Count(); ++i) {
      _targets[i]->SyncWith(receivers[i]->GetVfxTargetTransform());
      // Enabled only after it has been given its goal, so that it doesn't start out following
      // nothing.
      _targets[i]->SetEnabled(true);
    }
  }

  List<Ref<SynchronizeTransformComponent>> _targets;

  Connection _actionTriggered;

  FIELDS(VfxDecorator, _targets)
};

/// Draws parts of the effect among the layers of one of the props, instead of above everything.
class RelativeOrderVfxDecorator : public VfxDecorator {
 public:
  void Decorate(Shared<GameplaySession> session, Ref<SceneObject>, Ref<PropComponent> mainProp,
                Ref<PropComponent> draggedProp) override {
    // Inactive children are included, so that a part which is switched on later already has its
    // place among the layers.
    if (_relativeRendererSortOrders.IsEmpty()) {
      _relativeRendererSortOrders = GetComponentsInChildren<RelativeRendererSortOrderComponent>(Inactive::Include);
    }
    // Kept for Disabled, so that the orders are taken from the very prop that got them.
    _targetProp = _attachToDraggedProp ? draggedProp : mainProp;
    for (const auto& order : _relativeRendererSortOrders) _targetProp->GetTags().AddRelativeRendererSortOrder(order);
    // The map has to be told that there are new layers to sort in; a session without a map has
    // nothing to sort.
    if (session->GetMap()) session->GetMap()->SetNeedsSortingOrderUpdate();
  }

 protected:
  void Disabled() override {
    // Null means that nothing was added, or that it has been taken back already.
    const Ref<PropComponent> target = std::exchange(_targetProp, nullptr);
    if (!target) return;
    for (const auto& order : _relativeRendererSortOrders) target->GetTags().RemoveRelativeRendererSortOrder(order);
  }

 private:
  bool _attachToDraggedProp = false;
  List<Ref<RelativeRendererSortOrderComponent>> _relativeRendererSortOrders;  // left out: all at and below its object

  Ref<PropComponent> _targetProp;

  FIELDS(VfxDecorator, _attachToDraggedProp, _relativeRendererSortOrders)
};

REGISTER(VfxDecorator)
REGISTER(ColorVfxDecorator)
REGISTER(CharacterOptionGradientMapping)
REGISTER(CharacterOptionGradientVfxDecorator)
REGISTER(DragStartEndVfxDecorator)
REGISTER(LitVfxDecorator)
REGISTER(MessageBroadcastActionVfxDecorator)
REGISTER(RelativeOrderVfxDecorator)

}  // namespace Corvane::World
