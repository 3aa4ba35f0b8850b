// Tags that set props down at the places that the map's DropOffHandler knows.

#include "game/Gameplay/children/DropOffHandler.h"
#include "game/Gameplay/conditions/InteractionCondition.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/saved/SavedProp.h"

namespace Corvane::World {

/// What rests on a surface, when content tells it to.
class DropOffChildrenComponent : public PropTag {
 public:
  void DropOffChildren() {
    const Ref<DropOffHandler> places = DropOffHandler::OfMap(*GetGameplaySession());
    for (Ref<PropComponent> child : _parent->GetChildren().Backwards()) {
      places->DropOffOnNearestSnapPoint(child, child->GetTransform()->GetPosition(), _respectMaxChildCount,
                                        /*animate=*/true);
    }
  }

 private:
  bool _respectMaxChildCount = false;
  Ref<PropParent> _parent;

  FIELDS(PropTag, _respectMaxChildCount, _parent)
};

/// What the children of a surface carry, as when a door shuts on a rider.
class DropOffSubchildrenComponent : public PropTag {
 public:
  void DropOffSubchildren() {
    for (Ref<PropComponent> child : _root->GetChildren().Clone()) {
      for (Ref<PropComponent> carried : child->GetChildren().Backwards()) {
        if (!Passes(_dropOffCondition, GetProp(), carried)) continue;
        DropOffHandler::OfMap(*GetGameplaySession())
            ->DropOffOnNearestSnapPoint(carried, GetProp()->GetTransform()->GetPosition(), _respectMaxChildCount,
                                        /*animate=*/true);
      }
    }
  }

 protected:
  void Created() override {
    if (!_root) _root = GetComponentsInChildren<PropParent>(Inactive::Include).First();
  }

 private:
  Shared<PropInteractionCondition> _dropOffCondition;
  bool _respectMaxChildCount = false;
  Ref<PropParent> _root;  // left out: the first at or below its object

  FIELDS(PropTag, _dropOffCondition, _respectMaxChildCount, _root)
};

/// Sets down what its prop carries when that is restored, as a bus does on arrival.
class DropOffChildrenOnLoadComponent : public PropTag {
  void OnPropInitialized(Shared<SavedProp> savedProp) override {
    _dropOffHandler = DropOffHandler::OfMap(*GetGameplaySession());
    if (!savedProp) return;

    // The prop gets its saved place only after its surface.
    const auto arrive = [this, localPosition = savedProp->LocalPosition](Ref<PropParent> surface) {
      const Vector2 place = surface->GetTransform()->TransformPoint(localPosition);
      _firstParentChange = {};
      DropOffChildren(GetProp(), place);
    };
    _firstParentChange = GetProp()->OnParentChanged.Add(this, arrive);
  }

  void DropOffChildren(Ref<PropComponent> holder, Vector2 nearPosition) {
    for (Ref<PropComponent> child : holder->GetChildren().Backwards()) {
      if (Passes(_dropOffCondition, GetProp(), child)) {
        _dropOffHandler->DropOffOnNearestSnapPoint(child, nearPosition, _respectMaxChildCount, /*animate=*/true);
      } else if (_recursive) {
        DropOffChildren(child, nearPosition);
      }
    }
  }

  Shared<PropInteractionCondition> _dropOffCondition;
  bool _respectMaxChildCount = false;
  bool _recursive = false;  // also looks at what rests on those that stay

  Ref<DropOffHandler> _dropOffHandler;
  Connection _firstParentChange;

  FIELDS(PropTag, _dropOffCondition, _respectMaxChildCount, _recursive)
};

REGISTER(DropOffChildrenComponent, &DropOffChildrenComponent::DropOffChildren)
REGISTER(DropOffSubchildrenComponent, &DropOffSubchildrenComponent::DropOffSubchildren)
REGISTER(DropOffChildrenOnLoadComponent)

}  // namespace Corvane::World
