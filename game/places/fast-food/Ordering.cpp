/*
 * Turns taps on the menu's pictures into props on the counter. Once its prop is loaded, the
 * handler looks up the spawner and the buttons below the ground surface and connects each tap. A
 * tap passes the button's menu item to the spawner, which builds it with its contents recursively,
 * drops the whole from the spawn point and counts it. The ordering screen works apart from this
 * and only switches the pages.
 */
#include "engine/math/Random.h"
#include "game/Gameplay/liquids/LiquidComponent.h"
#include "game/Gameplay/looks/NumericCounterComponent.h"
#include "game/Gameplay/reactions/TappableComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/Gameplay/states/StateMachineComponent.h"
#include "game/Gameplay/surfaces/PropParent.h"
#include "game/data/props/LiquidCatalog.h"
#include "game/data/props/PropCatalogEntry.h"

namespace Corvane::World {

/// What one picture of the menu stands for, with all that is in it.
class FastFoodMenuItem : public Record {
 public:
  Ref<World::PropCatalogEntry> PropCatalogEntry;
  Vector2 ItemOffset;  // from where it comes down to its attach point
  Ref<LiquidCatalogEntry> Liquid;
  bool IsOpen = false;
  // Read only when the spawned prop is a FastFoodContainer. The liquid, in turn, is read only when
  // it is not.
  List<Shared<FastFoodMenuItem>> ChildMenuItems;

  FIELDS(Record, PropCatalogEntry, ItemOffset, Liquid, IsOpen, ChildMenuItems)
};

class FastFoodMenuButton : public TappableActionComponent {
 public:
  Shared<FastFoodMenuItem> MenuItem;

  FIELDS(TappableActionComponent, MenuItem)
};

/// A box, bag or cup holder that arrives with something in it.
class FastFoodContainer : public PropTag {
 public:
  Ref<PropParent> FoodParent;

  void SetOpenState() { EnterState(_openState); }
  void SetClosedState() { EnterState(_closedState); }

 private:
  void EnterState(Ref<StateComponent> state) {
    // A container without a state machine keeps the look that it was spawned with.
    if (_stateMachineComponent) _stateMachineComponent->EnterState(state, /*force=*/true);
  }

  Ref<StateMachineComponent> _stateMachineComponent;
  Ref<StateComponent> _openState;
  Ref<StateComponent> _closedState;

  FIELDS(PropTag, FoodParent, _stateMachineComponent, _openState, _closedState)
};

/// Lets what is ordered drop onto the counter, and counts the orders.
class FastFoodMenuSpawner : public PropTag {
 public:
  void SpawnFastFoodMenuItem(const FastFoodMenuItem& menuItem) {
    const Ref<PropComponent> food = SpawnFastFoodMenuItem(menuItem, nullptr);
    // One random shift serves both the start and the end of the drop, so its direction stays the
    // same wherever it lands. With a radius of 0.5 it lies between -0.5 and 0.5.
    const Vector3 aside(Random::Range(-_randomizedOffsetRadius, _randomizedOffsetRadius), 0, 0);

    food->GetTransform()->SetPosition(_spawnPoint->GetPosition() + aside);
    _spawnParent->ForceAddChild(food, _spawnParent->GetTransform()->GetPosition() + aside, /*animate=*/true,
                                Vector3(menuItem.ItemOffset, 0));
    // Contents are spawned through the private overload, so a bag with three things in it counts
    // as one order.
    _counterComponent->IncreaseCounter();
  }

 private:
  /// Without a surface it rests on nothing yet.
  Ref<PropComponent> SpawnFastFoodMenuItem(const FastFoodMenuItem& menuItem, Ref<PropParent> spawnParent) {
    const Ref<PropComponent> food = GetPropLifeTimeUtils()->Spawn(menuItem.PropCatalogEntry, /*animated=*/true, nullptr,
                                                                  PropSpawnSource::PropSpawner);
    // The outermost item comes without a surface, because the caller must first move it to the
    // spawn point. Contents are attached right here, without animation.
    if (spawnParent) {
      spawnParent->ForceAddChild(food, spawnParent->GetTransform()->GetPosition(), /*animate=*/false,
                                 Vector3(menuItem.ItemOffset, 0));
    }

    if (const auto container = food->GetTag<FastFoodContainer>()) {
      for (const Shared<FastFoodMenuItem>& child : menuItem.ChildMenuItems) {
        // Each child is filled in the same way before the next one is spawned, so a box within a
        // bag gets its own contents first.
        SpawnFastFoodMenuItem(*child, container->FoodParent);
      }
      // The state is entered only after all the contents are in place.
      menuItem.IsOpen ? container->SetOpenState() : container->SetClosedState();
    } else if (menuItem.Liquid) {
      // The component is used unchecked, so an item with a liquid needs a catalog entry whose prop
      // can hold one.
      food->GetTags().GetTagByInterface<LiquidComponent>()->ReceiveLiquidImmediate(menuItem.Liquid);
    }
    return food;
  }

  Ref<PropParent> _spawnParent;
  Ref<Transform> _spawnPoint;
  Ref<NumericCounterComponent> _counterComponent;
  float _randomizedOffsetRadius = 0.5f;  // to each side

  FIELDS(PropTag, _spawnParent, _spawnPoint, _counterComponent, _randomizedOffsetRadius)
};

/// On a map's prop: leads each picture of the menu on its ground to the counter.
class FastFoodHandler : public PropTag {
 protected:
  void OnPropLoaded() override {
    const Ref<PropParent> ground = GetGameplaySession()->GetGroundSurface();
    _fastFoodMenuSpawner = ground->GetComponentsInChildren<FastFoodMenuSpawner>(Inactive::Include).First();
    // Inactive buttons are included because the pages that are not showing are switched off.
    // Without them, only the buttons of the visible page would react.
    _fastFoodMenuButtons = ground->GetComponentsInChildren<FastFoodMenuButton>(Inactive::Include);
    for (Ref<FastFoodMenuButton> button : _fastFoodMenuButtons) {
      UntilDespawn(button->GetOnTap().Add(this, [this, button] { HandleMenuButtonClicked(button); }));
    }
  }

 private:
  void HandleMenuButtonClicked(Ref<FastFoodMenuButton> fastFoodMenuButton) {
    _fastFoodMenuSpawner->SpawnFastFoodMenuItem(*fastFoodMenuButton->MenuItem);
  }

  Ref<FastFoodMenuSpawner> _fastFoodMenuSpawner;
  List<Ref<FastFoodMenuButton>> _fastFoodMenuButtons;

  FIELDS(PropTag)
};

/// The menu's pages, which two arrows turn round and round.
class FastFoodOrderingScreen : public Component {
 protected:
  void Created() override {
    _nextTapped = _nextScreenButton->GetOnTap().Add(this, [this] { TurnPages(1); });
    _prevTapped = _prevScreenButton->GetOnTap().Add(this, [this] { TurnPages(-1); });
  }

 private:
  void TurnPages(int pages) {
    // Adding the count before the remainder keeps a step back from going negative: with 3 pages,
    // going back from 0 gives (0 - 1 + 3) % 3 = 2, and going on from 2 gives 6 % 3 = 0. There must
    // be at least one page, as the count is the divisor.
    _screenIndex = (_screenIndex + pages + _screens.Count()) % _screens.Count();
    // This first runs at a tap on an arrow. Until then the pages are as they were set up, so the
    // first one should be the one showing.
    for (int page = 0; page < _screens.Count(); ++page) _screens[page]->SetActive(page == _screenIndex);
  }

  Ref<TappableActionComponent> _nextScreenButton;
  Ref<TappableActionComponent> _prevScreenButton;
  List<Ref<SceneObject>> _screens;

  int _screenIndex = 0;
  Connection _nextTapped;
  Connection _prevTapped;

  FIELDS(Component, _nextScreenButton, _prevScreenButton, _screens)
};

REGISTER(FastFoodMenuItem)
REGISTER(FastFoodMenuButton)
REGISTER(FastFoodContainer, &FastFoodContainer::SetOpenState, &FastFoodContainer::SetClosedState)
REGISTER(FastFoodMenuSpawner)
REGISTER(FastFoodHandler)
REGISTER(FastFoodOrderingScreen)

}  // namespace Corvane::World
