/*
 * Fills a developer menu page that changes gameplay settings while the program runs and spawns
 * catalog props into the open location. The sliders write straight into GameplaySettings::Current,
 * so whatever reads those settings later sees the new number, and nothing here saves them. The
 * spawn buttons go through SpawnProps, which walks the prop catalog with a filter and hands each
 * match to the session of the current location. Without a GameplayState as the base screen those
 * buttons do nothing, while the sliders still work.
 */
#include "game/devmenu/pages/GameplayPage.h"

#include "game/Gameplay/session/GameplaySession.h"
#include "game/Gameplay/session/GameplaySettings.h"
#include "game/Gameplay/session/PropLifeTimeUtils.h"
#include "game/data/catalog/CatalogIndex.h"
#include "game/data/props/PropCatalog.h"
#include "game/devmenu/HeatmapScreenshotTaker.h"
#include "game/screens/gameplay/GameplayState.h"

namespace Corvane::World {

/// A number of the settings that a slider shows and writes.
struct GameplayPage::TunedValue {
  // Only the pointer is kept here, so the text must outlive the call; the callers pass string
  // literals.
  const char* Label;
  // Refers to the setting itself and not to a copy, which is what lets one table entry both give
  // the slider its start and receive the result.
  float& Value;
  float Min;
  float Max;
  // Entries that leave this out get two decimals, so {"Gravity Bounce Overlap", ..., 0, 1} moves
  // between 0.00 and 1.00.
  int Decimals = 2;
};

namespace {

// Half of pi, or 90 degrees; the drag scale bias may go this far to either side of zero.
constexpr float QuarterTurn = 1.5707964f;  // radians

// Null when the base screen is some other state, so callers test the result before use.
Ref<GameplayState> FindLocation() { return BaseState::GetBaseScreen().As<GameplayState>(); }

/// A little apart, in the middle of the picture.
template <class Test>
void SpawnProps(Test isWanted) {
  // Looked up at each press and not when the page is built, because the player may have changed
  // location since.
  const Ref<GameplayState> location = FindLocation();
  if (!location) return;
  const Shared<PropLifeTimeUtils> props = location->GetGameplaySession()->GetPropLifeTimeUtils();
  for (const auto entry : CatalogIndex::Instance()->GetPropCatalog()->GetEntries()) {
    // The filter gets the entry itself, so each button can decide by id, by label or by kind
    // without a loop of its own.
    if (!isWanted(*entry)) continue;
    // Some work only in their own place: they are reported, and the others still come.
    Barrier([&] { props->SpawnPropAtScreenCenter(entry->GetPrefabReference(), /*addRandomOffset=*/true); });
  }
}

}  // namespace

void GameplayPage::Build() {
  // The toggle takes its first position from the setting at build time; later changes go through
  // SetPropInfoTextVisible, which also updates the screen.
  AddToggle("Show Prop Name Inside UI", GameplaySettings::Current.PropInfoTextVisible,
            &GameplayPage::SetPropInfoTextVisible);
  AddButton("Spawn All Props", &GameplayPage::SpawnAllProps);
  AddButton("Spawn All Clothes Props", &GameplayPage::SpawnAllClothesProps);
  AddCameraDragging();
  AddObjectDragging();
  AddCharacters();
  AddHeader("Heatmap");
  AddButton("Create Heatmap Screenshot", &HeatmapScreenshotTaker::CreateHeatmapScreenshot);
}

void GameplayPage::AddSliders(std::initializer_list<TunedValue> values, SliderCallbackMode mode) {
  for (const TunedValue& tuned : values) {
    // The callback binds to the float that the entry refers to, not to the entry, because the list
    // of entries is gone once this call returns. The setting must therefore stay at its address
    // for as long as the slider can call back.
    AddFloatSlider(tuned.Label, tuned.Value, tuned.Min, tuned.Max, tuned.Decimals, mode,
                   [&value = tuned.Value](float changed) { value = changed; });
  }
}

void GameplayPage::AddCameraDragging() {
  CameraSettings& camera = GameplaySettings::Current.CameraSettings;
  AddHeader("Camera Dragging");
  // No mode is given, so the default from the declaration applies and a value is written when the
  // slider is released.
  AddSliders({
      {"Camera Scroll Speed", camera.ScrollSpeed, 0, 100, 0},
      {"Camera Stop Distance", camera.StopDistance, 0, 20, 0},
      {"Camera Stop Duration", camera.StopDuration, 0, 1},
      {"Camera Side Drag Area Size", camera.SideDragAreaSize, 0, 1},
      {"Camera Side Drag Area Speed", camera.SideDragAreaSpeed, 0, 100, 1},
  });
}

void GameplayPage::AddObjectDragging() {
  MovableSettings& drag = GameplaySettings::Current.MovableSettings;
  AddHeader("Object Dragging");
  // The lower bounds carry meaning: scale-up limits start at 1 and scale-down limits end at 1, so
  // neither can cross into the other's direction. Follow speed, surface threshold and the two
  // ordering intervals start at 0.01 and can't be set to zero here. Gravity runs from -500 to 0,
  // so it can be switched off but not reversed.
  AddSliders({
      {"Object Drag Offset From Finger For Small Objects X", drag.DragOffsetSmallObjects.x, -3, 3},
      {"Object Drag Offset From Finger For Small Objects Y", drag.DragOffsetSmallObjects.y, -3, 3},
      {"Object Drag Offset Lerp Duration", drag.DragOffsetLerpDuration, 0, 0.5f},
      {"Object Minimum Drag Scale Up", drag.MinDragScaleUp, 1, 2},
      {"Object Maximum Drag Scale Up", drag.MaxDragScaleUp, 1, 2},
      {"Object Minimum Drag Scale Down", drag.MinDragScaleDown, 0.1f, 1},
      {"Object Maximum Drag Scale Down", drag.MaxDragScaleDown, 0.1f, 1},
      {"Object Screen Area To Drag Scale Midpoint", drag.DragScaleNormalizedAreaMidpoint, 0, 1},
      {"Object Screen Area To Drag Scale Bias", drag.DragScaleBias, -QuarterTurn, QuarterTurn},
      {"Object Screen Area To Drag Scale Steepness", drag.DragScaleSteepness, 1, 90},
      {"Object Drag Scale Lerp Duration", drag.DragScaleLerpDuration, 0, 0.5f},
      {"Object Drag Scale Lerp Overlap", drag.DragScaleLerpOverlap, 0, 1},
      {"Object Drag Follow Speed", drag.DragFollowSpeed, 0.01f, 1},
      {"Start Drag From Touch Delay", drag.StartDragFromTouchDelay, 0, 2},
      {"Drop Offset From Screen Edge X", drag.DropOffsetFromScreenEdgeX, 0, 10, 1},
      {"Drop Offset From Screen Edge Y Top", drag.DropOffsetFromScreenEdgeYTop, 0, 10, 1},
      {"Drop Offset From Screen Edge Y Bottom", drag.DropOffsetFromScreenEdgeYBottom, 0, 10, 1},
      {"Gravity", drag.Gravity, -500, 0, 0},
      {"Gravity Bounce Duration", drag.GravityBounceDuration, 0, 2},
      {"Gravity Bounce Overlap", drag.GravityBounceOverlap, 0, 1},
      {"Gravity Bounce Intensity", drag.GravityBounceIntensity, 0, 3},
      {"Gravity Put Down Duration", drag.GravityPutDownDuration, 0, 2},
      {"Gravity Put Down Overlap", drag.GravityPutDownOverlap, 0, 1},
      {"Gravity Put Down Intensity", drag.GravityPutDownIntensity, 0, 3},
      {"Invalid Surface Distance Threshold", drag.InvalidSurfaceDistanceThreshold, 0.01f, 1},
      {"Ordering Check Time Interval", drag.OrderingCheckTimeInterval, 0.01f, 1},
      {"Ordering Check Position Interval", drag.OrderingCheckPositionInterval, 0.01f, 1},
  });
}

void GameplayPage::AddCharacters() {
  CharacterSettings& characters = GameplaySettings::Current.CharacterSettings;
  AddHeader("Characters");
  // Built apart from AddSliders because the callback replaces a whole vector and not one float.
  // The slider shows x alone, and a choice of 1.5 is written as Vector3(1.5).
  AddFloatSlider("Character Scale", characters.Scale.x, 0.5f, 2, 2, SliderCallbackMode::OnChange,
                 [&characters](float scale) { characters.Scale = Vector3(scale); });
  AddSliders(
      {
          {"Movement Blend Tree Sensitivity X", characters.MovementBlendTreeSensitivity.x, 0, 2},
          {"Movement Blend Tree Sensitivity Y", characters.MovementBlendTreeSensitivity.y, 0, 2},
          {"Movement Blend Tree Follow Speed", characters.MovementBlendTreeFollowSpeed, 0, 100, 0},
      },
      SliderCallbackMode::OnChange);
}

void GameplayPage::SetPropInfoTextVisible(bool isVisible) {
  GameplaySettings::Current.PropInfoTextVisible = isVisible;
  // The flag is stored first, so that the location reads the new value when it refreshes its
  // texts. With no location open, just the flag changes.
  if (const Ref<GameplayState> location = FindLocation()) location->UpdatePropInfoTextVisibility();
}

bool GameplayPage::ShouldSpawnProp(std::string_view id) {
  // Matches anywhere in the id and minds upper and lower case: "Scene-Park-Background" is refused,
  // "background" is not.
  for (const std::string_view part : {"Template", "Background", "Character"}) {
    if (id.find(part) != id.npos) return false;
  }
  // These two are compared as whole ids, so a longer id that merely contains "Shower" still
  // passes.
  return id != "Shower" && id != "Scene-SpaceStation-GravityButton";
}

void GameplayPage::SpawnAllProps() {
  // Roots are left out first; they are the entries that ScenesPage offers as scenes of their own.
  SpawnProps([](const PropCatalogEntry& entry) { return !entry.IsRoot() && ShouldSpawnProp(entry.GetId().OrEmpty()); });
}

void GameplayPage::SpawnAllClothesProps() {
  // Goes by label alone: neither the root test nor ShouldSpawnProp is applied to clothes.
  SpawnProps([](const PropCatalogEntry& entry) {
    return entry.GetLabels().Contains(PropLabel::WardrobeItem, LabelsListType::All);
  });
}

}  // namespace Corvane::World
