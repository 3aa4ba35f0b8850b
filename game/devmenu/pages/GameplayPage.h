#pragma once

#include "game/devmenu/framework/DeveloperMenuPage.h"

namespace Corvane::World {

using namespace DeveloperMenu;

/// Tunes how play feels, and fills the room with things. All of it is forgotten when the program ends.
class GameplayPage : public DeveloperMenuPage {
 public:
  GameplayPage() : DeveloperMenuPage("Gameplay") {}

  /// Whether the button that spawns everything takes the prop of that id.
  static bool ShouldSpawnProp(std::string_view id);

 protected:
  void Build() override;

 private:
  struct TunedValue;

  void AddSliders(std::initializer_list<TunedValue> values, SliderCallbackMode mode = SliderCallbackMode::OnRelease);
  void AddCameraDragging();
  void AddObjectDragging();
  void AddCharacters();
  static void SetPropInfoTextVisible(bool isVisible);
  static void SpawnAllProps();
  static void SpawnAllClothesProps();
};

}  // namespace Corvane::World
