/*
 * Listens to the sounds of places and props by asking the audio manager which events are active
 * and how loud they are set. The tests change the camera, the time of day, a finger's hold or a
 * condition, let frames pass and read the volumes again. Two of them also compare the number of
 * acquired instances with that at the start, so that a handle that isn't given back shows up.
 */
#include "engine/graphics/Camera.h"
#include "game/Gameplay/audio/MapAmbienceComponent.h"
#include "game/Gameplay/lighting/DayCycleStateMachineComponent.h"
#include "game/Gameplay/session/GameplaySession.h"
#include "game/media/audio/AudioEventManager.h"
#include "game/media/audio/AudioManager.h"
#include "tests/support/PlayRoom.h"

namespace Testing::PlaceSoundsTest {

// Below the range of volumes, so that a sound that plays at volume 0 can be told from one that
// doesn't play.
constexpr float Silent = -1;

/// What its holder has set; `Silent` when it doesn't play at all.
float VolumeOf(const std::string& sound) {
  for (const Ref<AudioEvent>& instance : AudioManager::GetAudioEventManager()->GetActiveAudioEvents()) {
    if (instance->GetEventData() && instance->GetEventData()->GetName() == sound) return instance->GetVolume();
  }
  return Silent;
}

TEST("the outside is heard as far as the inside leaves room, by day or by night") {
  PlayRoom room;
  room.Put(R"({ "name": "Sky", "children": [{ "add": true, "from": "light/kinds/day-cycle" }] })");
  const int handles = AudioManager::GetNumberOfAcquiredInstances();
  const auto put = [&](const std::string& fields) {
    return PartOf<MapAmbienceComponent>(room.Put(R"({ "name": "Ambience", "components": [
        { "add": true, "is": "MapAmbienceComponent", "insideAudioEventData": "sounds/fire", "insideVolume": "linear",
          "dayOutsideAudioEventData": "sounds/birds", )" +
                                                 fields + " }] }"));
  };
  const auto heard = [] {
    // A frame has to pass before the volumes follow a change. They come as inside, day and night.
    Step();
    return Vector3(VolumeOf("sounds/fire"), VolumeOf("sounds/birds"), VolumeOf("sounds/crickets"));
  };

  const Ref<MapAmbienceComponent> ambience = put(R"("nightOutsideAudioEventData": "sounds/crickets")");
  CHECK(heard() == Vector3(1, 1, 1));

  const Ref<Camera> eye = SceneObject::Create("Eye")->AddComponent<Camera>();
  eye->GetTransform()->SetPosition({-10, 0, 0});
  // Over a width of 20 the inside grows from 0 at x -10 to 0.5 at x 0, and the outside gets the
  // rest. At night that rest goes to the crickets, while the birds play on at 0.
  ambience->Initialize(eye, 20);
  CHECK(heard() == Vector3(0, 1, 0));
  eye->GetTransform()->SetPosition({0, 0, 0});
  DayCycleStateMachineComponent::SetCurrentCycle(DayCycle::Night);
  CHECK(heard() == Vector3(0.5f, 0, 0.5f));

  ambience->SetEnabled(false);
  Wait(1.2);
  CHECK(heard() == Vector3(Silent));
  CHECK(AudioManager::GetNumberOfAcquiredInstances() == handles);

  // Without a sound for the night, that of the day goes on.
  put(R"("isWorldMap": true, "worldMapAmbienceVolume": 0.25)");
  // It is still night from above, yet the birds are heard, at the volume of the world map.
  CHECK(heard() == Vector3(1, 0.25f, Silent));
}

TEST("a prop's loop sounds while it is carried, and its handle comes back also when it goes in the hand") {
  PlayRoom room;
  const int handles = AudioManager::GetNumberOfAcquiredInstances();
  const Prop balloon = room.Put("Balloon");
  const int finger = room.Carry(balloon, {2, 0});
  CHECK(VolumeOf("sounds/wind") == 1);
  room.Lift(finger);
  Wait(3);
  CHECK(VolumeOf("sounds/wind") == Silent);

  room.Carry(balloon, {-2, 0});
  CHECK(VolumeOf("sounds/wind") == 1);
  // The finger hasn't been lifted, so the loop is still on when its prop goes.
  room.GetLifeTime()->Despawn(balloon, false);
  Wait(2);
  CHECK(AudioManager::GetNumberOfAcquiredInstances() == handles);
}

TEST("a conditional sound starts only when its condition passes") {
  PlayRoom room;
  const Prop toy = room.Put(R"({ "name": "Toy", "components": [
      { "add": true, "is": "TappableActionComponent", "onTap": { "call": "Play" } },
      { "add": true, "is": "ConditionalAudioEventHelper", "audioEventData": "sounds/fire",
        "condition": { "is": "NegateCondition", "condition": { "is": "IsBuilderModeActiveCondition" } } }] })");
  // The condition is negated, so builder mode makes it fail, and the same tap plays the sound once
  // that mode is off.
  room.Session->SetBuilderModeActive(true);
  room.Tap(toy);
  CHECK(VolumeOf("sounds/fire") == Silent);
  room.Session->SetBuilderModeActive(false);
  room.Tap(toy);
  CHECK(VolumeOf("sounds/fire") == 1);
}

}  // namespace Testing::PlaceSoundsTest
